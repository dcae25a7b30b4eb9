import type { Customer } from '../common/customers/customer'
import { addRound, openOrder } from '../common/orders/openOrder'
import { reservedOrder, staffOf } from '../common/orders/records'
import type { Caller } from '../common/organisation/access'
import type { Studio } from '../kernel/records'
import { remindOfOrder } from './remind'

function serviceTypeOf({ collection }: Studio, { storeId, shotType }: Readonly<Customer>) {
  const { serviceType } = collection('crmDicts').find(shotType) ?? {}
  return collection('serviceTypes').where({ storeId, serviceType, status: 1 })[0]
}

export function obstacleToReserving(studio: Studio, customer: Readonly<Customer>) {
  if (!customer.mobile) return '请先完善客户电话信息'
  if (!customer.budget) return '保留订单按预算收款，请先在客户资料中填写预算'
  return serviceTypeOf(studio, customer) ? undefined : '本店还没有与该客资对应的服务类型'
}

/** An order at the customer's budget and still without a package, so that money can be taken on it. */
export function reserveOrder(call: Caller, customer: Readonly<Customer>, clerkId: number) {
  const { id: customerId, storeId } = customer
  const serviceTypeId = serviceTypeOf(call, customer)!.id
  const staff = staffOf(call, [{ clerkId }])
  const order = openOrder(call, {
    storeId,
    customerId,
    serviceTypeId,
    seryName: reservedOrder,
    seryPrice: Number(customer.budget),
    orderClerks: staff,
    orderCreaters: staff,
    orderDevelopId: staffOf(call, [{ clerkId: customer.exploiterId }]),
  })
  addRound(call, order, 1)
  remindOfOrder(call, customerId)
  return order.id
}
