import Decimal from 'decimal.js'

type Fields = Record<string, unknown>
type Numeral = string | number | null | undefined

/** Groups the digits before the point by thousands. */
export const groupThousands = (value?: Numeral) => String(value || 0).replace(/(?<!\.\d*)\B(?=(\d{3})+(?!\d))/g, ',')

/** An amount with its two decimals; what is none stays as it came. */
export function moneyText(amount: unknown) {
  const text = String(amount ?? '').trim()
  return text && Number.isFinite(Number(text)) ? new Decimal(text).toFixed(2) : text
}

/** Cleans the text of a number field: a whole number, or one with up to two decimals. */
export function cleanNumberText(value: unknown, allowDecimal = false, allowNegative = false) {
  let text = String(value)
  const point = text.indexOf('.')
  if (point >= 0) {
    const decimals = text.slice(point + 1, point + 3).replaceAll('.', '')
    text = text.slice(0, point) + (allowDecimal ? `.${decimals}` : '')
  }
  text = allowNegative ? text.replace(/(?!^)-.*/s, '') : text.replaceAll('-', '')
  return text.replace(allowDecimal ? /[^\d.-]/g : /[^\d-]/g, '')
}

/** The number that a field's text spells; a field without one stays empty. */
function toNumber(text: unknown) {
  const number = Number.parseFloat(String(text))
  return Number.isNaN(number) ? '' : number
}

function changeField(record: object, path: string, change: (value: unknown) => unknown) {
  const names = path.split('.')
  if (names.length > 4) return
  const key = names.pop()!
  const owner = names.reduce((inner, name) => inner[name] as Fields, record as Fields)
  owner[key] = change(owner[key])
}

/** Cleans a number field while it is typed; `path` leads from the record to the field, as "coupon.money". */
export const onFormatInput = (record: object, path: string, allowDecimal?: boolean) =>
  changeField(record, path, (value) => cleanNumberText(value, allowDecimal))

/** Turns a field's text into its number when the field is left. */
export const onFormatBlur = (record: object, path: string) => changeField(record, path, toNumber)

/** As `onFormatInput`, for a cell of a table's row. */
export function onFormatTableInput<Row extends object>(row: Row, key: keyof Row & string, allowDecimal?: boolean) {
  changeField(row, key, (value) => cleanNumberText(value, allowDecimal))
}

/** As `onFormatBlur`, for a cell of a table's row. */
export function onFormatTableBlur<Row extends object>(row: Row, key: keyof Row & string, allowDecimal?: boolean) {
  changeField(row, key, (value) => toNumber(cleanNumberText(value, allowDecimal)))
}
