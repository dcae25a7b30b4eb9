import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { bookingKinds, useDoorTeams, type BookingKind } from '@/common/slots'
import { isStoreOfKind } from '@/common/stores'
import { useLink } from '@/core/blocks'
import type { GridHeaders, Sorting } from '@/core/grid'
import { sortRows } from '@/core/grid/table/useHeaders'
import { today } from '@/core/helpers/dates'
import { kindOf, searchTypeOf, dayTables } from '../boards/boards'
import type { BoardRow } from '../boards/guest'
import { lastKind } from '../boards/memory'
import { useGuests } from '../boards/useGuests'
import { useMonth } from '../boards/useMonth'
import { firstRowsOf, folded, orderTypeCounts } from './dayRows'
import { useDayColumns, type DayQuery } from './useDayColumns'

/** The kinds whose slots the month can show. */
export const capacityKinds = ['homeVisit', 'shooting', 'selection'] as const
export type CapacityKind = (typeof capacityKinds)[number]

/** 摄控日表: the month, or the guests of one kind on one day. */
export function useDayTables() {
  const view = ref<'month' | 'day'>('month')
  const firstKind = kindOf(lastKind.get(), dayTables) ?? (isStoreOfKind('wedding') ? 'shooting' : 'homeVisit')

  const guests = useGuests({
    defaults: (): DayQuery => ({
      dateStr: today(),
      searchType: searchTypeOf(firstKind),
      searchParam: '',
      todayHandle: '',
      todayBirthday: '',
      serviceStatuss: [],
      productIds: [],
    }),
    keptOnReset: ['dateStr', 'searchType'],
    about: ({ searchType, dateStr }) => [searchType, dateStr].join(),
    when: () => view.value === 'day',
  })
  const { query } = guests
  const kind = computed(() => kindOf(query.searchType)!)
  const columns = useDayColumns(guests, () => kind.value)
  const selected = shallowRef<BoardRow>()

  /** A children's store shows every row in full, and has no kinds of order to choose from. */
  const foldsOrders = !isStoreOfKind('child')
  const orderTypes = ref<number[]>([])
  /** Which row continues the one above it follows from their order, so they are sorted here. */
  const sorting = shallowRef<Sorting>()
  function narrowed(loaded: readonly BoardRow[]) {
    const hasSpots = bookingKinds[kind.value].rowId === 'photoId'
    const sorted = sortRows(loaded, sorting.value)
    const all = foldsOrders && hasSpots ? folded(sorted) : sorted
    return orderTypes.value.length ? firstRowsOf(orderTypes.value, all) : all
  }
  const headers: GridHeaders = reactive({
    chosen: computed(() => columns.headers.chosen),
    filter: columns.headers.filter,
    sorting,
    sort: (wanted?: Sorting) => (sorting.value = wanted),
  })
  const rows = computed(() => narrowed(guests.rows))

  function chooseKind(chosen: BookingKind) {
    if (chosen === kind.value) return
    columns.clearFilters()
    orderTypes.value = []
    sorting.value = undefined
    query.searchType = searchTypeOf(chosen)
    lastKind.set(query.searchType)
  }

  function showDay(day: string) {
    query.dateStr = day
    view.value = 'day'
  }

  function reset() {
    orderTypes.value = []
    return guests.reset()
  }

  const doorTeams = useDoorTeams()
  const offeredKinds = computed(() => capacityKinds.filter((one) => one !== 'homeVisit' || doorTeams.offersHomeVisits))
  const isDetailed = ref(false)
  const wantedCapacity = ref<CapacityKind | 'all'>('homeVisit')
  const capacityKind = computed({
    get: () => (wantedCapacity.value === 'homeVisit' ? offeredKinds.value[0]! : wantedCapacity.value),
    set: (one) => (wantedCapacity.value = one),
  })

  const month = useMonth(() => ({ day: query.dateStr, isDetailed: isDetailed.value }))
  // this computer's clock may be wrong, and the board is left open overnight; a day that was chosen stays
  watch(
    () => month.today,
    (day, before) => {
      if (query.dateStr === before) query.dateStr = day
    },
  )

  const refresh = () => Promise.all([month.refresh(), view.value === 'day' && guests.refresh()])
  watch(view, (now) => now === 'month' && month.refresh())

  // A link may name a kind of guests, or with `value1` and `value2` the slots to show.
  useLink(({ customerId, value1, value2 }) => {
    const linked = kindOf(customerId, dayTables)
    if (!linked && value1 !== '1') return
    if (linked) {
      chooseKind(linked)
      lastKind.set(searchTypeOf(linked))
      showDay(month.today)
    } else {
      isDetailed.value = true
      const named = capacityKinds.find((one) => String(bookingKinds[one].scheduleType) === value2)
      wantedCapacity.value = named ?? (value2 ? 'all' : 'homeVisit')
    }
  })

  const list = reactive({
    rows,
    narrowed,
    view: computed(() => JSON.stringify([guests.searched, orderTypes.value, sorting.value])),
    loading: computed(() => guests.loading),
    failed: computed(() => guests.failed),
    searched: computed(() => guests.searched ?? query),
    reload: guests.reload,
  })

  return {
    columns,
    headers,
    board: reactive({
      view,
      query,
      kind,
      list,
      selected,
      chooseKind,
      showDay,
      search: guests.search,
      asked: guests.asked,
      reset,
      refresh,
      foldsOrders,
      orderTypes,
      orderTypeCounts: computed(() => orderTypeCounts(guests.rows)),
      month,
      offeredKinds,
      isDetailed,
      capacityKind,
    }),
  }
}

export type DayTables = ReturnType<typeof useDayTables>['board']
