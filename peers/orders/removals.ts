import { removals, stageStates } from '../../facts/orders'
import type { ChargeBackInfo } from '../../src/orders/charge-back/chargeBack.api'
import type { RemovedOrder } from '../../src/orders/recycle-bin/recycleBin.api'
import { findOrder, findOrders, findRound, orderGone } from '../common/orders/findOrders'
import { listed } from '../common/orders/lists'
import { settleEnquiry } from '../common/orders/openOrder'
import { orderRow } from '../common/orders/orderRow'
import { keyOf, liveRoundsOf, type Round } from '../common/orders/records'
import { allowed, notAllowed } from '../common/organisation/access'
import { balanceOf } from '../common/payments/balances'
import { whyNotBookable } from '../common/schedule/book'
import { shootingTypeOf, typeOfAppointment } from '../common/schedule/places'
import { roundsOfCustomer } from '../customers/withStatus'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { filterRows, pageOf } from '../kernel/lists'
import { momentText } from '../kernel/moments'
import { cents } from '../kernel/money'
import type { Studio } from '../kernel/records'
import { sortRows, type SortOrder } from '../kernel/sorting'
import { orderListPage, recycleBinPage } from './menu'

export const unbooked = { photographerStartDate: '', photographerEndDate: '', dayId: '' } as const

/** What was paid for a round alone could no longer be returned. */
function paidAlone(studio: Studio, { orderId, growNum }: Readonly<Round>) {
  const { middle, late } = balanceOf(studio, orderId, growNum)
  return middle.received + late.received > 0 ? refuse(`第${growNum}次拍摄已有收款，请先退款`) : undefined
}

function chargeBack(studio: Studio, round: Readonly<Round>, delReason: string) {
  studio.collection('rounds').patch(round.id, { delType: removals.chargedBack, delReason, delTime: momentText() })
}

/** Nobody says here what the store keeps of the order's own money: whoever asks for it has agreed on that with the customer. */
function chargeBackWhole(call: Call) {
  if (!allowed(call, orderListPage)) return notAllowed()
  const order = findOrder(call, call.params.orderId)
  const rounds = order ? liveRoundsOf(call, order.id) : []
  const refusal = rounds.length ? rounds.map((round) => paidAlone(call, round)).find(Boolean) : orderGone
  if (refusal) return refusal
  for (const round of rounds) chargeBack(call, round, '')
  return ok(null, '退单成功')
}

function deleteOrder(call: Call) {
  if (Number(call.params.delType) === removals.chargedBack) return chargeBackWhole(call)
  const delType = Number(call.params.delType) === removals.refunded ? removals.refunded : removals.deleted
  // whoever has given all of the money back is asked whether the order goes too
  const right = delType === removals.refunded ? 'theGuestPayment_refund' : 'orderManage_delete'
  if (!allowed(call, right)) return notAllowed()
  const order = findOrder(call, call.params.orderId)
  const rounds = order ? liveRoundsOf(call, order.id) : []
  if (!rounds.length) return orderGone
  const balances = rounds.map(({ orderId, growNum }) => balanceOf(call, orderId, growNum))
  if (balances.some(({ total, deposit }) => total.received > 0 || deposit > 0)) {
    return refuse('该订单已有收款，请先退款或办理退单')
  }
  const isRefunded = delType === removals.refunded
  if (isRefunded && !balances.some(({ total }) => total.refunded > 0)) return refuse('该订单没有退款记录')
  const removal = {
    delType,
    delReason: isRefunded ? '全额退款后删除' : `${call.clerk.name}删除`,
    delTime: momentText(),
  }
  for (const { id } of rounds) call.collection('rounds').patch(id, removal)
  return ok(null, '删除成功')
}

/** Others may have taken its places meanwhile: those bookings are given up. True when all could stay. */
function bringBack(studio: Studio, round: Readonly<Round>) {
  const type = shootingTypeOf(studio.collection('orders').find(round.orderId))
  const lost = studio
    .collection('arrangements')
    .where({ ...keyOf(round), photographerStatus: stageStates.waiting, isUseSchedule: 1 })
    .filter(
      ({ photoStoreId: storeId, photographerStartDate: start, photographerEndDate: end }) =>
        start && whyNotBookable(studio, { ...keyOf(round), storeId, type, start, end }),
    )
  for (const { id } of lost) studio.collection('arrangements').patch(id, unbooked)
  const lostVisits = studio
    .collection('appointments')
    .where({ ...keyOf(round), status: stageStates.waiting, isUseSchedule: 1 })
    .filter(({ type: kind, arrangeStoreId: storeId, arrangeStartDate: start, arrangeEndDate: end }) =>
      whyNotBookable(studio, { ...keyOf(round), storeId, type: typeOfAppointment[kind]!, start, end }),
    )
  for (const { id } of lostVisits)
    studio.collection('appointments').patch(id, { arrangeStartDate: '', arrangeEndDate: '' })
  studio.collection('rounds').patch(round.id, { delType: 0, delReason: '', delTime: '' })
  return !lost.length && !lostVisits.length
}

