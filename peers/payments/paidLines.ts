import type { RoundKey } from '../common/orders/records'
import { balanceOf, itemBalances } from '../common/payments/balances'
import { ok, refuse, route, type Answer, type Call } from '../kernel/endpoint'
import { amountOf, cents, sumOf, yuan } from '../kernel/money'
import { bookCollection, type SentCollection, type Terms } from './bookCollection'
import { findFlow } from './findFlow'
import { shareReaders } from './menu'
import { shareRow, type SentShare } from './shares'

export interface SentLinePayment<Share = SentShare> extends SentCollection {
  orderServices?: { id?: unknown; achievements?: Share[] }[]
}

export const lineGone = refuse('该产品不存在或已删除')

/** Books money for the service lines that the request names. It fills them in their order, and must reach the last. */
export function bookLines(
  call: Call<SentLinePayment>,
  stage: 'early' | 'middle',
  terms: Terms & { flow: RoundKey },
  lines = call.body.orderServices ?? [],
): Answer {
  const { flow, edited } = terms
  if (!lines.length) return refuse('请选择需要收款的产品')
  const balances = itemBalances(call, flow.orderId, flow.growNum, stage)
  const ids = lines.map(({ id }) => Number(id))
  if (new Set(ids).size < ids.length || !ids.every((id) => balances.has(id))) return lineGone

  const paidBefore = (id: number) => cents(edited?.orderServices.find(({ serviceId }) => serviceId === id)?.received)
  const roomOf = (id: number) => Math.max(0, cents(balances.get(id)!.arrears) + paidBefore(id))
  const isSameAmount = edited && cents(edited.received) === cents(call.body.received)
  let rest = cents(amountOf(call.body.received))
  const orderServices = ids.map((serviceId) => {
    // a correction of something else moves no money between the lines
    const part = Math.min(rest, (isSameAmount && paidBefore(serviceId)) || roomOf(serviceId))
    rest -= part
    return { serviceId, received: yuan(part) }
  })
  if (rest) return refuse('收款金额不能大于欠款金额')
  if (sumOf(orderServices, ({ received }) => received) && orderServices.some(({ received }) => !received)) {
    return refuse('所选产品中有的分不到本次收款，请重新勾选')
  }

  return bookCollection(call, {
    ...terms,
    flow: { ...flow, orderServices },
    // less than the lines' sum where the order has a discount
    owed: balanceOf(call, flow.orderId, flow.growNum)[stage].arrears,
    shares: lines.flatMap(({ id, achievements = [] }) =>
      achievements.map((share) => ({ ...share, serviceId: Number(id) })),
    ),
  })
}

export const paidLineEndpoints = [
  route('post', 'achievement/getAchievementsByFlowId/service', shareReaders, (call) => {
    const flow = findFlow(call, call.body.flowId)
    if (!flow) return refuse('该收款记录不存在或已删除')
    return ok(
      flow.orderServices.map(({ serviceId, received }) => {
        const line = call.collection('orderServices').find(serviceId)
        const paid = {
          serviceId,
          tradeId: serviceId,
          serviceName: line?.productName ?? '',
          serviceReceiptPrice: line?.productPrice ?? 0,
          productNum: line?.productNum ?? 1,
          collectionReceived: received,
        }
        const shares = flow.achievements.filter((share) => share.serviceId === serviceId)
        return { ...paid, achievements: shares.map((share) => ({ ...shareRow(call, share), ...paid })) }
      }),
    )
  }),
]
