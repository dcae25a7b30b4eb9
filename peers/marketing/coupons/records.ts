import { pastMoment } from '../../customers/demoPeople'
import { dayAfter } from '../../kernel/days'
import type { Studio } from '../../kernel/records'

export const blankCoupon = {
  couponName: '',
  /** 1 takes an amount off, 2 is a discount: 7 stands for 70 %. */
  couponWay: 1,
  /** The least that has to be spent; 0 for any amount. */
  couponThreshold: 0,
  couponMoney: 0,
  useStartTime: '',
  useEndTime: '',
  /** 1: customers may claim it. */
  isGet: 1,
  /** The packages that it is for. */
  seryId: [] as number[],
}
export type Coupon = typeof blankCoupon & { id: number; storeId: number; createTime: string }

declare module '../../kernel/records' {
  interface RecordKinds {
    coupons: Coupon
  }
}

export function seedCoupons({ collection }: Studio) {
  const seryId = collection('packages')
    .where({ storeId: 1 })
    .slice(0, 3)
    .map(({ id }) => id)
  for (const [couponName, couponWay, couponThreshold, couponMoney, days, isGet] of [
    ['老顾客回店礼', 1, 1000, 100, 60, 1],
    ['周岁套系九折', 2, 2000, 9, 30, 1],
    ['去年的双旦券', 1, 0, 50, -340, 0],
  ] as const) {
    collection('coupons').insert({
      storeId: 1,
      couponName,
      couponWay,
      couponThreshold,
      couponMoney,
      isGet,
      createTime: pastMoment(days - 75, '11:30'),
      useStartTime: `${dayAfter(days - 70)} 00:00:00`,
      useEndTime: `${dayAfter(days)} 23:59:59`,
      seryId: couponWay === 2 ? seryId : [],
    })
  }
}
