import Decimal from 'decimal.js'

type Numeral = string | number | null | undefined

/** Groups the digits before the point by thousands. */
export const groupThousands = (value?: Numeral) => String(value || 0).replace(/(?<!\.\d*)\B(?=(\d{3})+(?!\d))/g, ',')

/** An amount with its two decimals; what is none stays as it came. */
export function moneyText(amount: unknown) {
  const text = String(amount ?? '').trim()
  return text && Number.isFinite(Number(text)) ? new Decimal(text).toFixed(2) : text
}
