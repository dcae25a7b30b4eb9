import { codeTable, type Page, type PageRequest } from '@/core/blocks'
import { callApi, get, post, openPlatform } from '@/core/request'

export const payStates = codeTable([
  { code: 0, text: '未付款' },
  { code: 1, text: '已付款' },
])
export const orderStates = codeTable([
  { code: 0, text: '未结算' },
  { code: 1, text: '已结算' },
  { code: 2, text: '已删除' },
  { code: 3, text: '订单已取消' },
  { code: 4, text: '退款中' },
  { code: 5, text: '已经退款' },
])
export const toMake = 0
export const toShip = 1
export const shippingStates = codeTable([
  { code: toMake, text: '待制作', color: 'warning' },
  { code: toShip, text: '已制作', color: 'primary' },
  { code: 2, text: '已发货', color: 'success' },
  { code: 3, text: '已收货', color: 'info' },
])

export interface GoodsOrder {
  id: number
  order_no: string
  activity_title: string
  goods_name: string
  /** The album that the goods are made of. */
  goods_id: number
  payment_type: string
  goods_num: number
  order_money: number
  pay_money: number
  refund_money: number
  order_status: number
  pay_status: number
  shipping_status: number
  buyer_message: string
  nickname: string
  receiver_name: string
  receiver_mobile: string
  receiver_province: string
  receiver_city: string
  receiver_district: string
  receiver_address: string
}

export interface GoodsQuery {
  payStatus: number | ''
  orderStatus: number | ''
  shippingStatus: number | ''
}

const path = '/product/goodOrder/'
export const loadGoodsOrders = (query: GoodsQuery & PageRequest) =>
  callApi<Page<GoodsOrder>>(openPlatform, post(`${path}orderList/`, query))
export const noteMade = (orderNo: string) =>
  callApi(openPlatform, get(`${path}order/update/`, { orderNo: encodeURIComponent(orderNo), status: '1' }))
export const ship = (form: { courierCompany: string; courierNo: string }, orderNo: string) =>
  callApi(openPlatform, post(`${path}order/deliver`, { ...form, orderNo }))
/** The address of an archive with the album's pictures. */
export const loadAlbum = (photoAlbumId: number) =>
  callApi<string>(openPlatform, get(`${path}ImageBase64`, { photoAlbumId }))
