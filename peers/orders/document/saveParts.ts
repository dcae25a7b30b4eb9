import { serviceKinds } from '../../../facts/orders'
import type { ArrangementPart, ProductsPart } from '../../../src/orders/order/flatOrderOf'
import { liveOrder, mayOpenOrder, orderGone } from '../../common/orders/findOrders'
import { keyOf, roundOf, staffOf, liveRoundsOf } from '../../common/orders/records'
import { notAllowed } from '../../common/organisation/access'
import { bookShooting, isOtherTime } from '../../common/schedule/book'
import { meantSpot } from '../../common/schedule/meantSpot'
import { ok, refuse, type Call } from '../../kernel/endpoint'
import { amountOf } from '../../kernel/money'
import { whyNotPriced } from './saveOrder'
import { outOfDate, planOf, saveRounds, whyNotSavable } from './saveRounds'
import { flatProductOf, type SentOrder } from './sentOrder'

/** The order's staff, and time and studio of one round. Spots that were booked together move together. */
export function updateOrderArrange(call: Call<ArrangementPart>) {
  const { collection, body } = call
  const order = liveOrder(call, body.orderId)
  if (!order) return orderGone
  if (!mayOpenOrder(call, order)) return notAllowed()
  if (roundOf(call, body)?.delType !== 0) return outOfDate
  const orderClerks = staffOf(call, body.orderClerks)
  if (!orderClerks.length) return refuse('请选择接单人员')

  const spots = collection('arrangements').where(keyOf(body))
  const first = meantSpot(spots)
  if (first) {
    const held = first.photographerStartDate
    const time = { start: body.photographerDate, end: body.photographerEndDate }
    if (isOtherTime(time, { start: held, end: first.photographerEndDate })) {
      const moving = held ? spots.filter((spot) => spot.photographerStartDate === held) : [first]
      if (moving.some((spot) => spot.photographerStatus)) return refuse('已开始拍摄，不能修改预约时间')
      for (const { id } of moving) {
        const refusal = bookShooting(call, { ...keyOf(body), id }, time)
        if (refusal) return refusal
      }
    }
    collection('arrangements').patch(first.id, { studioId: Number(body.studioId) || '' })
  }
  collection('orders').patch(order.id, { orderClerks })
  return ok(null, '修改成功')
}

/** The price and the products; everything else stays as it is. */
export function updatePriceAndProducts(call: Call<ProductsPart>) {
  const { collection, body } = call
  const order = liveOrder(call, body.orderInfo?.orderId)
  if (!order) return orderGone
  if (!mayOpenOrder(call, order)) return notAllowed()
  if (order.serviceType === serviceKinds.service) return refuse('服务订单没有套系')
  const seryPrice = amountOf(body.orderInfo.seryPrice)
  if (seryPrice === undefined) return refuse('请输入正确的套系价格')
  const rounds = liveRoundsOf(call, order.id)
  if (body.productInfo?.length !== rounds.length) return outOfDate

  const sent: SentOrder = {
    head: { seryId: order.seryId, seryPrice },
    customerId: order.customerId,
    customer: {},
    rounds: rounds.map((round, place) => ({
      fields: {},
      spots: collection('arrangements')
        .where(keyOf(round))
        .map(({ id }) => ({ id, fields: {} })),
      products: (body.productInfo[place]!.products ?? []).map(flatProductOf),
      services: [],
    })),
    delScenicIds: [],
    delDetailIds: body.delDetailIds ?? [],
    delServiceIds: [],
  }
  const plan = planOf(call, order.id, sent)
  const refusal = whyNotPriced(call, order, seryPrice) ?? whyNotSavable(call, order, sent, plan)
  if (refusal) return refusal
  const notes = saveRounds(call, collection('orders').patch(order.id, { seryPrice })!, sent, plan)
  return ok(null, ['修改成功', ...notes].join('，'))
}
