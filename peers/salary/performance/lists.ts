import { performancePage } from '../../common/callers'
import { keepSheet } from '../../common/sheets'
import { today } from '../../kernel/days'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { pageOf } from '../../kernel/lists'
import { sortRows } from '../../kernel/sorting'
import { shownColumns } from '../../lists/columnSettings'
import { findShared, type SharedQuery } from './findShared'
import { sharedRow } from './rows'
import { clerkTotals, moneyTotals } from './totals'

/** Only a sorted list needs all rows before its page is known. */
function pageOfRows(call: Call<SharedQuery>) {
  const { sortData } = call.body
  const found = findShared(call)
  if (sortData?.length) return pageOf(sortRows(allRows(call, found), sortData), call.body)
  const page = pageOf(found, call.body)
  return { ...page, content: allRows(call, page.content) }
}
const allRows = (call: Call<SharedQuery>, found: ReturnType<typeof findShared>) =>
  found.map((one) => sharedRow(call, one))

const texts = {
  auditStatus: ['未审核', '审核通过', '审核拒绝'],
  achievementType: ['自动分配', '自动分配', '手动分配'],
}

export const performanceListEndpoints = [
  route<SharedQuery>('post', 'achievement/getAchievements', performancePage, (call) => ok({ page: pageOfRows(call) })),
  route<SharedQuery>('post', 'achievement/getAchievementTotal', performancePage, (call) =>
    ok(moneyTotals(call, findShared(call))),
  ),
  route<SharedQuery>('post', 'achievement/getClerkAchievementTotal', performancePage, (call) =>
    ok(clerkTotals(call, findShared(call))),
  ),
  route<SharedQuery>('post', 'achievement/exportAchievements', performancePage, async (call) => {
    const rows = sortRows(allRows(call, findShared(call)), call.body.sortData)
    if (!rows.length) return refuse('没有可导出的数据')
    const columns = shownColumns(call, 'order', 42)
    const named = rows.map((row) => ({
      ...row,
      auditStatus: texts.auditStatus[row.auditStatus],
      achievementType: texts.achievementType[row.achievementType],
    }))
    return ok(await keepSheet(call, `员工业绩_${today()}`, columns, named))
  }),
]
