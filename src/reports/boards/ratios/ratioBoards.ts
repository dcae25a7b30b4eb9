import type { RatioPath } from './ratios.api'

/** A board that shows how a sum divides. */
export interface RatioBoardKind {
  path: RatioPath
  sum: string
  isOfMoney?: true
  /** By what it can divide. */
  kinds: { value: string; label: string }[]
}

const shared = [
  { value: '2', label: '渠道' },
  { value: '3', label: '业务' },
]

export const incomeRatios: RatioBoardKind = {
  path: 'getIncomeRatio',
  sum: '业绩合计',
  isOfMoney: true,
  kinds: [{ value: '1', label: '前中后' }, ...shared, { value: '4', label: '支付方式' }],
}

export const customerRatios: RatioBoardKind = {
  path: 'getCustomerRatio',
  sum: '客资合计',
  kinds: [{ value: '1', label: '部门' }, ...shared],
}

export const usualLook = () => ({
  chart: 'bars' as 'bars' | 'pie',
  /** Bars stand above their names, in place of lying beside them. */
  standing: false,
  /** The two charts stand side by side. */
  beside: false,
})
export type Look = ReturnType<typeof usualLook>
