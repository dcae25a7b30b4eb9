export const isPlain = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/**
 * Equal for values that a service would store alike: it trims texts, reads numbers, writes times with or without their
 * zeros, and empty is empty, also as a list.
 */
export function isAlike(one: unknown, other: unknown): boolean {
  if (Array.isArray(one) && Array.isArray(other)) {
    return one.length === other.length && one.every((entry, place) => isAlike(entry, other[place]))
  }
  if (isPlain(one) && isPlain(other)) {
    return Object.keys({ ...one, ...other }).every((field) => isAlike(one[field], other[field]))
  }
  const text = textOf(one)
  const otherText = textOf(other)
  if (text === otherText) return true
  // an amount as it was typed, "40.50", and as it came back
  return typeof one !== typeof other && text !== '' && otherText !== '' && Number(text) === Number(otherText)
}

const moment = /^(\d{4}-\d\d-\d\d)(?:[ T](\d\d:\d\d)(?::(\d\d)(?:\.0+)?)?)?$/
/** Up to the second, if it has one. */
function wholeMoment(text: string) {
  const [, day, minute = '00:00', second = '00'] = moment.exec(text) ?? []
  return day ? `${day} ${minute}:${second}` : text
}

const address = /(https?:[^\s"'?]+)\?((?:&amp;|[\w%&=+./~:*-]|,(?!http))*)/g
/** The addresses of files may be signed anew at each reading. */
export const unsigned = (text: string) =>
  text.replaceAll(address, (whole, file: string, query: string) =>
    /\b(signature|sign|auth_key)=/i.test(query) ? file : whole,
  )

const isEmpty = (value: object) => Object.keys(value).length === 0 && !(value instanceof Date)

function textOf(value: unknown) {
  if (typeof value === 'object' && value !== null) return isEmpty(value) ? '' : JSON.stringify(value)
  return unsigned(wholeMoment(String((value ?? '') as string | number).trim()))
}
