import Decimal from 'decimal.js'

type Numeral = string | number | null | undefined

/** Whether the number has all digits of its text: an id of more than 15 would be that of another record. */
export const isExact = (numeral: string) => !/^-?\d{16,}$/.test(numeral) || Number.isSafeInteger(Number(numeral))

/** An id from an address, say, in the form in which replies have it: a number, if that is exact. */
export const idFrom = (text: unknown) => (isExact(String(text)) ? Number(text) : text) as number

/** Groups the digits before the point by thousands. */
export const groupThousands = (value?: Numeral) => String(value || 0).replace(/(?<!\.\d*)\B(?=(\d{3})+(?!\d))/g, ',')

/** A text with figures from a service, "--" for each that it hasn't told: figureText`${minutes}分钟`. */
export const figureText = (texts: TemplateStringsArray, ...figures: unknown[]) =>
  String.raw(
    { raw: texts },
    ...figures.map((figure) => ((figure ?? '') === '' || Number.isNaN(figure) ? '--' : figure)),
  )

/** An amount with its two decimals; what is none stays as it came. */
export function moneyText(amount: unknown) {
  const text = String(amount ?? '').trim()
  return text && Number.isFinite(Number(text)) ? new Decimal(text).toFixed(2) : text
}
