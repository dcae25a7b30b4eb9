import { flowStatus } from '../../facts/money'
import type { AddOnSale } from '../../src/payments/add-on-sales/addOnSales.api'
import type { TradeInfo } from '../../src/payments/collection/trade.api'
import { paymentsPage } from '../common/callers'
import { findRound, orderGone } from '../common/orders/findOrders'
import { listed } from '../common/orders/lists'
import { orderRow } from '../common/orders/orderRow'
import { keyOf, namesOf, type Round } from '../common/orders/records'
import type { Caller } from '../common/organisation/access'
import { itemBalances } from '../common/payments/balances'
import { orderFlowKinds, signOf, type Flow } from '../common/payments/records'
import { refundedOf } from '../common/payments/returns'
import { ok, route } from '../kernel/endpoint'
import type { Studio } from '../kernel/records'
import { departmentOf } from './shares'

/** A flow as the payment dialogs list it. Who earns from it is told to those who correct it, by a call of its own. */
export function flowRow(studio: Studio, flow: Readonly<Flow>) {
  const refundAmount = refundedOf(studio, flow)
  const { achievements: _, ...row } = flow
  return {
    ...row,
    storeName: studio.collection('stores').find(flow.storeId)?.name ?? '',
    refundAmount,
    refundStatus: Number(refundAmount > 0 && refundAmount >= flow.received),
    cancelStatus: signOf(flow) === -1 ? flow.cancelStatus : null,
  }
}

/** "Arreas" and "befor" are how the service spells them here. */
function titleOf(call: Caller, round: Readonly<Round>) {
  const row = listed(call, [orderRow(call, round)])[0]!
  return {
    ...row,
    receivable: row.seryPrice,
    beforeArreas: row.beforeArrears,
    beforArreas: row.beforeArrears,
    centerArreas: row.centerArrears,
    afterArreas: row.afterArrears,
  }
}

/** Early money and deposits are booked on round 1 and belong to all. */
const isOrdersOwn = (status: number) => status === flowStatus.deposit || orderFlowKinds[status]?.stage === 'early'

/** What all payment dialogs show of a round: its sums, its spots, and its flows of all stages, the newest first. */
export function tradeOf(call: Caller, round: Readonly<Round>) {
  const { collection } = call
  const key = keyOf(round)
  return {
    title: titleOf(call, round),
    scenics: collection('arrangements')
      .where(key)
      .map(({ id, scenicName, growNum }) => ({ id, scenicName, growNum })),
    capitalFlows: collection('flows')
      .where({ orderId: round.orderId })
      .filter(({ status, growNum }) => isOrdersOwn(status) || growNum === round.growNum)
      .filter(({ status, closedTime }) => orderFlowKinds[status] ?? (status === flowStatus.deposit && !closedTime))
      .toSorted((one, other) => other.id - one.id)
      .map((flow) => flowRow(call, flow)),
  }
}

export function salesOf(studio: Studio, { orderId, growNum }: Readonly<Round>) {
  const balances = itemBalances(studio, orderId, growNum, 'late')
  return studio
    .collection('addOnSales')
    .where({ orderId, growNum })
    .map((sale) => {
      const { received, arrears } = balances.get(sale.id)!
      const payeeId = sale.payeeClerks.map(({ clerkId }) => clerkId).join(',')
      const departmentId = departmentOf(studio, sale.payeeClerks[0]?.clerkId)
      return { ...sale, received, arrears, payee: namesOf(sale.payeeClerks), payeeId, departmentId }
    })
}

/** The lines of a service order, and the deposits that are held for it. */
function serviceTradeOf(studio: Studio, { orderId, growNum }: Readonly<Round>, title: ReturnType<typeof titleOf>) {
  const { orderNum, orderClerks } = title
  const balances = itemBalances(studio, orderId, growNum, 'early')
  return {
    serviceInfos: studio
      .collection('orderServices')
      .where({ orderId, growNum })
      .map((line) => {
        const balance = balances.get(line.id)!
        // what a discount took off the order is owed on no line
        const arrears = Math.max(0, Math.min(balance.arrears, title.beforeArreas))
        return { ...line, ...balance, arrears, serviceId: line.id }
      }),
    tradeInfo: studio
      .collection('flows')
      .where({ orderId, status: flowStatus.deposit, closedTime: '' })
      .map((flow) => ({
        ...flow,
        orderNum,
        orderClerks,
        collectedTypeId: flowStatus.deposit,
        createTime: flow.paymentTime,
      })),
  }
}

const stages = { late: '2', service: '3' }

export const tradeInfoEndpoints = [
  route('post', 'sorvane/guest/payment/getTradeInfo', paymentsPage, (call) => {
    const round = findRound(call, call.body)
    if (!round) return orderGone
    const trade = tradeOf(call, round)
    const stage = String(call.body.status)
    if (stage === stages.service)
      return ok({ ...trade, ...serviceTradeOf(call, round, trade.title) } satisfies TradeInfo)
    return ok({ ...trade, tradeInfo: stage === stages.late ? salesOf(call, round) : [] } satisfies TradeInfo<AddOnSale>)
  }),
]
