import { boardPages } from '../../common/callers'
import { findOrder, orderGone } from '../../common/orders/findOrders'
import { listed } from '../../common/orders/lists'
import { orderRow } from '../../common/orders/orderRow'
import { liveRoundsOf } from '../../common/orders/records'
import { ok, route } from '../../kernel/endpoint'
import { pageOf } from '../../kernel/lists'

export const orderSummaryEndpoints = [
  // one entry for each round that lives
  route('get', 'sorvane/photograph/getDetail/:orderId', boardPages, (call) => {
    const order = findOrder(call, call.params.orderId)
    if (!order) return orderGone
    const rounds = liveRoundsOf(call, order.id)
    const rows = listed(
      call,
      rounds.map((round) => orderRow(call, round)),
    )
    const babyData = order.babys.map(({ babyName, babyBirthday, babySex }) => ({
      relaName: babyName,
      babyBirthday,
      babySex: babySex + 1,
    }))
    return ok(
      rows.map((row) => ({
        ...row,
        babyData,
        addPickPrice: row.afterReceivables,
        deliveryWay: row.deliveryWay || (row.postTime ? '邮寄' : '到店自取'),
        isSended: row.sendedTime ? '1' : '0',
        senderDate: row.sendedTime,
        sender: row.sendedName,
        isTaked: row.takedTime ? '1' : '0',
        takedDate: row.takedTime,
      })),
    )
  }),
  route('get', 'sorvane/photograph/selectProcuct', boardPages, (call) => {
    const order = findOrder(call, call.query.orderId)
    if (!order) return orderGone
    const products = call.collection('orderProducts').where({ orderId: order.id })
    return ok(
      pageOf(
        products.map((product) => ({ ...product, num: product.productNum })),
        call.query,
      ),
    )
  }),
]
