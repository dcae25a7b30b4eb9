import { openPlatform, storeApi } from '@/common/apis'
import { codeTable } from '@/core/blocks'

export const measures = codeTable({
  shares: { code: 1, text: '转发量' },
  visits: { code: 2, text: '浏览量' },
  signUps: { code: 3, text: '线索量' },
  customers: { code: 4, text: '客户量' },
  interested: { code: 5, text: '意向客户量' },
  followUps: { code: 6, text: '跟进数' },
  orders: { code: 7, text: '签单数' },
  orderMoney: { code: 8, text: '签单金额' },
})

export interface PromotionQuery {
  dateType: '7' | '30'
  startDate: string
  endDate: string
  /** Null for all of them. */
  departmentId: number | null
  /** A measure; empty for all of them together. */
  reportType: number | ''
}
export const loadPromotion = (query: PromotionQuery) =>
  openPlatform.anyCode.post<{ userName: string; totalNum: number }[]>('studio/report/emp/info', query)

export const loadDepartments = () =>
  storeApi.anyCode.get<{ id: number; departmentName: string }[]>('sorvane/store/getDepartmentList')

type Change<Name extends string> = Record<`${Name}GrowthRate`, string> & Record<`${Name}GrowthType`, number>
type Today = Record<'todayShareNum' | 'todayBrowsNum' | 'todayCustomerNum' | 'todayReturnNum', number>
type TodayFigures = Today & Change<'share'> & Change<'brows'> & Change<'customer'> & Change<'return'>
export const loadToday = () =>
  openPlatform.anyCode.post<TodayFigures | null>('studio/report/link', { departmentId: '' })
