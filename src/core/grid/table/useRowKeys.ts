import { computed, toRaw } from 'vue'

export type RowKey = string | number

const ownKeys = new WeakMap<object, string>()
let count = 0

function ownKey(row: object) {
  const raw = toRaw(row)
  if (!ownKeys.has(raw)) ownKeys.set(raw, ` ${++count}`)
  return ownKeys.get(raw)!
}

/** Names rows by their id. One without, and all where ids repeat, are known only for as long as their objects live. */
export function useRowKeys<Row extends object>(rows: () => readonly Row[], idField: () => PropertyKey) {
  const idOf = (row: Row) => (row as Record<PropertyKey, RowKey | null | undefined>)[idField()] ?? undefined
  const areUnique = computed(() => {
    const ids = rows().flatMap((row) => idOf(row) ?? [])
    return new Set(ids).size === ids.length
  })
  return (row: Row): RowKey => (areUnique.value ? idOf(row) : undefined) ?? ownKey(row)
}
