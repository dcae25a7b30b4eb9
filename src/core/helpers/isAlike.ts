export const isPlain = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/** Equal for values that a service would store alike: it trims texts, reads numbers, and empty is empty. */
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

const textOf = (value: unknown) =>
  typeof value === 'object' && value !== null ? JSON.stringify(value) : String((value ?? '') as string | number).trim()
