import { computed, reactive, watch } from 'vue'
import type { BoardRow } from './guest'
import type { GuestField } from './guestText'

/** The choices that the rows have held so far: they stay when a filter has made the rows fewer. */
export function useSeen(rows: () => BoardRow[], label: GuestField, value: GuestField) {
  const seen = reactive(new Map<number, string>())
  watch(rows, (loaded) =>
    loaded.forEach((row) => row[value] && row[label] && seen.set(Number(row[value]), String(row[label]))),
  )
  return computed(() => [...seen].map(([id, name]) => ({ label: name, value: id })))
}
