/** Cuts a text to a number with at most so many decimals; a number that is still being typed may end with its point. */
export function limitDecimals(text: string, places: number): string {
  if (text.startsWith('.')) return ''
  if (/^0[^.]/.test(text)) return '0'
  const point = text.indexOf('.')
  const decimals = places && point >= 0 ? `.${digitsOf(text.slice(point)).slice(0, places)}` : ''
  const limited = digitsOf(point < 0 ? text : text.slice(0, point)) + decimals
  return limited === text ? text : limitDecimals(limited, places)
}

export const digitsOf = (text: string) => text.replace(/\D/g, '')

/** Digits and points as a Chinese input method writes them. */
export const halfWidth = (text: string) => text.normalize('NFKC').replaceAll('。', '.')

/**
 * What stays of a text in a field for so many characters. The browser's own limit cuts a pasted text before its blanks
 * are taken out. In a full field one more key does nothing.
 */
export function fitting(text: string, before: string, longest: number) {
  if (text.length <= longest) return text
  return before.length === longest && text.length === longest + 1 ? before : text.slice(0, longest)
}

/** The digits of a mobile number as people copy it: "+86 139 0011-2233". */
export const phoneDigits = (text: string) => digitsOf(halfWidth(text)).replace(/^(?:00)?86(?=1\d{10}$)/, '')
