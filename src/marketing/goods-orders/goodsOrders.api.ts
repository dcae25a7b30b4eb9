import { openPlatform } from '@/common/apis'
import { codeTable, type Page, type PageRequest } from '@/core/blocks'
import * as codes from '@facts/marketing'

export const payStates = codeTable({
  open: { code: 0, text: '未付款' },
  paid: { code: 1, text: '已付款' },
})
export const orderStates = codeTable({
  open: { code: 0, text: '未结算' },
  settled: { code: 1, text: '已结算' },
  deleted: { code: 2, text: '已删除' },
  cancelled: { code: 3, text: '订单已取消' },
  refunding: { code: 4, text: '退款中' },
  refunded: { code: 5, text: '已经退款' },
})
export const shippingStates = codeTable(codes.shippingStates, {
  toMake: { text: '待制作', color: 'warning' },
  toShip: { text: '已制作', color: 'primary' },
  shipped: { text: '已发货', color: 'success' },
  received: { text: '已收货', color: 'info' },
})

/** Goods that somebody bought in an activity and the store makes and ships. */
export interface GoodsOrder {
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
  /** One of `orderStates`. */
  order_status: number
  /** One of `payStates`. */
  pay_status: number
  /** One of `shippingStates`. */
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
  openPlatform.anyCode.post<Page<GoodsOrder>>(`${path}orderList/`, query)
export const noteMade = (orderNo: string) =>
  openPlatform.get(`${path}order/update/`, { orderNo: encodeURIComponent(orderNo), status: '1' })
export const ship = (form: { courierCompany: string; courierNo: string }, orderNo: string) =>
  openPlatform.post(`${path}order/deliver`, { ...form, orderNo })
/** The address of an archive with the album's pictures. */
export const loadAlbum = (photoAlbumId: number) => openPlatform.get<string>(`${path}ImageBase64`, { photoAlbumId })
