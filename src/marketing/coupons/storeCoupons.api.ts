import { erpApi, openPlatform } from '@/common/apis'
import { codeTable, type CodeOf, type Page, type PageRequest } from '@/core/blocks'
import { mapData } from '@/core/request'

export const couponWays = codeTable({
  amountOff: { code: 1, text: '满减' },
  discount: { code: 2, text: '折扣' },
})
type CouponWay = CodeOf<typeof couponWays>
export const claimStates = codeTable([
  { code: 1, text: '可领取', color: 'success' },
  { code: 0, text: '不可领取', color: 'info' },
])

export interface CouponForm {
  couponName: string
  couponWay: CouponWay
  /** The least that has to be spent; 0 for any amount. */
  couponThreshold: number | string
  /** The amount off, or the rate: 7 stands for 70 %. */
  couponMoney: number | string
  useStartTime: string
  useEndTime: string
  isGet: 0 | 1
  seryId: number[]
}

/** Lists name the fields differently. */
export interface Coupon {
  id: number
  coupon_name: string
  coupon_way: CouponWay
  coupon_threshold: number
  coupon_money: number
  use_start_time: string
  use_end_time: string
  create_time: string
  is_get: 0 | 1
  seryId: string | null
  seryName: string | null
}

export interface CouponQuery {
  couponName: string
  isGet: '' | '0' | '1'
}

const path = 'sorvaneStore/coupon/'
export const loadCoupons = (query: CouponQuery & PageRequest) =>
  openPlatform.anyCode.post<Page<Coupon>>(`/${path}list`, query, { fields: { seryId: 'text' } })
const formOf = (row: Coupon): CouponForm => ({
  couponName: row.coupon_name,
  couponWay: row.coupon_way,
  couponThreshold: row.coupon_threshold,
  couponMoney: row.coupon_money,
  useStartTime: row.use_start_time,
  useEndTime: row.use_end_time,
  isGet: row.is_get,
  seryId: (row.seryId ?? '').split(',').filter(Boolean).map(Number),
})
/** Without data when a colleague has deleted it. */
export const loadCoupon = async (couponId: number) =>
  mapData(
    await openPlatform.anyCode.post<Page<Coupon>>(`/${path}list`, { couponId }, { fields: { seryId: 'text' } }),
    ({ content }) => content.map(formOf)[0]!,
  )
export const saveCoupon = (form: CouponForm, couponId?: number) =>
  openPlatform.post(`/${path}create`, {
    ...form,
    couponThreshold: Number(form.couponThreshold),
    couponMoney: Number(form.couponMoney),
    couponId,
  })
export const turnCoupon = (id: number, isGet: 0 | 1) =>
  openPlatform.put(`/${path}update/${id}/${isGet}`, undefined, { okText: '操作成功' })
export const deleteCoupon = (id: number) => openPlatform.del(`${path}del/${id}`, undefined, { okText: '删除成功' })

export const loadPackages = () => erpApi.anyCode.get<{ id: number; seryName: string }[]>('/product/sery/findByStoreId')
