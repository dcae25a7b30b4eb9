import { isPaid } from '@/common/order-detail/paidLines'
import { shootingCounts } from '@/common/round-lines'
import { booksOnSlotsIn } from '@/common/slots'
import type { KnownRight } from '@facts/rights'
import {
  holdsMoney,
  isServiceOrder,
  isUnderWay,
  wasAddedLater,
  type Order,
  type Product,
  type Service,
  type Round,
} from '../order/order'

/** The billing form with a new order or in a detail tab, the order editor, and the page of customers and order. */
export type OrderPage = 'new' | 'detail' | 'editor' | 'customers'

/** What can't be changed of an order on a page, by the user's rights and by what has been paid and shot. True is locked. */
export function orderLocks(order: Order, page: OrderPage, can: (flag: KnownRight) => boolean, isReadOnly = false) {
  const isStored = page !== 'new'
  const isEditor = page === 'editor' || page === 'customers'
  const isService = isServiceOrder(order)
  const lacksRight = (page === 'detail' || page === 'editor') && !can('orderManage_orderInfoEdit')
  const keepsPrice = isStored && !can('orderManage_orderInfoEdit')
  const mayPrice = can('billing_billing_service_productPrice')
  const lock = (isLocked: boolean) => isReadOnly || isLocked

  function spotFields(): readonly string[] {
    if (isEditor) return lacksRight ? [...shootingCounts, 'scenicPrice', 'clothNum'] : []
    return isStored && !can('orderManage_editClothingInfo') ? ['clothNum'] : []
  }
  function booking() {
    const isOnSlots = booksOnSlotsIn('shooting', order.head.storeId)
    if (isEditor) return !isOnSlots
    return isStored || (isOnSlots && !can('billing_editPhotographerAppointTime'))
  }
  function serviceSpec(line: Service) {
    if (isService) return isPaid(line)
    return Boolean(line.id) && (wasAddedLater(line) || !isPaid(line))
  }

  return {
    all: isReadOnly,
    name: lock(isStored && order.customer.relaName.trim() !== ''),
    phone: lock(isStored && !can('orderManage_editPhone')),
    store: lock(isStored),
    serviceType: lock(page === 'customers' || keepsPrice),
    /** What it is, and what it costs. */
    package: lock(keepsPrice),

    /** Adding rounds and studios isn't offered. */
    hidesRoundButtons: page === 'detail' && lacksRight,
    spotFields: spotFields(),
    booking: lock(booking()),
    roundType: (round: Round) => lock(isUnderWay(round)),

    /** Neither removed nor moved: the payment hangs on it. */
    product: (line: Product) => lock(holdsMoney(line)),
    productPrice: lock(isStored),
    productNum: lock(page === 'detail' || lacksRight),
    productSpec: (line: Product) => lock(lacksRight || (page === 'detail' && isPaid(line))),

    /** The price is shown as a text, and not in a field. */
    hidesServicePriceField: isService && !mayPrice,
    servicePrice: (line: Service) => lock(isService ? isPaid(line) : isStored),
    serviceNum: (line: Service) => lock(isService || isEditor ? holdsMoney(line, isService) : isStored),
    serviceSpec: (line: Service) => lock(serviceSpec(line)),
    /** Neither removed nor moved. */
    service: (line: Service) => lock(holdsMoney(line, isService) || (!isService && isStored && wasAddedLater(line))),
  }
}
