import { erpApi } from '@/common/apis'
import { withPage } from '@/common/order-lists'
import type { Page } from '@/core/blocks'
import type { SortOrder } from '@/core/grid'
import { formatDate, momentPattern, period } from '@/core/helpers/dates'
import { omit } from '@/core/helpers/omit'

export const reworkColumnType = 89

/** One product of a rework. What else it has is told by the list's columns. */
export interface ReworkRow {
  /** Addresses, joined by commas. */
  reworkImg: string | null
  arrears?: number
  purchasePrice?: number
  productPrice?: number
}

export const blankReworkQuery = () => ({
  queryText: '',
  productName: '',
  productTypeIds: [] as number[],
  factoryId: '' as number | '',
  reworkCategoryId: '' as number | '',
  reworkStartTime: formatDate(period('month')[0], momentPattern),
  reworkEndTime: formatDate(period('day')[1], momentPattern),
  sort: [] as SortOrder,
})
export type ReworkQuery = ReturnType<typeof blankReworkQuery>

export type ReworkTotals = Partial<
  Record<'orderCount' | 'orderReworkFrequency' | 'productCount' | 'totalPurchasePrice' | 'totalProductPrice', number>
>

export const loadReworks = (query: ReworkQuery) => erpApi.post<Page<ReworkRow>>('/rework/getRecordList', query)

export const loadReworkTotals = (query: ReworkQuery) =>
  erpApi.post<ReworkTotals | null>('/rework/getReworkTotal', withPage(omit(query, 'sort')), { quiet: true })

export const loadAllReworks = (query: ReworkQuery) =>
  erpApi.post<ReworkRow[]>('/rework/newExportRecordList', {
    ...withPage(omit(query, 'sort')),
    columnType: reworkColumnType,
  })
