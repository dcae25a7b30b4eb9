import type { OrderDocument } from '../../../src/orders/order/document'
import { orderPages, orderEditors } from '../../common/callers'
import type { Customer } from '../../common/customers/customer'
import { findOrder, orderGone } from '../../common/orders/findOrders'
import { maskPhones } from '../../common/organisation/phones'
import { isKnownIn } from '../../customers/duplicates'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { mentions, pageOf } from '../../kernel/lists'
import { newOrderPage } from '../menu'
import { knownCustomerOf, orderInfoOf } from './orderInfo'
import { insertOrder, updateCustomerInfo, updateOrderInfo } from './saveOrder'
import { updateOrderArrange, updatePriceAndProducts } from './saveParts'

const draftKey = ({ clerk, store }: Call<unknown>, serviceTypeId: unknown) => ({
  clerkId: clerk.id,
  storeId: store.id,
  serviceTypeId: Number(serviceTypeId),
})

/**
 * By a part of a name or a phone. Who has the very phone comes first, and whoever had it first; then the newest. Staff who
 * may not read phones find only whom they know by a whole one.
 */
export function customersMatching(call: Call<unknown>, searched?: string) {
  const text = searched?.replaceAll(/\s/g, '') ?? ''
  const isExact = ({ mobile }: { mobile: string }) => text !== '' && mobile === text
  return call
    .collection('customers')
    .all()
    .filter(
      (customer) =>
        (isExact(customer) ||
          (call.clerk.isRead !== 0 && mentions(text, customer.name, customer.mobile, customer.spousePhone))) &&
        isKnownIn(call, call.store.id, customer),
    )
    .toSorted((one, other) => {
      const isOlderFirst = isExact(one) && isExact(other)
      return Number(isExact(other)) - Number(isExact(one)) || (isOlderFirst ? one.id - other.id : other.id - one.id)
    })
}

/** Who knows a customer by their phone learns no other one that way. */
export const foundCustomer = (call: Call, customer: Readonly<Customer>) =>
  maskPhones(call, [knownCustomerOf(call, customer)], 'spouseMobile', 'promoterMobile')[0]!

export const documentEndpoints = [
  route<{ orderId: number }>('post', 'sorvane/erpOrder/getOrderInfo', orderPages, (call) => {
    const order = findOrder(call, call.body.orderId)
    if (!order) return orderGone
    const info = orderInfoOf(call, order)
    const [storeCustomer] = maskPhones(call, [info.storeCustomer], 'mobile', 'spouseMobile', 'promoterMobile')
    return ok({ ...info, storeCustomer, parents: maskPhones(call, info.parents, 'mobile') })
  }),
  route('post', 'sorvane/erpOrder/insertOrder', newOrderPage, insertOrder),
  route('post', 'sorvane/erpOrder/updateOrderInfo', orderEditors, updateOrderInfo),
  route('post', 'sorvane/erpOrder/updateOrderArrange', orderEditors, updateOrderArrange),
  route('post', 'sorvane/erpOrder/update', 'orderManage_orderInfoEdit', updatePriceAndProducts),
  route('post', 'sorvane/erpOrder/updateCustomerInfo', orderEditors, updateCustomerInfo),
  route('post', 'sorvane/erpOrder/updateCustomerInfo%20', orderEditors, updateCustomerInfo),

  route<OrderDocument>('post', 'sorvane/erpOrder/beforeSave', newOrderPage, (call) => {
    const key = draftKey(call, call.body.order?.serviceTypeId)
    if (!key.serviceTypeId) return refuse('请选择服务类型')
    call.collection('orderDrafts').upsert(key, { document: call.body })
    return ok()
  }),
  route<{ serviceTypeId: number }>('post', 'sorvane/erpOrder/getBeforeSave', newOrderPage, (call) =>
    ok(call.collection('orderDrafts').where(draftKey(call, call.body.serviceTypeId))[0]?.document ?? null),
  ),

  route<{ queryParams?: string }>('post', 'sorvane/erpOrder/findByPhone', [newOrderPage, ...orderEditors], (call) => {
    const page = pageOf(customersMatching(call, call.body.queryParams), call.body)
    return ok({ ...page, content: page.content.map((customer) => foundCustomer(call, customer)) })
  }),
]
