import type { EntryNode } from '../menuEntry'

/** The services send ids as a list or as a text with commas; they are matched as texts. */
export const idsOf = (sent: unknown) =>
  String(sent ?? '')
    .replaceAll(/\s/g, '')
    .split(',')
    .filter(Boolean)

const idsFrom = (entry: EntryNode): string[] => [String(entry.id), ...(entry.children ?? []).flatMap(idsFrom)]

/**
 * The ticked ids after a click on an entry; `above` are its parent and that one's parent. A tick takes along all above and
 * below; its removal only what is below. Ids that the tree doesn't show stay.
 */
export function tickEntry(ids: readonly string[], entry: EntryNode, above: EntryNode[] = []): string[] {
  const [own, ...below] = idsFrom(entry) as [string, ...string[]]
  if (ids.includes(own)) return ids.filter((id) => id !== own && !below.includes(id))
  return [...new Set([...ids, own, ...above.map(({ id }) => String(id)), ...below])]
}

/**
 * Entries that aren't ticked though something below them is. Two people's ticks together may leave some: one gives a right
 * while the other takes its menu away.
 */
export const gapsIn = (ids: readonly string[], entries: readonly EntryNode[]): string[] =>
  entries.flatMap((entry) => {
    const [own, ...below] = idsFrom(entry) as [string, ...string[]]
    const isGap = !ids.includes(own) && below.some((id) => ids.includes(id))
    return [...(isGap ? [own] : []), ...gapsIn(ids, entry.children ?? [])]
  })
