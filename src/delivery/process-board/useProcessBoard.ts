import { computed, shallowRef, watch } from 'vue'
import { usePagedList } from '@/core/blocks'
import { tickColumn, useGridColumns } from '@/core/grid'
import {
  blankBoardQuery,
  countHalves,
  countStates,
  loadBoardRows,
  noBookingFlags,
  noStatuses,
  staffColumns,
  type BoardQuery,
  type BoardRow,
  type BookingFlag,
} from './board.api'
import { boardCells, useBoardFilters } from './boardColumns'
import { boardStates, booked, type BoardState } from './boardStates'
import { useStateTabs } from './useStateTabs'

type Counts = Partial<Record<number, number>>

/** The header filters that give way to staff who are searched for. */
// prettier-ignore
const yieldingFilters = [
  'clerkName', 'photographer', 'dresser', 'guidance', 'beginner', 'selectner', 'refiner', 'designer',
] as const

/** What only the columns' headings can set and that outlives a change of the state. */
const headerFilters = [...staffColumns, 'isUrgent', 'serviceTypeName'] as const

/** One list for all states: its search survives a change of the state, its status filters don't. */
export function useProcessBoard() {
  const tabs = useStateTabs()
  const state = shallowRef(boardStates[0]!)
  const current = shallowRef<BoardRow>()

  const list = usePagedList({
    load: loadBoardRows,
    defaults: (): BoardQuery => blankBoardQuery(),
    keptOnReset: ['columnIndex', 'sort', ...(Object.keys(noBookingFlags) as BookingFlag[])],
    about: ({ columnIndex }) => columnIndex,
    when: () => tabs.states.value.length,
    figures: { states: countStates, halves: countHalves },
  })
  const { query } = list
  const columns = useGridColumns<BoardRow, BoardQuery>({
    list,
    columnType: () => state.value.columnType,
    first: [{ ...tickColumn, fixed: 'left' }],
    kinds: boardCells,
    filters: useBoardFilters(state),
    sortsFiltered: false,
  })

  // Nobody could see or undo a condition whose column the state lacks. The channels have a field of their own.
  watch(
    () => columns.records,
    (records) => {
      const shown = new Set(
        records.filter(({ columnStatus }) => columnStatus !== 0).map(({ columnCode }) => columnCode),
      )
      const lacking = headerFilters.filter((name) => !shown.has(name) && columns.headers?.chosen[name]?.length)
      if (!records.length || !lacking.length) return
      columns.clearFilters(...lacking)
      void list.search()
    },
  )

  // Counts that didn't come leave the last ones standing.
  const counts = shallowRef<Counts>()
  const halfCounts = shallowRef<Counts>()
  watch(
    () => list.figures.states,
    (fresh) => (counts.value = fresh ?? counts.value),
  )
  watch(
    () => list.figures.halves,
    (fresh) => (halfCounts.value = fresh ?? halfCounts.value),
  )

  function turnToHalf(half: number) {
    const { visit } = state.value
    current.value = undefined
    Object.assign(query, noStatuses(), noBookingFlags, visit && { [visit.flag]: half })
  }
  function turnTo(chosen: BoardState) {
    if (chosen !== state.value) halfCounts.value = undefined
    state.value = chosen
    query.columnIndex = chosen.columnIndex
    turnToHalf(booked)
  }
  function chooseHalf(half: number) {
    turnToHalf(half)
    return list.search()
  }
  function choose(chosen: BoardState) {
    turnTo(chosen)
    return list.search()
  }

  /** The search for rounds without staff lasts through pages, states and header filters, until the next search. */
  function search(isArrangeclerk: BoardQuery['isArrangeclerk'] = '') {
    query.isArrangeclerk = isArrangeclerk
    return list.search()
  }
  watch(
    () => query.sort,
    () => (query.isArrangeclerk = ''),
    { flush: 'sync' },
  )

  watch(
    tabs.states,
    ([first], before) => {
      if (first) turnTo(first)
      // with the first tabs the list loads by itself
      if (first && before.length) void list.search()
    },
    { flush: 'sync' },
  )

  return {
    tabs,
    state,
    /** The booking flag of a state that is split. */
    half: computed(() => (state.value.visit ? Number(query[state.value.visit.flag]) : undefined)),
    counts,
    halfCounts,
    list,
    columns,
    current,
    choose,
    chooseHalf,
    search,
    /** 查询 */
    submit() {
      if (query.clerkIds.length) columns.clearFilters(...yieldingFilters)
      return search()
    },
    reset: () => list.resetTo({ postType: 0 }),
  }
}
