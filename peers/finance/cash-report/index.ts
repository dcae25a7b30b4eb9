import type { CashRow } from '../../../src/finance/cash-report/cashReport.api'
import { moneyLines, type MoneyLine } from '../../figures/money'
import { askedStores, monthOf, periodOf, type Period } from '../../figures/query'
import type { ColumnSet } from '../../common/area'
import { daysBetween } from '../../kernel/days'
import { ok, route, type Call } from '../../kernel/endpoint'
import { filterRows, isAmong } from '../../kernel/lists'
import type { Page } from '../../common/page'
import { columnsOf } from '../../lists/columnSettings'
import { clerksOf } from '../journal/rows'
import { cashSums } from './sums'
import { keepSheet } from '../../common/sheets'

const yearPage = '/yearReport'
export const cashReportMenu: Page[] = [{ directory: '财务', name: '年度流水报表', url: yearPage, roles: ['财务'] }]

const yearColumnType = 45
const amounts: ColumnSet = {
  quanKuanAmount: '订单全款',
  dingJinAmount: '订单定金',
  weiKuanAmount: '订单尾款',
  serviceAmount: '服务收款',
  addPickAmount: '加挑收款',
  beforeMemberAmount: '前期充值',
  addPickMemberAmount: '加挑充值',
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
}
export const cashReportColumns = {
  [yearColumnType]: { date: '月份', storeName: '门店', ...amounts },
}

/** The months of a period, also those in which nothing was paid. */
function monthsOf({ from, until }: Period, lines: readonly MoneyLine[]) {
  const first = from || lines[0]?.time
  const last = until || lines.at(-1)?.time
  return first && last ? [...new Set(daysBetween(first, last).map(monthOf))] : []
}

/** A row is what a store took in and paid out in a month. */
function yearReport(call: Call) {
  const period = periodOf(call.body)
  const stores = askedStores(call)
  const lines = filterRows(moneyLines(call, stores, period), call.body, {
    auditStatuss: ({ flow }, states) => isAmong(states, flow.auditStatus),
    clerkIds: (line, ids) => isAmong(ids, ...clerksOf(call, line).map(({ clerkId }) => clerkId)),
  })
  const groups = new Map<string, MoneyLine[]>()
  for (const line of lines) {
    const id = `${monthOf(line.time)} ${line.flow.storeId}`
    const group = groups.get(id)
    if (group) group.push(line)
    else groups.set(id, [line])
  }
  const rowOf = (date: string, storeId: number) => {
    const id = `${date} ${storeId}`
    const storeName = call.collection('stores').find(storeId)?.name ?? ''
    return { id, date, storeName, ...cashSums(call, groups.get(id) ?? []) }
  }
  const list = monthsOf(period, lines).flatMap((date) => [...stores].map((storeId) => rowOf(date, storeId)))
  return { title: cashSums(call, lines), list }
}

const path = 'sorvane/flowReport'

export const cashReportEndpoints = [
  route('post', `${path}/getYearList`, yearPage, (call) => {
    const { title, list } = yearReport(call)
    const { saleBackAmount, drainageBackAmount, memberBackAmount, depositBackAmount, otherPaymentAmountOut } = title
    const paidOut = { saleBackAmount, drainageBackAmount, memberBackAmount, depositBackAmount, otherPaymentAmountOut }
    return ok({ title, list: list satisfies CashRow[], ...paidOut })
  }),
  route('post', `${path}/exportYearReport`, yearPage, async (call) => {
    const columns = columnsOf(call, call.clerk.id, `order-${yearColumnType}`)
    const named = columns.map(({ columnCode, columnName }) => ({ field: columnCode, label: columnName }))
    return ok(await keepSheet(call, '年度流水报表', named, yearReport(call).list))
  }),
]
