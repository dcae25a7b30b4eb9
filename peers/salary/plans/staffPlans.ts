import type { StaffPlan as Row } from '../../../src/salary/plans/staff-plans/staffPlans.api'
import { outOfReach, own, reach } from '../../common/organisation/access'
import type { Clerk } from '../../common/organisation/records'
import { rolesOf } from '../../common/organisation/rights'
import { ok, refuse, route, type Answer, type Call } from '../../kernel/endpoint'
import { filterRows, pageOf } from '../../kernel/lists'
import type { Studio } from '../../kernel/records'
import { commissionRow } from './commissionPlans'
import { plansPage } from './menu'
import { isStillPaid } from './salaries'

function rowOf(studio: Studio, clerk: Readonly<Clerk>): Row {
  const { collection } = studio
  const plans = collection('staffPlans').where({ clerkId: clerk.id })[0]
  const commission = collection('commissionPlans').find(plans?.commissionId)
  const [role] = rolesOf(studio, clerk)
  return {
    storeId: clerk.storeId,
    clerkId: clerk.id,
    clerkName: clerk.name,
    roleId: role?.id ?? 0,
    roleName: role?.name ?? '',
    id: plans?.id ?? '',
    baseSalaryId: plans?.baseSalaryId || '',
    commissionId: commission?.id ?? '',
    commissionSalaryPlan: commission ? commissionRow(studio, commission) : null,
  }
}

function link(call: Call): Answer {
  const { body, collection } = call
  const clerk = own(call, 'clerks', body.clerkId)
  if (!clerk || !isStillPaid(clerk)) return refuse('该员工不存在或已删除')
  const base = own(call, 'baseSalaries', body.baseSalaryId)
  const commission = own(call, 'commissionPlans', body.commissionId)
  if ((body.baseSalaryId && !base) || (body.commissionId && !commission)) return refuse('所选方案不存在或已删除')
  if ([base, commission].some((plan) => plan && !clerk.roleIds.includes(plan.roleId)))
    return refuse('所选方案不属于该员工的角色')
  collection('staffPlans').upsert(
    { clerkId: clerk.id },
    { storeId: clerk.storeId, baseSalaryId: base?.id ?? 0, commissionId: commission?.id ?? 0 },
  )
  return ok(null, '关联成功')
}

export const staffPlanEndpoints = [
  route('post', 'salary/getClerkSalaryPlans', plansPage, (call) => {
    const store = reach(call, call.body.storeId)
    if (!store) return outOfReach()
    const staff = call.collection('clerks').where({ storeId: store.id }).filter(isStillPaid)
    const rows = staff.map((clerk) => rowOf(call, clerk))
    const isLinked = ({ baseSalaryId, commissionId }: Row) => Number(Boolean(baseSalaryId || commissionId))
    return ok(
      pageOf(
        filterRows(rows, call.body, {
          clerkIds: 'clerkId',
          isRelation: (row, wanted: unknown) => isLinked(row) === Number(wanted),
        }),
        call.body,
      ),
    )
  }),
  route('post', 'salary/saveClerkSalaryPlan', plansPage, link),
]
