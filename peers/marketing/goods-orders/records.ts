import { activityKinds, shippingStates } from '../../../facts/marketing'
import type { GoodsOrder } from '../../../src/marketing/goods-orders/goodsOrders.api'
import { inTurn, pastMoment } from '../../customers/demoPeople'
import type { Studio } from '../../kernel/records'

/** The fields are named as the page reads them. */
interface StoredGoodsOrder extends GoodsOrder {
  id: number
  storeId: number
  courierCompany: string
  courierNo: string
  createTime: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    goodsOrders: StoredGoodsOrder
  }
}

type Line = [
  goods: string,
  price: number,
  paid: number,
  name: string,
  message: string,
  fields?: Partial<StoredGoodsOrder>,
]
const lines: Line[] = [
  ['10 寸方版相册', 268, 238, '沈梦瑶', '', { shipping_status: shippingStates.received, order_status: 1 }],
  [
    '胡桃木相框',
    158,
    158,
    '赵雨晴',
    '请用礼盒包装',
    { shipping_status: shippingStates.shipped, courierCompany: '顺丰速运', courierNo: 'SF1029384756' },
  ],
  ['亚克力摆台', 88, 78, '金可儿', '', { shipping_status: shippingStates.toShip }],
  ['10 寸方版相册', 536, 496, '姚思琪', '两本，外婆家一本', { goods_num: 2 }],
  ['胡桃木相框', 158, 158, '卢欣然', '', { order_status: 5, refund_money: 158 }],
  ['亚克力摆台', 88, 0, '傅诗雅', '', { pay_status: 0 }],
]

export function seedGoodsOrders({ collection }: Studio) {
  const albums = collection('activities').where({ storeId: 1, activityType: activityKinds.album })
  if (!albums.length) return
  const { id, shareTitle } = albums[0]!
  lines.forEach(([goods_name, order_money, pay_money, receiver_name, buyer_message, fields], turn) => {
    const createTime = pastMoment(turn - 8, '20:15')
    collection('goodsOrders').insert({
      storeId: 1,
      order_no: `HD${createTime.slice(0, 10).replaceAll('-', '')}${1041 + turn * 7}`,
      createTime,
      activity_title: shareTitle,
      goods_name,
      goods_id: id,
      payment_type: '微信支付',
      goods_num: 1,
      order_money,
      pay_money,
      refund_money: 0,
      order_status: 0,
      pay_status: 1,
      shipping_status: shippingStates.toMake,
      buyer_message,
      nickname: `${receiver_name.slice(1)}妈妈`,
      receiver_name,
      receiver_mobile: `135${String(70_000_000 + turn * 3_119).slice(-8)}`,
      receiver_province: '浙江省',
      receiver_city: '杭州市',
      receiver_district: inTurn(['西湖区', '余杭区'], turn),
      receiver_address: `文三路 ${120 + turn * 9} 号`,
      courierCompany: '',
      courierNo: '',
      ...fields,
    })
  })
}
