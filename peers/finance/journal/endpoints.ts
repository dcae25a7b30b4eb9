import { auditStates } from '../../../facts/money'
import type { JournalFlow } from '../../../src/finance/journal/journal.api'
import { journalPages, overviewPage } from '../../common/callers'
import { keepSheet } from '../../common/sheets'
import { today } from '../../kernel/days'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { pageOf } from '../../kernel/lists'
import { sortRows } from '../../kernel/sorting'
import { shownColumns } from '../../lists/columnSettings'
import { auditEndpoints } from './audits'
import { auditPage } from './menu'
import { findMoney, isStatement, type JournalQuery } from './query'
import { journalRow } from './rows'
import { exportStatement, statementRows } from './statement'
import { journalTotals, methodTotals } from './totals'

const auditTexts: Record<number, string> = {
  [auditStates.open]: '未审核',
  [auditStates.passed]: '审核通过',
  [auditStates.rejected]: '审核拒绝',
}

const auditColumnType = 26
/** The columns of the report, which are fixed. */
const reportColumns = [
  { field: 'storeName', label: '所属门店' },
  { field: 'clerkName', label: '接单人' },
  { field: 'customerName', label: '客户姓名' },
  { field: 'amountCollected', label: '金额(元)' },
  { field: 'seryName', label: '套系名称' },
  { field: 'categoryName', label: '一级类别' },
  { field: 'categoryName2', label: '二级类别' },
  { field: 'categoryName3', label: '三级类别' },
  { field: 'typeAmount', label: '收支类型' },
  { field: 'collectedTime', label: '日期' },
  { field: 'payMethod', label: '付款方式' },
  { field: 'payee', label: '收款人' },
  { field: 'auditStatus', label: '状态' },
  { field: 'remark', label: '备注' },
]

function columnsFor(call: Call<JournalQuery>) {
  if (Number(call.body.columnType) !== auditColumnType) return reportColumns
  return shownColumns(call, 'order', auditColumnType)
}

/** Only a sorted list needs all rows before its page is known. */
function journalPage(call: Call<JournalQuery>, lines: ReturnType<typeof findMoney>) {
  const { sort } = call.body
  if (sort?.length) {
    const rows = lines.map((line) => journalRow(call, line))
    return pageOf(sortRows(rows, sort), call.body)
  }
  const page = pageOf(lines, call.body)
  return { ...page, content: page.content.map((line) => journalRow(call, line)) satisfies JournalFlow[] }
}

const path = 'sorvane/flowReport'

export const journalEndpoints = [
  route<JournalQuery>('post', `${path}/list`, journalPages, (call) => {
    const lines = findMoney(call)
    const totals = journalTotals(call, lines)
    if (isStatement(call.body)) return ok({ page: pageOf(statementRows(call, lines), call.body), list: totals })
    return ok({ list: journalPage(call, lines), title: totals })
  }),
  route<JournalQuery>('post', `${path}/getReportTitle`, [auditPage, overviewPage], (call) =>
    ok({ title: journalTotals(call, findMoney(call)) }),
  ),
  route<JournalQuery>('post', `${path}/getReportMethod`, auditPage, (call) =>
    ok({ payMethods: methodTotals(findMoney(call)) }),
  ),
  // a statement is fetched from the export page, the others at once
  route<JournalQuery>('post', `${path}/exportCapital`, journalPages, async (call) => {
    const lines = findMoney(call)
    if (!lines.length) return refuse('没有可导出的数据')
    if (isStatement(call.body)) return exportStatement(call, lines)
    const rows = sortRows(
      lines.map((line) => journalRow(call, line)),
      call.body.sort,
    )
    const named = rows.map((row) => ({ ...row, auditStatus: auditTexts[row.auditStatus] }))
    return ok(await keepSheet(call, `资金流水_${today()}`, columnsFor(call), named))
  }),
  ...auditEndpoints,
]
