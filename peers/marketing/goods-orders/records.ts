import { inTurn, pastMoment } from '../../customers/demoPeople'
import type { Studio } from '../../kernel/records'

/** Goods that somebody bought in an activity and the store makes and ships; the fields are named as the page reads them. */
export interface GoodsOrder {
  id: number
  storeId: number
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
  /** 0 未结算, 1 已结算, 2 已删除, 3 订单已取消, 4 退款中, 5 已经退款 */
  order_status: number
  pay_status: number
  /** 0 待制作, 1 已制作, 2 已发货, 3 已收货 */
  shipping_status: number
  buyer_message: string
  nickname: string
  receiver_name: string
  receiver_mobile: string
  receiver_province: string
  receiver_city: string
  receiver_district: string
  receiver_address: string
  courierCompany: string
  courierNo: string
  createTime: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    goodsOrders: GoodsOrder
  }
}

type Line = [goods: string, price: number, paid: number, name: string, message: string, fields?: Partial<GoodsOrder>]
const lines: Line[] = [
  ['10 寸方版相册', 268, 238, '沈梦瑶', '', { shipping_status: 3, order_status: 1 }],
  [
    '胡桃木相框',
    158,
    158,
    '赵雨晴',
    '请用礼盒包装',
    { shipping_status: 2, courierCompany: '顺丰速运', courierNo: 'SF1029384756' },
  ],
  ['亚克力摆台', 88, 78, '金可儿', '', { shipping_status: 1 }],
  ['10 寸方版相册', 536, 496, '姚思琪', '两本，外婆家一本', { goods_num: 2 }],
  ['胡桃木相框', 158, 158, '卢欣然', '', { order_status: 5, refund_money: 158 }],
  ['亚克力摆台', 88, 0, '傅诗雅', '', { pay_status: 0 }],
]

export function seedGoodsOrders({ collection }: Studio) {
  const albums = collection('activities').where({ storeId: 1, activityType: 14 })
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
      shipping_status: 0,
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
