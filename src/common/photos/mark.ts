/** The keys of the marked photos. */
export type Marks = ReadonlySet<string>

interface Click extends Partial<Pick<MouseEvent, 'shiftKey' | 'ctrlKey' | 'metaKey'>> {
  /** The places among `keys` of the clicked photo and of the one clicked before. */
  clicked: number
  anchor: number
}

/** The marks after a click: with Shift the range from the anchor, with Ctrl one more or less, else this one alone. */
export function mark(marks: Marks, keys: readonly string[], { clicked, anchor, ...held }: Click): Marks {
  if (held.shiftKey) return new Set(keys.slice(Math.min(anchor, clicked), Math.max(anchor, clicked) + 1))
  const key = keys[clicked]!
  if (!held.ctrlKey && !held.metaKey) return new Set([key])
  const next = new Set(marks)
  if (!next.delete(key)) next.add(key)
  return next
}
