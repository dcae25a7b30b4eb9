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
