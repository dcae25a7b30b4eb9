import { flowStatus } from '../../facts/money'
import type { Order } from '../common/orders/records'
import { payMethods } from '../common/payments/records'
import { daysBetween, dayAfter, today } from '../kernel/days'
import type { Studio } from '../kernel/records'
import { addDemoOrder } from '../orders/demoOrder'
import { addFlow } from '../payments/addFlow'
import { openCard, payByCard, payFor } from '../payments/seed'

const perMonth = 10
const daysToPickUp = 45

/**
 * The finished orders since January of last year, about ten a month and store. Too many for every test, so the demo studio
 * of `npm start` has them, and whoever tests figures over long periods.
 */
export function addHistory(studio: Studio) {
  const { collection } = studio
  const firstDay = `${Number(today().slice(0, 4)) - 1}-01-05`
  const days = daysBetween(firstDay, dayAfter(-daysToPickUp - 20)).filter(
    (_, place) => place % Math.floor(30 / perMonth) === 0,
  )
  for (const { id: storeId } of collection('stores').all()) {
    const packages = collection('packages')
      .where({ storeId })
      .filter(({ shootings }) => shootings.length === 1)
    if (!packages.length) continue
    days.forEach((day, turn) => {
      const ago = daysBetween(day, today()).length - 1
      const { seryName } = packages[turn % packages.length]!
      const order = addDemoOrder(studio, { storeId, sery: seryName, rounds: [[16, -ago, turn % 4]] })
      // the others came without an appointment
      if (turn % 3) collection('customers').patch(order.customerId, { appointmentTime: order.createTime })
      const isDear = order.seryPrice > 800
      // payFor takes the whole price of every fourth order at once
      if (isDear && turn % 3 === 0 && order.id % 4) {
        payByCard(studio, order, openCard(studio, order, 500, 50).id, 300, order.createTime)
      }
      payFor(studio, order)
      if (isDear && turn % 7 === 0) giveBack(studio, order)
    })
  }
}

/** A part of the price, which is lower from then on. */
function giveBack(studio: Studio, { id: orderId, storeId, customerId, createTime }: Readonly<Order>) {
  const received = 100
  studio.collection('orders').patch(orderId, { discountAmount: received })
  const status = flowStatus.earlyRefund
  const refund = {
    orderId,
    storeId,
    customerId,
    status,
    collectionTypeId: status,
    received,
    remark: '少拍一组造型，退差价',
  }
  const paymentTime = `${dayAfter(daysToPickUp, createTime)} 16:00:00`
  addFlow(studio, { ...refund, paymentTime, payMethodId: '1002', payMethod: payMethods[1002] })
}
