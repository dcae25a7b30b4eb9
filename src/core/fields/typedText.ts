// What people type and paste, read in one way by all fields. Chinese keyboards give full-width digits, letters and marks.

/** Digits, letters and marks as a plain keyboard gives them. */
export const halfWidth = (text: string) => text.normalize('NFKC').replaceAll('。', '.')

export const digitsOf = (text: string) => halfWidth(text).replace(/\D/g, '')

/** The mobile number in a text: "手机1：+86 139 0011-2233". */
export const mobileIn = (text: string) =>
  /(?<!\d)(?:(?:00|\+)?86[\s-]*)?(1(?:[\s-]*\d){10})(?!\d)/.exec(halfWidth(text))?.[1]?.replaceAll(/\D/g, '')

/** A code, an account or the address of a page or computer: one row of plain characters. */
export const codeOf = (text: string) =>
  halfWidth(text)
    .replaceAll('、', '/') // the same key
    .replaceAll(/[\s\p{Cf}]/gu, '')

/**
 * The first number in a text, as it stands there: "1." is on its way to 1.05, 00 to 200, and 2万 to 2万5. A key that means
 * nothing in a number leaves what was there `before`.
 */
export function numberIn(typed: string, places: number, before = '') {
  const plain = halfWidth(typed).replaceAll(/[−–—]/g, '-')
  if (plain.replaceAll(/[^\d.万千-]/g, '') === before) return before
  const number = /(-?(?:\d{1,3}(?:,\d{3})+(?!\d)|\d+|(?=\.\d)))(\.\d*)?\s*((?:[万千]\d*)*)/
  const [, whole = '', decimals = '', unit] = number.exec(plain) ?? /^(-?)(\.?)/.exec(plain)!
  const digits = whole.replaceAll(',', '')
  return digits + (unit ? decimals + unit : decimals.slice(0, (places || 2) + 1))
}

/** A number as it is written: 0.5 for ".5", 12.34 for "0012.34", 25000 for 2万5 or 2万5000 and nothing for a lone mark. */
export function writtenNumber(text: string, places: number) {
  const [, sign = '', whole = '', decimals = ''] = /^(-?)0*(\d*)(\.\d+)?/.exec(text)!
  if (/[万千]/.test(text)) {
    const parts = text.replace(/(?<!\.\d+)([万千])(\d)$/, '.$2$1').matchAll(/([\d.]*)([万千]?)/g)
    const sum = [...parts].reduce((before, [, number, unit]) => {
      if (unit === '万') return (before + Number(number)) * 10_000
      return before + Number(number) * (unit ? 1000 : 1)
    }, 0)
    return sign + String(Number(sum.toFixed(places)))
  }
  return /\d/.test(text) ? sign + (whole || '0') + (places ? decimals : '') : ''
}

/**
 * What stays of a text in a field for so many characters. The browser's own limit cuts a pasted text before its blanks
 * are taken out. In a full field one more key does nothing.
 */
export function fitting(text: string, before: string, longest: number) {
  if (text.length <= longest) return text
  return before.length === longest && text.length === longest + 1 ? before : text.slice(0, longest)
}
