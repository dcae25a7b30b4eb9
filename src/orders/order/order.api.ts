import { erpApi, groupOrderSystem, storeApi } from '@/common/apis'
import { blankSearch, loadOrders, loadServiceOrders, type OrderRow } from '@/common/order-lists'
import { loadRound, shootingStates } from '@/common/rounds'
import type { Page } from '@/core/blocks'
import { idFrom } from '@/core/helpers/numbers'
import { readablePhone } from '@/core/helpers/texts'
import { mapData } from '@/core/request'
import type { KnownCustomer, OrderDocument, StoredDocument } from './document'
import type { CustomerPart, FlatOrder, ParentsPart } from './flatOrderOf'
import { nameStaff } from './nameStaff'
import { growNumOf, isServiceOrder, type Order, type ServiceType, type Spot } from './order'
import { readOrder } from './readOrder'

export const orderCall = <T>(name: string, body: object, options?: { quiet: boolean }) =>
  erpApi.post<T>(`sorvane/erpOrder/${name}`, body, options)

export async function loadOrder(orderId: number) {
  const order = mapData(await orderCall<StoredDocument>('getOrderInfo', { orderId }), readOrder)
  if (order.ok) await Promise.all([nameStaff(order.data), tellShootings(order.data)])
  return order
}

/** The order itself may not say what was shot; its rounds do. */
async function tellShootings(order: Order) {
  const isUntold = ({ id, shooting }: Spot) => id !== undefined && shooting === undefined
  await Promise.all(
    order.rounds.map(async ({ spots }, place) => {
      if (isServiceOrder(order) || !spots.some(isUntold)) return
      const key = { orderId: idFrom(order.head.orderId), growNum: growNumOf(order, place) }
      const round = await loadRound(key, { quiet: true })
      if (!round.ok) return
      const arranged = round.data.photoArranges
      for (const spot of spots.filter(isUntold)) {
        spot.shooting = arranged.find(({ id }) => id === spot.id)?.photographerStatus ?? shootingStates.codes.waiting
      }
    }),
  )
}

export interface InsertedOrder {
  id: number
  orderNum: string
  customerId: number
  customerMobile: string
  serviceType: number
  storeId: number
  arrears: number
  discountAmount: number
}
export const insertOrder = (document: OrderDocument) => orderCall<InsertedOrder>('insertOrder', document)

/** The orders that the order's customer has in its store. */
export async function loadOrdersLike(order: Order) {
  const load = isServiceOrder(order) ? loadServiceOrders : loadOrders
  const result = await load<OrderRow>({
    ...blankSearch(),
    storeIds: [order.head.storeId],
    queryParams: readablePhone(order.customer.mobile) || order.customer.name,
    pageNumber: 1,
    pageSize: 100,
  })
  return mapData(result, (page) => page?.content)
}

export const updateOrder = (order: OrderDocument | FlatOrder) => orderCall('updateOrderInfo', order)
/** Only the order editor's shape goes to the path without a blank behind it. */
export const updateCustomer = (part: OrderDocument | CustomerPart | ParentsPart) =>
  orderCall(`updateCustomerInfo${'parents' in part || 'orderGrowScenics' in part ? ' ' : ''}`, part)

/** Each user has one draft per service type. */
export const loadDraft = (serviceTypeId: number) => orderCall<OrderDocument | null>('getBeforeSave', { serviceTypeId })
export const saveDraft = (document: OrderDocument, quiet: boolean) => orderCall('beforeSave', document, { quiet })

export interface CustomerQuery {
  /** A phone or a name. */
  queryParams: string
  pageNumber: number
  pageSize: number
}
export const findCustomers = (query: CustomerQuery) => orderCall<Page<KnownCustomer>>('findByPhone', query)

/** Searches don't tell which of the parents the customer is; an order of theirs does. */
export async function withRoles(known: KnownCustomer): Promise<KnownCustomer> {
  if ((known.customerSex ?? null) !== null) return known
  const queryParams = readablePhone(known.mobile) || known.name
  const orders = await loadOrders({ ...blankSearch(), queryParams, pageNumber: 1, pageSize: 100 }, { quiet: true })
  const theirs = orders.ok && orders.data?.content?.find(({ customerId }) => customerId === known.customerId)
  if (!theirs) return known
  const order = await orderCall<StoredDocument | null>('getOrderInfo', { orderId: theirs.orderId }, { quiet: true })
  if (!order.ok || !order.data?.storeCustomer) return known
  const { customerSex, spouseSex } = order.data.storeCustomer
  return (customerSex ?? null) === null ? known : { ...known, customerSex, spouseSex }
}

export const loadServiceTypes = (storeId: number, how?: { quiet: boolean }) =>
  storeApi.get<ServiceType[] | null>(`/serviceType/findList?storeId=${storeId}`, undefined, how)

/** Of the store's own record, the orders want to know where it lies. */
export async function loadStoreRegion() {
  type Region = Record<`${'province' | 'city' | 'country'}${'' | 'Name'}`, string>
  const store = await storeApi.get<Region>('sorvane/store/findStoreById/')
  return mapData(store, ({ province, provinceName, city, cityName, country, countryName }) => ({
    province,
    provinceName,
    city,
    cityName,
    country,
    countryName,
  }))
}

export interface Scheme {
  photoSchemeId: number
  schemeName: string
}
export const loadSchemes = (customerId: number) =>
  groupOrderSystem.get<Scheme[] | null>(`photoScheme/getCustomerSchemeList/${customerId}`, undefined, { quiet: true })
