import { nextTick } from 'vue'

/** What dragging does, by the arrow keys: an entry goes one place on, and its button keeps the focus. */
export async function moveByKey<T>(
  { currentTarget }: KeyboardEvent,
  list: readonly T[],
  isMoved: (entry: T) => boolean,
  by: 1 | -1,
  reorder: (list: T[]) => unknown,
) {
  const place = list.findIndex(isMoved)
  const next = place + by
  if (place < 0 || next < 0 || next >= list.length) return
  void reorder(list.toSpliced(place, 1).toSpliced(next, 0, list[place]!))
  await nextTick()
  ;(currentTarget as HTMLElement).focus()
}
