import { flowStatus } from '../../facts/money'
import { orderGone, liveOrder } from '../common/orders/findOrders'
import { balanceOf } from '../common/payments/balances'
import type { Flow } from '../common/payments/records'
import { refuse, route, type Call } from '../kernel/endpoint'
import { bookCollection, changeFlow, deleteFlow, type SentCollection } from './bookCollection'
import { paymentRights } from './menu'

export const earlyStatuses: number[] = [flowStatus.whole, flowStatus.earnest, flowStatus.rest]

function pay(call: Call<SentCollection>, edited?: Readonly<Flow>) {
  const order = liveOrder(call, (edited ?? call.body).orderId)
  if (!order) return orderGone
  const kind = Number(call.body.collectionTypeId)
  if (!earlyStatuses.includes(kind)) return refuse('请选择收款类别')
  return bookCollection(call, {
    flow: { orderId: order.id, growNum: 1, customerId: order.customerId, status: kind, collectionTypeId: kind },
    owed: balanceOf(call, order.id, 1).early.arrears,
    edited,
  })
}

const path = 'sorvane/guest/payment'

export const earlyPaymentEndpoints = [
  route<SentCollection>('post', `${path}/beforePayment`, paymentRights.early, (call) => pay(call)),
  route<SentCollection>('post', `${path}/beforePaymentEdit`, paymentRights.correction, (call) =>
    changeFlow(call, '修改', earlyStatuses, (flow) =>
      flow.orderServices.length ? refuse('该收款付的是服务产品，请在订单收款中修改') : pay(call, flow),
    ),
  ),
  // the flows of all stages are listed, and deleted, in the dialog of each
  route('post', `${path}/delBeforeFlow`, paymentRights.deletion, deleteFlow(earlyStatuses)),
  route('post', `${path}/deleteCenterFlow`, paymentRights.deletion, deleteFlow([flowStatus.middle])),
  route('post', `${path}/delAfterFlow`, paymentRights.deletion, deleteFlow([flowStatus.late])),
]
