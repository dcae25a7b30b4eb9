import type { Salary as Row } from '../../../src/salary/salaries/salaries.api'
import { outOfReach, reach } from '../../common/organisation/access'
import type { Clerk } from '../../common/organisation/records'
import { rolesOf } from '../../common/organisation/rights'
import type { Salary } from '../../common/salary/salaries'
import { keepSheet } from '../../common/sheets'
import { payOf } from '../../figures/pay'
import { workPaidIn } from '../../figures/pieces'
import { keepPaidUp } from '../../figures/whenCounted'
import { monthBefore, today } from '../../kernel/days'
import { ok, refuse, route, type Answer, type Call } from '../../kernel/endpoint'
import { filterRows, pageOf } from '../../kernel/lists'
import type { Studio } from '../../kernel/records'
import { salariesPage } from './menu'

const thisMonth = () => today().slice(0, 7)

function salaryOf(studio: Studio, clerk: Readonly<Clerk>, calculateDate: string): Omit<Salary, 'id'> {
  const { collection } = studio
  // whoever has no plan yet gets the month's pay once there is one
  const isPaid = collection('staffPlans').where({ clerkId: clerk.id }).length > 0
  return {
    storeId: clerk.storeId,
    clerkId: clerk.id,
    calculateDate,
    clerkName: clerk.name,
    storeName: collection('stores').find(clerk.storeId)?.name ?? '',
    departmentName: collection('departments').find(clerk.departmentId)?.departmentName ?? '',
    roleName: rolesOf(studio, clerk)[0]?.name ?? '',
    closedOn: isPaid && calculateDate < thisMonth() ? today() : '',
    work: workPaidIn(studio, clerk.id, calculateDate),
    ...payOf(studio, clerk, calculateDate),
  }
}

/** Also whoever has left since. */
const wasThere = ({ status, createTime, leftTime = '' }: Readonly<Clerk>, month: string) =>
  createTime.slice(0, 7) <= month && (status === 1 || leftTime.slice(0, 7) >= month)

/** Of all who worked in the store in the month, and of those who were told another pay before. Tells whose have changed. */
export function computeMonth(studio: Studio, storeId: number, calculateDate: string) {
  const { collection } = studio
  const salaries = collection('salaries')
  const told = new Map(salaries.where({ storeId, calculateDate }).map((salary) => [salary.clerkId, salary]))
  const staff = collection('clerks')
    .where({ storeId })
    .filter((clerk) => {
      const salary = told.get(clerk.id)
      return salary ? !salary.closedOn || salary.closedOn === today() : wasThere(clerk, calculateDate)
    })
  if (calculateDate < thisMonth()) keepPaidUp(studio, storeId, calculateDate)
  // all are computed before the first is written: the figures behind them are made anew after each write
  const computed = staff.map((clerk) => salaryOf(studio, clerk, calculateDate))
  for (const { clerkId, ...salary } of computed) salaries.upsert({ clerkId, calculateDate }, salary)
  return staff
}

const lastMonth = () => monthBefore(thisMonth())

/** The first store tells its staff at the end of each month. */
export function computeLastMonth(studio: Studio) {
  const month = { storeId: 1, calculateDate: lastMonth() }
  const salaries = studio.collection('salaries')
  salaries.removeWhere(month)
  computeMonth(studio, month.storeId, month.calculateDate)
  for (const { id, closedOn } of salaries.where(month)) {
    if (closedOn) salaries.patch(id, { closedOn: `${thisMonth()}-01` })
  }
}

/** Whether somebody's plans are still needed: last month may not have been computed yet. */
export const isStillPaid = (clerk: Readonly<Clerk>) =>
  [lastMonth(), thisMonth()].some((month) => wasThere(clerk, month))

function compute(call: Call): Answer {
  const month = String(call.body.calculateDate ?? '')
  if (!/^\d{4}-\d\d$/.test(month)) return refuse('请选择要计算的月份')
  if (month > today()) return refuse('该月份还没有开始，不能计算')
  const staff = computeMonth(call, call.store.id, month)
  const all = call.collection('salaries').where({ storeId: call.store.id, calculateDate: month })
  if (!all.length) return refuse(`${month} 门店还没有员工`)
  if (!staff.length) return refuse(`${month} 的薪资已结算，之后的变动计入当月薪资`)
  return ok(null, all.length > staff.length ? '计算完成，已结算的薪资保持不变' : '计算完成')
}

const amounts = {
  baseSalary: '基本薪资',
  welfareSalary: '福利薪资',
  bonusSalary: '奖金',
  fineSalary: '罚款',
  achievementSalary: '业绩提成（元）',
  pieceSalary: '计件提成（元）',
  fullAmountSalary: '满额奖励（元）',
  totalSalary: '合计总薪资',
}
const columns = {
  calculateDate: '月份',
  storeName: '所属门店',
  departmentName: '所属部门',
  clerkName: '员工姓名',
  roleName: '角色',
  ...amounts,
}

/** Without a month, those of the one that was computed last. */
function found(call: Call, storeId: number) {
  const all = call.collection('salaries').where({ storeId })
  const months = all.map(({ calculateDate }) => calculateDate).toSorted()
  const month = String(call.body.calculateDate || months.at(-1))
  return filterRows(
    all.filter(({ calculateDate }) => calculateDate === month),
    call.body,
    { clerkIds: 'clerkId' },
  )
}
const rowOf = ({ basis: _basis, work: _work, ...salary }: Readonly<Salary>) => ({
  ...salary,
  ...(Object.fromEntries(
    Object.keys(amounts).map((field) => [field, salary[field as keyof typeof amounts].toFixed(2)]),
  ) as Record<keyof typeof amounts, string>),
})

export const salaryEndpoints = [
  route('post', 'salary/startCalculateSalary', salariesPage, compute),
  route('post', 'salary/getClerkSalarys', salariesPage, (call) =>
    ok(pageOf(found(call, call.store.id).map(rowOf) satisfies Row[], call.body)),
  ),
  route('post', 'salary/exportClerkSalary', salariesPage, async (call) => {
    const store = reach(call, call.body.storeId)
    if (!store) return outOfReach()
    const rows = found(call, store.id)
    if (!rows.length) return refuse('没有可导出的数据')
    const sheetColumns = Object.entries(columns).map(([field, label]) => ({ field, label }))
    return ok(await keepSheet(call, `薪资${rows[0]!.calculateDate}`, sheetColumns, rows), '导出成功')
  }),
]
