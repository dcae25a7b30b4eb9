import { computed, nextTick, toRaw, watch, type Ref } from 'vue'
import type { RowKey } from './useRowKeys'

/** What ticks outlast: loads of the same page, other pages of a search, or other searches too. */
export type KeepTicks = 'reloads' | 'pages' | 'searches'

interface TickOptions<Row> {
  /** The rows that came, and those of them that the headings let through. */
  loaded: Ref<readonly Row[]>
  shown: Ref<readonly Row[]>
  view: () => unknown
  /** What the pages are of. */
  search: () => unknown
  keyOf: (row: Row) => RowKey
  canTick: (row: Row) => boolean
  keep: () => KeepTicks | undefined
}

/** The ticked rows: in the order of the list, or over several pages in the order of ticking. */
export function useTicks<Row extends object>(
  ticked: Ref<Row[] | undefined>,
  { loaded, shown, view, search, keyOf, canTick, keep }: TickOptions<Row>,
) {
  const keysOf = (rows: readonly Row[] = []) => new Set(rows.map(keyOf))
  const tickedKeys = computed(() => keysOf(ticked.value))
  const isTicked = (row: Row) => tickedKeys.value.has(keyOf(row))

  const gathers = () => keep() === 'pages' || keep() === 'searches'

  /** The screen hands a change back only when it is drawn again. */
  let pending: Row[] | undefined
  const latest = () => pending ?? ticked.value ?? []
  function set(rows: Row[]) {
    ticked.value = pending = rows
    void nextTick(() => (pending = undefined))
  }

  /** Ticks the rows, or takes their ticks away when all have one. */
  function toggle(rows: Row[]) {
    const before = keysOf(latest())
    const added = rows.filter((row) => !before.has(keyOf(row)))
    const toggled = keysOf(rows)
    if (!added.length) set(latest().filter((row) => !toggled.has(keyOf(row))))
    else if (gathers()) set([...latest(), ...added])
    else set(shown.value.filter((row) => before.has(keyOf(row)) || toggled.has(keyOf(row))))
  }

  const tickable = computed(() => shown.value.filter(canTick))
  /** The state of the box in the heading. */
  const all = computed(() => {
    const count = tickedKeys.value.size && tickable.value.filter(isTicked).length
    return count > 0 && (count === tickable.value.length || ('mixed' as const))
  })

  let viewBefore = view()
  let searchBefore = search()
  watch([loaded, shown], ([now], [before]) => {
    const isSameView = view() === viewBefore
    viewBefore = view()
    const gathered = keep() === 'searches' || (keep() === 'pages' && search() === searchBefore)
    searchBefore = search()
    if (!latest().length) return

    const present = new Map((gathered ? now : shown.value).map((row) => [keyOf(row), row]))
    const wereHere = keysOf(isSameView ? before : [])
    function successor(row: Row) {
      const fresh = present.get(keyOf(row))
      if (!fresh) {
        const isOnOtherPage = gathered && !wereHere.has(keyOf(row))
        return isOnOtherPage ? row : undefined
      }
      const isSameRow = toRaw(fresh) === toRaw(row)
      const outlastsLoads = gathered || (keep() === 'reloads' && isSameView)
      return (isSameRow || outlastsLoads) && canTick(fresh) ? fresh : undefined
    }
    const kept = latest().flatMap((row) => successor(row) ?? [])
    if (latest().some((row, place) => toRaw(row) !== toRaw(kept[place]))) set(kept)
  })

  return {
    isTicked,
    all,
    tick: (row: Row) => canTick(row) && toggle([row]),
    tickAll: () => toggle(tickable.value),
  }
}
