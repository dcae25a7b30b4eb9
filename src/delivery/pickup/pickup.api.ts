import { erpApi, openPlatform } from '@/common/apis'
import { withPage, type OrderRow, type RoundKey } from '@/common/order-lists'
import {
  identityOf,
  loadWaitingOfRounds,
  loadWaitingProducts,
  type MadeBy,
  type Product,
  type WaitingProduct,
} from '@/common/product-progress'
import type { Page } from '@/core/blocks'
import type { SortOrder } from '@/core/grid'
import { isEqual } from '@/core/helpers/isEqual'
import { omit } from '@/core/helpers/omit'
import { mapData, type CallResult } from '@/core/request'
import { pickupStep } from '@facts/codes'

export const columnTypes = { products: 39, orders: 41 }

export interface PickupRow extends OrderRow, Record<'deliveryWay' | `predict${'Back' | 'Post'}Time`, string> {
  takedStoreId: number | '' | null
}

export interface ProductRow extends PickupRow, Omit<Partial<Product>, keyof PickupRow | keyof MadeBy>, MadeBy {
  detailId: number
  productName: string
  productPrice?: number
  purchasePrice: number | null
  /** Addresses, joined by commas. */
  reworkImgUrl: string | null
  takedName2: string
}

export const blankProductQuery = () => ({
  queryParams: '',
  productTypeIds: [] as number[],
  productId: '' as number | '',
  productName: '',
  productStatus: '' as number | '',
  timeType5: '1',
  startTime5: '',
  endTime5: '',
  /** When the order was opened, and when its shooting was done. */
  startTime: '',
  endTime: '',
  startTime2: '',
  endTime2: '',
  dresserId: '' as number | '',
  guidanceId: '' as number | '',
  factoryId: '' as number | '',
  orderTypes: [] as number[],
  orderStatus: [] as number[],
  statuss: [] as number[],
  isUrgent: '',
  clerkType: '' as number | '',
  clerkIds: [] as number[],
  isArrears: '',
  isRefund: '',
  isRephoto: '',
  isHistoryOrder: 0,
  step: pickupStep,
  sort: [] as SortOrder,
})
export type ProductQuery = ReturnType<typeof blankProductQuery>

/** Whatever its name says, `isWithParameters` tells the service that nothing but page and order was chosen. */
export function withBlankFlag<Query extends object>(query: Query, blank: object) {
  const conditionsOf = (fields: object) =>
    omit({ sort: [], pageNumber: 1, pageSize: 0, ...fields }, 'sort', 'pageNumber', 'pageSize')
  return { ...query, isWithParameters: isEqual(conditionsOf(query), conditionsOf(blank)) }
}

export const loadProductRows = (query: object) =>
  erpApi.post<Page<ProductRow>>('/sorvane/hairpiece/list', { ...query, columnType: columnTypes.products })

export const loadAllProductRows = (query: object) =>
  erpApi.post<Partial<ProductRow>[]>('/sorvane/hairpiece/newExportList', {
    ...withPage(query),
    columnType: columnTypes.products,
  })

export type Counts = Partial<
  Record<
    | `${'all' | 'unSend' | 'send' | 'back' | 'post' | 'taked' | 'return' | 'noProduct'}Count`
    | `total${'Purchase' | 'Product'}Price`,
    number | null
  >
>

const countAs = (projecttype: number) => (query: object) =>
  openPlatform.anyCode.post<Counts>(
    'order/sorvane/hairpiece/productCount',
    { ...withPage(query), projecttype },
    { quiet: true },
  )
export const countProducts = countAs(0)
export const countOrders = countAs(1)

export type BatchRow = WaitingProduct & Pick<PickupRow, 'orderNum' | 'arrangeNum'>

/** A row of either tab, or of a batch. */
type Ticked = RoundKey & { customerName: string; detailId?: number }

/** The products of a batch, under the numbers of the rows that they belong to. */
const numbered = (rows: readonly PickupRow[], found: CallResult<WaitingProduct[]>) =>
  mapData(found, (products) =>
    products.map((product): BatchRow => {
      const row = rows.find(({ orderId, growNum }) => orderId === product.orderId && growNum === product.growNum)
      return { ...product, orderNum: row?.orderNum ?? '', arrangeNum: row?.arrangeNum ?? '' }
    }),
  )

export const loadBatchOfProducts = async (rows: readonly (PickupRow & { detailId?: number })[]) =>
  numbered(rows, await loadWaitingProducts(rows.map(({ detailId }) => detailId)))

export const loadBatchOfOrders = async (rows: readonly PickupRow[]) => numbered(rows, await loadWaitingOfRounds(rows))

const entriesOf = (rows: readonly Ticked[]) => ({
  photoParamsList: rows.map(({ orderId, growNum, detailId, customerName }) => ({
    orderId,
    growNum,
    detailId,
    customerName,
  })),
})

export const moveBatch = (rows: readonly Ticked[], step: { type: number; takedId?: number; takedName?: string }) =>
  erpApi.post('sorvane/hairpiece/updateBatchProductStatus2', { ...entriesOf(rows), ...step })

export const takeWithoutProducts = (rows: readonly Ticked[]) =>
  erpApi.post('sorvane/hairpiece/updateEmptyProductOrderStatus', entriesOf(rows))

export interface Booking {
  deliveryWay: string
  bookingPickUp: string
  takedStoreId: number
}

export const bookPickup = (row: PickupRow, booking: Booking) =>
  erpApi.post('/sorvane/hairpiece/updatePickUp', { ...identityOf(row), ...booking, operateType: 0 })

/** "Mothed" is how the service spells it. */
export const loadPickupWays = () => erpApi.get<string[]>('/sorvane/erpOrder/selectTakedMothed')
