import { soldAmounts } from '@facts/columns/cashReports'

/** By the names of the service. */
const incomes = {
  saleAmount: '销售收款',
  drainageAmount: '引流套系',
  memberAmount: '会员充值',
  depositInFinance: '预约押金',
  otherPaymentInFinance: '其他收入',
}
const sales = { ...soldAmounts, memberKakouAmount: '会员卡扣' }
const deposits = { depositAmount: '收取押金', depositBackAmount: '退回押金' }
const others = { otherPaymentAmountIn: '其他收入', otherPaymentAmountOut: '其他支出' }
const paidOut = {
  saleBackAmount: '销售退款',
  drainageBackAmount: '引流退款',
  memberBackAmount: '会员退款',
  depositBackAmount: '退回押金',
  otherPaymentAmountOut: '其他支出',
}

type Sums<Names> = { [Name in keyof Names]?: number | string | null }

/** What was paid out stands beside the `title` with all the other sums. */
export type MoneySums = Sums<typeof paidOut> & {
  title?: Sums<typeof incomes & typeof sales & typeof deposits & typeof others> | null
}

const group = <Names extends object>(name: string, labels: Names, sums: Sums<Names> | null | undefined) => ({
  name,
  sums: Object.entries(labels).map(([field, label]) => ({ label: String(label), value: sums?.[field as keyof Names] })),
})

export const groupsOf = (sums: MoneySums | null | undefined) => [
  group('现金收入', incomes, sums?.title),
  group('销售业绩', sales, sums?.title),
  group('预约押金', deposits, sums?.title),
  group('其他收支', others, sums?.title),
  group('现金支出', paidOut, sums),
]
