import { shippingStates } from '../../../facts/marketing'
import { maskPhones } from '../../common/organisation/phones'
import { planArchive } from '../../demo-files'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, pageOf, saveForm } from '../../kernel/lists'

const goodsOrdersPage = '/goodsOrders'
const gone = refuse('该订单不存在或已删除')

const orderOf = ({ collection, store }: Call, order_no: unknown) =>
  collection('goodsOrders').where({ storeId: store.id, order_no: String(order_no) })[0]

export const goodsOrderEndpoints = [
  route('post', 'product/goodOrder/orderList/', goodsOrdersPage, (call) => {
    const { collection, store, body } = call
    const orders = collection('goodsOrders').where({ storeId: store.id }).toReversed()
    const is =
      (field: 'pay_status' | 'order_status' | 'shipping_status') =>
      (row: Record<typeof field, number>, code: unknown) =>
        row[field] === Number(code)
    const found = filterRows(orders, body, {
      payStatus: is('pay_status'),
      orderStatus: is('order_status'),
      shippingStatus: is('shipping_status'),
    })
    return ok(pageOf(maskPhones(call, found, 'receiver_mobile'), body))
  }),
  route('get', 'product/goodOrder/order/update/', goodsOrdersPage, (call) => {
    const order = orderOf(call, call.query.orderNo)
    if (!order) return gone
    if (order.shipping_status !== shippingStates.toMake) return refuse('该订单已经制作')
    call.collection('goodsOrders').patch(order.id, { shipping_status: shippingStates.toShip })
    return ok(null, '操作成功')
  }),
  route('post', 'product/goodOrder/order/deliver', goodsOrdersPage, (call) => {
    const order = orderOf(call, call.body.orderNo)
    if (!order) return gone
    if (order.shipping_status !== shippingStates.toShip) return refuse('该订单还不能发货')
    const form = saveForm(call.body, { courierCompany: '', courierNo: '' })
    call.collection('goodsOrders').patch(order.id, { ...form, shipping_status: shippingStates.shipped })
    return ok(null, '发货成功')
  }),
  route('get', 'product/goodOrder/ImageBase64', goodsOrdersPage, ({ collection, store, query }) => {
    const [order] = collection('goodsOrders').where({ storeId: store.id, goods_id: Number(query.photoAlbumId) })
    return order ? ok(planArchive('album', order.activity_title), '开始下载') : gone
  }),
]
