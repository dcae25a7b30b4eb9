import type { OrderRow, RoundKey } from '@/common/order-lists'
import { identityOf, type MadeBy, type Product } from '@/common/product-progress'
import type { Page } from '@/core/blocks'
import type { SortOrder } from '@/core/grid'
import { isEqual } from '@/core/helpers/isEqual'
import { omit } from '@/core/helpers/omit'
import { callApi, get, post, erpApi, openPlatform } from '@/core/request'

export const columnTypes = { products: 39, orders: 41 }
/** The pickup among the stages whose to-dos are counted. */
export const pickupStep = 5

export interface PickupRow extends OrderRow, Record<'deliveryWay' | `predict${'Back' | 'Post'}Time`, string> {
  takedStoreId: number | '' | null
}

export interface ProductRow extends PickupRow, Product {
  detailId: number
  productPrice: number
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
  callApi<Page<ProductRow>>(erpApi, post('/sorvane/hairpiece/list', { ...query, columnType: columnTypes.products }))

export const loadAllProductRows = (query: object) =>
  callApi<ProductRow[]>(
    erpApi,
    post('/sorvane/hairpiece/newExportList', { ...query, columnType: columnTypes.products }),
  )

export type Counts = Record<
  | `${'all' | 'unSend' | 'send' | 'back' | 'post' | 'taked' | 'return' | 'noProduct'}Count`
  | `total${'Purchase' | 'Product'}Price`,
  number | null
>

const countAs = (projecttype: number) => (query: object) =>
  callApi<Counts>(openPlatform, post('order/sorvane/hairpiece/productCount', { ...query, projecttype }), {
    quiet: true,
  })
export const countProducts = countAs(0)
export const countOrders = countAs(1)

export interface BatchRow extends RoundKey, MadeBy {
  detailId: number
  orderNum: string
  arrangeNum: string
  customerId: number
  customerName: string
  mobile: string
  productName: string
  productNum: number
  /** Here a text: the step that it waits for. */
  productStatus: string
  isPost: string | number
}

/** A row of either tab, or of a batch. */
export type Ticked = RoundKey & { customerName: string; detailId?: number }
type Batch = { productList: BatchRow[] | null } | null

export const loadBatchOfProducts = (rows: readonly Ticked[]) =>
  callApi<Batch>(
    erpApi,
    post('sorvane/erpOrder/getProductList', { orderDetailIds: rows.map(({ detailId }) => detailId) }),
  )

export const loadBatchOfOrders = (rows: readonly Ticked[]) =>
  callApi<Batch>(
    erpApi,
    post('sorvane/erpOrder/getOrderProductList', {
      orderParamsList: rows.map(({ orderId, growNum }) => ({ orderId, growNum })),
    }),
  )

const entriesOf = (rows: readonly Ticked[]) => ({
  photoParamsList: rows.map(({ orderId, growNum, detailId, customerName }) => ({
    orderId,
    growNum,
    detailId,
    customerName,
  })),
})

export const moveBatch = (rows: readonly Ticked[], step: { type: number; takedId?: number; takedName?: string }) =>
  callApi(erpApi, post('sorvane/hairpiece/updateBatchProductStatus2', { ...entriesOf(rows), ...step }))

export const takeWithoutProducts = (rows: readonly Ticked[]) =>
  callApi(erpApi, post('sorvane/hairpiece/updateEmptyProductOrderStatus', entriesOf(rows)))

export interface Booking {
  deliveryWay: string
  bookingPickUp: string
  takedStoreId: number
}

export const bookPickup = (row: PickupRow, booking: Booking) =>
  callApi(erpApi, post('/sorvane/hairpiece/updatePickUp', { ...identityOf(row), ...booking, operateType: 0 }))

export function addProductRemark(row: PickupRow, content: string) {
  const { orderId, orderNum, customerId, customerName, motherMobile: mobile } = row
  const remark = { orderId, orderNum, customerId, customerName, mobile, content }
  return callApi(erpApi, post('/sorvane/hairpiece/insertRemark', remark))
}

/** "Mothed" is how the service spells it. */
export const loadPickupWays = () => callApi<string[]>(erpApi, get('/sorvane/erpOrder/selectTakedMothed'))
