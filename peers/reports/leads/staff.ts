import { customerStages } from '../../../facts/customers'
import type { DepartmentRow } from '../../../src/reports/lead-analysis/departments/departments.api'
import { staffIdsOf } from '../../customers/customerRow'
import { stageFields } from '../../customers/statuses'
import { leadSums, type LeadLine } from '../../figures/leads'
import { isIn, periodOf, type Period } from '../../figures/query'
import { ok, route, type Call } from '../../kernel/endpoint'
import { groupBy, isAmong } from '../../kernel/lists'
import { askedLeads, shareOf, sheetOf } from './query'

const page = '/departAnalysis'
const columnType = 55

/** A customer, and somebody who has brought the customer in or looked after them at some stage. */
interface Care {
  clerkId: number
  lead: LeadLine
}

function rowOf(names: Pick<DepartmentRow, 'clerkName' | 'departmentName'>, cares: readonly Care[], period: Period) {
  const leads = [...new Set(cares.map(({ lead }) => lead))]
  const sums = leadSums(leads, period)
  const staff = new Set(cares.map(({ clerkId }) => clerkId))
  function tookOver(stage: number) {
    const { clerk, since } = stageFields[stage]!
    return leads.filter(({ customer }) => staff.has(customer[clerk]) && isIn(period, customer[since])).length
  }
  return {
    ...names,
    ...sums,
    validRate: shareOf(sums.validCustomerNum, sums.customerNum),
    exploitCustomerNum: leads.filter(
      ({ customer }) => staff.has(customer.exploiterId) && isIn(period, customer.createTime),
    ).length,
    purifyCustomerNum: tookOver(customerStages.purify),
    inviteCustomerNum: tookOver(customerStages.invite),
    storeCustomerNum: tookOver(customerStages.store),
  }
}

/** Department by department: its people, and before them all together, who may have had the same customers. */
function departmentRows(call: Call): DepartmentRow[] {
  const { collection, body } = call
  const { clerkIdList } = body as { clerkIdList?: number[] }
  const period = periodOf(body)
  const cares = askedLeads(call)
    .filter(({ isGuest }) => !isGuest)
    .flatMap((lead) => [...new Set(staffIdsOf(lead.customer))].map((clerkId) => ({ clerkId, lead })))
    .filter(({ clerkId }) => !clerkIdList?.length || isAmong(clerkIdList, clerkId))
  const departments = groupBy(cares, ({ clerkId }) => collection('clerks').find(clerkId)?.departmentId ?? 0)
  return [...departments]
    .toSorted(([one], [other]) => one - other)
    .flatMap(([departmentId, own]) => {
      const departmentName = collection('departments').find(departmentId)?.departmentName ?? '未分部门'
      const people = [...groupBy(own, ({ clerkId }) => clerkId)].toSorted(([one], [other]) => one - other)
      const rows = people.map(([clerkId, theirs]) =>
        rowOf({ clerkName: collection('clerks').find(clerkId)?.name ?? '', departmentName }, theirs, period),
      )
      return rows.length > 1 ? [rowOf({ clerkName: '全部门', departmentName }, own, period), ...rows] : rows
    })
}

export const staffEndpoints = [
  route('post', 'analyse/clerk/list/total', page, (call) => ok(departmentRows(call))),
  route('post', 'analyse/clerk/list/total/export', page, (call) => sheetOf(call, columnType, departmentRows(call))),
]
