import type { CashRow } from '../../../src/finance/cash-report/cashReport.api'
import { allSharesReaders } from '../../common/callers'
import type { Page } from '../../common/page'
import { keepSheet } from '../../common/sheets'
import { moneyLines, type MoneyLine } from '../../figures/money'
import { askedStores, monthOf, periodOf, type Period } from '../../figures/query'
import { dayOf, daysBetween } from '../../kernel/days'
import { ok, route, type Call } from '../../kernel/endpoint'
import { filterRows, groupBy, isAmong } from '../../kernel/lists'
import { columnsOf } from '../../lists/columnSettings'
import { clerksOf } from '../journal/rows'
import { cashSums } from './sums'

interface ReportKind {
  name: string
  page: string
  /** Others who read its sums. */
  readers?: string[]
  columnType: number
  /** What a row is about. */
  dateOf: (moment: string) => string
  /** Every store has its own rows. */
  isByStore: boolean
}
/** By the word that the service has for them in its paths. */
const kinds: Record<string, ReportKind> = {
  Month: {
    name: '月度流水报表',
    page: '/monthReport',
    readers: [allSharesReaders],
    columnType: 43,
    dateOf: dayOf,
    isByStore: false,
  },
  Year: { name: '年度流水报表', page: '/yearReport', columnType: 45, dateOf: monthOf, isByStore: true },
}

export const cashReportMenu: Page[] = Object.values(kinds).map(({ name, page: url }) => ({
  directory: '财务',
  name,
  url,
  roles: ['财务'],
}))

/** The days or months of a period, also those in which nothing was paid. */
function datesOf({ from, until }: Period, lines: readonly MoneyLine[], dateOf: ReportKind['dateOf']) {
  const first = from || lines[0]?.time
  const last = until || lines.at(-1)?.time
  return first && last ? [...new Set(daysBetween(first, last).map(dateOf))] : []
}

/** What came in and went out on each day or in each month, and in all. */
function cashReport(call: Call, { dateOf, isByStore }: ReportKind) {
  const period = periodOf(call.body)
  const stores = askedStores(call)
  const lines = filterRows(moneyLines(call, stores, period), call.body, {
    auditStatuss: ({ flow }, states) => isAmong(states, flow.auditStatus),
    clerkIds: (line, ids) => isAmong(ids, ...clerksOf(call, line).map(({ clerkId }) => clerkId)),
  })
  const idOf = (date: string, storeId: number) => (isByStore ? `${date} ${storeId}` : date)
  const groups = groupBy(lines, ({ time, flow }) => idOf(dateOf(time), flow.storeId))
  const rowOf = (date: string, storeId: number) => {
    const id = idOf(date, storeId)
    const sums = cashSums(call, groups.get(id) ?? [])
    const storeName = call.collection('stores').find(storeId)?.name ?? ''
    return { id, date, storeName, ...sums, remark: sums.memberAmount }
  }
  const owners = isByStore ? [...stores] : [0]
  const list = datesOf(period, lines, dateOf).flatMap((date) => owners.map((storeId) => rowOf(date, storeId)))
  return { title: cashSums(call, lines), list }
}

const path = 'sorvane/flowReport'

export const cashReportEndpoints = Object.entries(kinds).flatMap(([word, kind]) => [
  route('post', `${path}/get${word}List`, [kind.page, ...(kind.readers ?? [])], (call) => {
    const { title, list } = cashReport(call, kind)
    const { saleBackAmount, drainageBackAmount, memberBackAmount, depositBackAmount, otherPaymentAmountOut } = title
    const paidOut = { saleBackAmount, drainageBackAmount, memberBackAmount, depositBackAmount, otherPaymentAmountOut }
    return ok({ title, list: list satisfies CashRow[], ...paidOut })
  }),
  route('post', `${path}/export${word}Report`, kind.page, async (call) => {
    const columns = columnsOf(call, call.clerk.id, 'order', kind.columnType)
    const named = columns.map(({ columnCode, columnName }) => ({ field: columnCode, label: columnName }))
    return ok(await keepSheet(call, kind.name, named, cashReport(call, kind).list))
  }),
])
