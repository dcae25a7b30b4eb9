import type { ColumnSet } from './columnSet'

/** What was sold, which the sums above the reports name too. */
export const soldAmounts = {
  quanKuanAmount: '订单全款',
  dingJinAmount: '订单定金',
  weiKuanAmount: '订单尾款',
  serviceAmount: '服务收款',
  addPickAmount: '加挑收款',
  beforeMemberAmount: '前期充值',
  addPickMemberAmount: '加挑充值',
} satisfies ColumnSet
const otherAmounts = {
  depositAmount: '预约押金',
  otherPaymentAmountIn: '其他收入',
  beforeRefund: '前期退款',
  serviceRefund: '服务退款',
  addPickRefund: '加挑退款',
  memberBackAmount: '会员退款',
  depositBackAmount: '退回押金',
  otherPaymentAmountOut: '其他支出',
  otherRefund: { columnName: '其中退款', desc: '其他收入的退款，已计入其他支出' },
  memberKakouAmount: '会员卡扣',
} satisfies ColumnSet
export type ReportedAmount = keyof typeof soldAmounts | keyof typeof otherAmounts

export const cashReportColumns = {
  43: { date: '日期', ...soldAmounts, remark: '会员充值合计', ...otherAmounts },
  45: { date: '月份', storeName: '门店', ...soldAmounts, ...otherAmounts },
}
