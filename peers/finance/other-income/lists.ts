import { flowStatus } from '../../../facts/money'
import type { Entry } from '../../../src/finance/other-income/otherIncome.api'
import { incomePage } from '../../common/callers'
import { reach, storesOf } from '../../common/organisation/access'
import { maskPhones } from '../../common/organisation/phones'
import { keepSheet } from '../../common/sheets'
import { isIn, periodOf } from '../../figures/query'
import { ok, refuse, route, type Call, type Fields } from '../../kernel/endpoint'
import { filterRows, mentions, pageOf, isAmong, idsOf } from '../../kernel/lists'
import { sortRows, type SortOrder } from '../../kernel/sorting'
import { shownColumns } from '../../lists/columnSettings'
import { incomeRights } from './menu'
import { expenseRow, incomeRow, netIncome, type ExpenseRow, type IncomeRow } from './rows'

interface Query {
  storeId?: unknown
  sort?: SortOrder[]
}

/** A query that names no store means all that its user may enter. */
function storesMeant(call: Call<Query>) {
  const { storeId } = call.body
  if (!storeId) return storesOf(call, call.clerk)
  return reach(call, storeId) ?? []
}

function found<Row extends IncomeRow | ExpenseRow>(call: Call<Query>, rows: Row[]) {
  const period = periodOf(call.body)
  const fitting = filterRows(
    rows.filter(({ paymentTime }) => isIn(period, paymentTime)),
    call.body,
    {
      subStoreId: true,
      auditStatus: true,
      queryText: (row, text: string) =>
        mentions(text, row.serialNumber, row.customerName, 'mobile' in row ? row.mobile : '', row.remark),
      payeeIds: (row, ids: unknown) => isAmong(ids, row.payeeId, 'clerkId' in row ? row.clerkId : undefined),
      payMethodIds: 'payMethodId',
      arrearsStatus: (row, wanted: unknown) => Number('arrears' in row && row.arrears > 0) === Number(wanted),
      refundStatus: (row, wanted: unknown) => Number(row.refundAmount > 0) === Number(wanted),
    },
  )
  const { categoryIds2, categoryIds3 } = call.body as Fields
  // a subject without any below it is a path of its own
  const second = idsOf(categoryIds2)
  const third = idsOf(categoryIds3)
  const isFiled = (row: Row) =>
    !second.length ||
    third.includes(String(row.categoryId3)) ||
    (second.includes(String(row.categoryId2)) && !row.categoryId3)
  return sortRows(fitting.filter(isFiled).toReversed(), call.body.sort)
}

function incomes(call: Call<Query>) {
  const orders = [storesMeant(call)].flat().flatMap(({ id }) => call.collection('otherOrders').where({ storeId: id }))
  const rows = found(
    call,
    orders.map((order) => incomeRow(call, order)),
  )
  return maskPhones(call, rows, 'mobile')
}

function expenses(call: Call<Query>) {
  const status = flowStatus.otherExpense
  const flows = [storesMeant(call)].flat().flatMap(({ id }) => call.collection('flows').where({ storeId: id, status }))
  return found(
    call,
    flows.map((flow) => expenseRow(call, flow)),
  )
}

const auditTexts = ['未审核', '审核通过', '审核拒绝']

/** As a spreadsheet, under the columns that the user has chosen. */
async function download(call: Call<Query>, name: string, columnType: number, rows: (IncomeRow | ExpenseRow)[]) {
  if (!rows.length) return refuse('没有可导出的数据')
  const columns = shownColumns(call, 'order', columnType)
  const lines = rows.map((row) => ({ ...row, auditStatus: auditTexts[row.auditStatus] }))
  return ok(await keepSheet(call, name, columns, lines), '导出成功')
}

const path = 'sorvane/guest/payment'

export const listEndpoints = [
  route<Query>('post', `${path}/otherOrderList`, incomePage, (call) => {
    const rows = incomes(call)
    return ok({ pages: pageOf(rows satisfies Entry[], call.body), allMoney: netIncome(rows) })
  }),
  route<Query>('post', `${path}/getOtherPaymentList`, incomeRights.expenses, (call) =>
    ok({ page: pageOf(expenses(call) satisfies Entry[], call.body) }),
  ),
  route<Query>('post', `${path}/exportOtherOrders`, incomePage, (call) =>
    download(call, '其他收入', 49, incomes(call)),
  ),
  route<Query>('post', `${path}/exportOtherPayment`, incomeRights.expenses, (call) =>
    download(call, '其他支出', 50, expenses(call)),
  ),
]
