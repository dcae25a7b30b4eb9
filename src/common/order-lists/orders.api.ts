import { erpApi, storeApi } from '@/common/apis'
import { signedInUser } from '@/common/session'
import { optionSource, type Page } from '@/core/blocks'
import type { SortOrder } from '@/core/grid'
import { mapData } from '@/core/request'
import { noStageDates } from './codes'
import type { OrderRow } from './orderRow'

/** The searches that differ from list to list, as an untouched list has them. */
export interface OrderSearchDefaults {
  timeType: number
  timeType2: number
  clerkType: number
  storeTypeId: string
  /** The stage whose to-dos are meant. */
  step: number
  imgStatus?: string | number
}

/** What lists of shooting orders and of service orders can both be searched by. */
export function blankSearch({ timeType = 1, clerkType = 0, storeTypeId = '1' }: Partial<OrderSearchDefaults> = {}) {
  const { storeId } = signedInUser()
  return {
    queryParams: '',
    timeType,
    startTime: '',
    endTime: '',
    clerkType,
    clerkIds: [] as number[],
    isSorvaneStores: [] as (string | number)[],
    channelIds: [] as number[],
    promoterName: '',
    promoterMobile: '',
    storeTypeId,
    storeIds: [storeId],
    storeGroupIds: [storeId],
    sort: [] as SortOrder,
  }
}
export type OrderSearch = ReturnType<typeof blankSearch>

export const blankOrderQuery = (defaults: OrderSearchDefaults) => ({
  ...blankSearch(defaults),
  timeType2: defaults.timeType2,
  startTime2: '',
  endTime2: '',
  ...noStageDates(),
  statuss: [] as number[],
  photographerStatuss: [] as string[],
  beginnerStatuss: [] as string[],
  selectStatuss: [] as string[],
  refinerStatuss: [] as string[],
  designerStatuss: [] as string[],
  isUrgent: '',
  isArrears: '',
  isRefund: '',
  isRephoto: '',
  isHistoryOrder: 0,
  imgStatus: defaults.imgStatus ?? '',
  step: defaults.step,
  needDeal: null as number | null,
})
export type OrderQuery = ReturnType<typeof blankOrderQuery>

export interface OrderPage<Row = OrderRow> extends Page<Row> {
  /** The server's time, by which due dates are judged. */
  nowDate?: string | number | null
  totalArrears?: number
}

const pageFrom =
  (path: string) =>
  async <Row = OrderRow>(query: object, options?: { quiet: boolean }) =>
    mapData(
      await erpApi.post<{ page: OrderPage<Row>; totalArrears?: number } | null>(path, query, options),
      (reply): OrderPage<Row> | undefined => (reply ? { ...reply.page, totalArrears: reply.totalArrears } : undefined),
    )

export const loadOrders = pageFrom('/sorvane/erpOrder/list')
export const loadServiceOrders = pageFrom('/sorvane/erpOrder/serviceOrders')

export interface FoundOrder {
  orderId: number
  orderNum: string
  /** All of the user's unless given. */
  storeId?: number | ''
}

/** The rounds of an order as their list has them now: with their money and their stages, which the order itself doesn't tell. */
export async function loadRoundsOf({ orderId, orderNum, storeId }: FoundOrder, options?: { quiet: boolean }) {
  const storeIds = storeId ? [storeId] : []
  const query = { ...blankSearch(), storeIds, queryParams: orderNum, pageNumber: 1, pageSize: 100 }
  const found = await loadOrders(query, options)
  return mapData(found, (page) => (page?.content ?? []).filter((row) => row.orderId === orderId))
}

/** Counts and exports take a list's whole query, the page with it. */
export const withPage = <Query extends object>(query: Query) => ({ pageNumber: 1, pageSize: 10, ...query })

/** How many rows each of the `todos` has. */
export const countTodos = async (query: object) =>
  mapData(
    await erpApi.post<{ needDealMap?: Record<`needDeal${number}`, number> } | null>(
      '/sorvane/erpOrder/getNeedDealMap',
      withPage(query),
      { quiet: true },
    ),
    (reply): Partial<Record<number, number>> =>
      Object.fromEntries(
        Object.entries(reply?.needDealMap ?? {}).map(([name, count]) => [name.replace('needDeal', ''), count]),
      ),
  )

export const orderStatuses = optionSource(() =>
  erpApi.get<{ id: number; name: string }[]>('/sorvane/erpOrder/getOrderStatus'),
)

export const businessTypes = optionSource(() =>
  storeApi.get<{ serviceType: number; serviceName: string }[]>('/serviceType/getBusinessTypes'),
)

export const packageTypes = optionSource(() =>
  erpApi.get<{ id: number; seryType: string }[]>('/product/sery/getSeryTypeList'),
)
