import { computed, toRaw } from 'vue'

export type RowKey = string | number

const ownKeys = new WeakMap<object, string>()
let count = 0

function ownKey(row: object) {
  const raw = toRaw(row)
  if (!ownKeys.has(raw)) ownKeys.set(raw, ` ${++count}`)
  return ownKeys.get(raw)!
}

/** Names rows by their id. Where ids are missing or repeat, a row is known only for as long as its object lives. */
export function useRowKeys<Row extends object>(rows: () => readonly Row[], idField: () => PropertyKey) {
  const idOf = (row: Row) => (row as Record<PropertyKey, RowKey | null | undefined>)[idField()] ?? undefined
  const haveIds = computed(() => {
    const ids = new Set(rows().map(idOf))
    return ids.size === rows().length && !ids.has(undefined)
  })
  return (row: Row): RowKey => (haveIds.value ? idOf(row) : undefined) ?? ownKey(row)
}
