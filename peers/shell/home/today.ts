import { roundOf } from '../../common/orders/records'
import { dayCounts } from '../../common/schedule/places'
import { customersNow } from '../../customers/withStatus'
import { dayOf, today } from '../../kernel/days'
import type { Studio } from '../../kernel/records'

/** What the day brings a store. */
export function todayIn(studio: Studio, storeId: number) {
  const day = today()
  const customers = customersNow(studio).filter((customer) => customer.storeId === storeId && !customer.seasTime)
  const customersWith = (field: 'createTime' | 'appointmentTime' | 'arrivalTime') =>
    customers.filter((customer) => dayOf(customer[field]) === day).length
  const orders = studio
    .collection('orders')
    .where({ storeId })
    .filter(({ createTime }) => dayOf(createTime) === day)
  const guests = dayCounts(studio, storeId, [day])[0]!
  return {
    newNum: customersWith('createTime'),
    reservedNum: customersWith('appointmentTime'),
    arrivalNum: customersWith('arrivalTime'),
    orderNum: orders.filter(({ id }) => !roundOf(studio, { orderId: id })?.delType).length,
    photoNum: guests.photoCount + guests.unPhotoCount,
    selectNum: guests.selectCount + guests.unSelectCount,
  }
}
