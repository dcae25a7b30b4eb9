import { computed, reactive, shallowRef, toRefs } from 'vue'
import {
  lookStates,
  orderCells,
  useOrderList,
  useShownWithGroup,
  withSorting,
  type OrderRow,
} from '@/common/order-lists'
import { useGroupStores } from '@/common/stores'
import { amountColumn, tickColumn, type GridHeaders, type Sorting } from '@/core/grid'
import { isEqual } from '@/core/helpers/isEqual'
import { slotCells } from '../stage-list/stageColumns'
import { useSearchHandOver } from '../stage-list/useSearchHandOver'

// prettier-ignore
const sortedDates = [
  'photographerDate', 'selectDate', 'selectStartDate', 'lookRefinerDate', 'lookDesignerDate', 'predictSendedTime',
  'sendedTime', 'sendedTime2', 'predictBackTime', 'backTime', 'predictPostTime', 'postTime', 'predictReceiveTime',
  'receiveTime', 'bookingPickUp', 'takedTime', 'takedTime2',
]
/** The service doesn't sort by these. */
const sortedInPage = ['receivables', 'received']
const amounts = Object.fromEntries(sortedInPage.map((field) => [field, { ...amountColumn, help: '仅排序本页' }]))

const lookFilter = (field: 'lookRefinerStatuss' | 'lookDesignerStatuss') => ({
  options: lookStates.options,
  single: true,
  field: (chosen: unknown[]) => ({ [field]: chosen }),
})

const ownSearch = () => ({
  isUseSchedule: 1,
  orderArrangeStatus: '',
  lookRefinerStatuss: [] as string[],
  lookDesignerStatuss: [] as string[],
  createStartTime: '',
  createEndTime: '',
})

/** All retouching and design work of the group's rounds, for whoever hands it out. */
export function useDigitalDesign() {
  const stores = useGroupStores()
  const storeIds = () => stores.value.map(({ value }) => value)
  const orders = useOrderList<OrderRow, ReturnType<typeof ownSearch>>({
    columnType: 9,
    step: 15,
    timeType: 1,
    timeType2: 1,
    clerkType: 0,
    storeTypeId: '1',
    todos: {},
    ownSearch,
    asSent: ({ statuss, step, needDeal, ...query }) => ({
      ...query,
      ...(query.storeIds.length > 1 && isEqual(query.storeIds, storeIds()) && { storeGroupIds: query.storeIds }),
      status: statuss.join(','),
      step: String(step),
      needDeal: String(needDeal ?? ''),
    }),
    first: [{ ...tickColumn, fixed: 'left' }],
    kinds: withSorting<OrderRow>({ ...orderCells, ...slotCells, ...amounts }, sortedDates),
    filters: {
      lookRefinerStatus: lookFilter('lookRefinerStatuss'),
      lookDesignerStatus: lookFilter('lookDesignerStatuss'),
    },
  })
  const { list, columns } = orders
  useSearchHandOver(list)

  const { can } = useShownWithGroup(orders)

  const pageSorting = shallowRef<Sorting>()
  const ofServer = columns.headers!
  const headers: GridHeaders = reactive({
    chosen: computed(() => ofServer.chosen),
    sorting: computed(() => pageSorting.value ?? ofServer.sorting),
    filter: ofServer.filter,
    sort(by: Sorting | undefined) {
      const isInPage = by ? sortedInPage.includes(by.field) : pageSorting.value !== undefined
      pageSorting.value = isInPage ? by : undefined
      return isInPage || ofServer.sort!(by)
    },
  })
  const rows = computed(() => {
    if (!pageSorting.value) return list.rows
    const { field, order } = pageSorting.value
    const amount = (row: OrderRow) => Number(row[field as keyof OrderRow]) || 0
    return list.rows.toSorted((one, other) => (amount(one) - amount(other)) * (order === 'desc' ? -1 : 1))
  })

  return {
    ...orders,
    can,
    headers,
    /** The list in the order in which it is shown. */
    shown: reactive({ ...toRefs(list), rows }),
    reset() {
      pageSorting.value = undefined
      return orders.reset()
    },
  }
}