function restore(call: Call) {
  const round = call.collection('rounds').find(call.body.id)
  if (!round?.delType || !findOrder(call, round.orderId)) return refuse('该订单不在回收站中')
  const { orderId, delType } = round
  if (delType === removals.voided) return refuse('作废订单不能恢复')
  const rounds = delType === removals.chargedBack ? [round] : call.collection('rounds').where({ orderId, delType })
  const { customerId } = call.collection('orders').find(orderId)!
  if (!roundsOfCustomer(call, customerId).length) settleEnquiry(call, customerId)
  const keptPlaces = rounds.map((one) => bringBack(call, one)).every(Boolean)
  return ok(null, keptPlaces ? '恢复成功' : '恢复成功，原档期已约满，请重新预约')
}

interface BinQuery {
  queryText?: string
  orderStatuss?: number[]
  sort?: SortOrder[]
}

/** A row of the recycle bin is a round; what went last stands first. */
function binRows(call: Call<BinQuery>): RemovedOrder[] {
  const { queryText: queryParams, orderStatuss: statuss, sort } = call.body
  const query = { queryParams, statuss, storeIds: [call.store.id], sort: [] }
  const rows = findOrders(call, query, { rounds: ({ delType }) => delType !== 0 }).map((row) => {
    const { id, delType, delReason, delTime } = call.collection('rounds').find(row.arrangeId)!
    return { ...row, id, delType, delReason, delTime }
  })
  const found = filterRows(rows, call.body, {
    delType: ({ delType }, wanted: number) =>
      (delType === removals.refunded ? removals.deleted : delType) === Number(wanted),
  })
  return listed(call, sortRows(found, sort?.length ? sort : [{ property: 'delTime', direction: 'desc' }]))
}

export const removalEndpoints = [
  route('delete', 'sorvane/erpOrder/del/:orderId/:delType', [orderListPage, 'theGuestPayment_refund'], deleteOrder),
  route('post', 'sorvane/erpOrder/getChargeBackOrderInfo', orderListPage, (call) => {
    const round = findRound(call, call.body)
    if (!round) return orderGone
    const { openOrderTime } = orderRow(call, round)
    const orderArranges = liveRoundsOf(call, round.orderId).map((one) => {
      const row = orderRow(call, one)
      const states = Object.entries(row).filter(([field]) => field.endsWith('Status'))
      return {
        ...Object.fromEntries(states),
        growNum: one.growNum,
        isTaked: Number(one.stages.taked.status === stageStates.done),
      }
    })
    return ok({ createTime: `${openOrderTime}.0`, orderArranges } satisfies ChargeBackInfo)
  }),
  route('post', 'sorvane/erpOrder/chargeBackOrder', orderListPage, (call) => {
    const round = findRound(call, call.body)
    if (!round) return orderGone
    const refusal = paidAlone(call, round)
    if (refusal) return refusal
    const { early } = balanceOf(call, round.orderId, round.growNum)
    // the order's own money stays with its other rounds; without any, the store keeps it only knowingly
    const isLast = liveRoundsOf(call, round.orderId).length === 1
    if (isLast && early.received > 0 && cents(call.body.keptAmount) !== cents(early.received)) {
      return refuse(`该订单已收 ${early.received} 元，请先退款，或重新打开退单确认不退`)
    }
    chargeBack(call, round, String(call.body.chargeBackReason ?? ''))
    return ok(null, '退单成功')
  }),
  route<BinQuery>('post', 'sorvane/erpOrder/getDeleteOrders', recycleBinPage, (call) =>
    ok(pageOf(binRows(call), call.body)),
  ),
  route<BinQuery>('post', 'sorvane/erpOrder/exportDeleteOrders', recycleBinPage, (call) => ok(binRows(call))),
  route('post', 'sorvane/erpOrder/recoverDeleteOrder', recycleBinPage, restore),
]
