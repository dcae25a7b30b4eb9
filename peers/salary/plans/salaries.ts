import type { Salary as Row } from '../../../src/salary/salaries/salaries.api'
import { payOf, type Pay } from '../../figures/pay'
import { ok, refuse, route, type Answer, type Call } from '../../kernel/endpoint'
import { filterRows, pageOf } from '../../kernel/lists'
import { dayAfter, today } from '../../kernel/days'
import type { Studio } from '../../kernel/records'
import { outOfReach, reach } from '../../common/organisation/access'
import type { Clerk } from '../../common/organisation/records'
import { rolesOf } from '../../common/organisation/rights'
import { keepSheet } from '../../common/sheets'
import { salariesPage } from './menu'

/** A month's salary as it was told: it changes only when the month is computed again. */
interface Salary extends Pay {
  id: number
  storeId: number
  clerkId: number
  /** "2026-03" */
  calculateDate: string
  storeName: string
  departmentName: string
  clerkName: string
  roleName: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    salaries: Salary
  }
}

function salaryOf(studio: Studio, clerk: Readonly<Clerk>, calculateDate: string): Omit<Salary, 'id'> {
  const { collection } = studio
  return {
    ...{ storeId: clerk.storeId, clerkId: clerk.id, calculateDate, clerkName: clerk.name },
    storeName: collection('stores').find(clerk.storeId)?.name ?? '',
    departmentName: collection('departments').find(clerk.departmentId)?.departmentName ?? '',
    roleName: rolesOf(studio, clerk)[0]?.name ?? '',
    ...payOf(studio, clerk, calculateDate),
  }
}

/** Also whoever has left since. */
const wasThere = ({ status, createTime, leftTime = '' }: Readonly<Clerk>, month: string) =>
  createTime.slice(0, 7) <= month && (status === 1 || leftTime.slice(0, 7) >= month)

/** Of all who worked in the store in the month, and of those who were paid for it before. */
export function computeMonth(studio: Studio, storeId: number, calculateDate: string) {
  const { collection } = studio
  const salaries = collection('salaries')
  const told = new Set(salaries.where({ storeId, calculateDate }).map(({ clerkId }) => clerkId))
  const staff = collection('clerks')
    .where({ storeId })
    .filter((clerk) => told.has(clerk.id) || wasThere(clerk, calculateDate))
  // all are computed before the first is written: the figures behind them are made anew after each write
  const computed = staff.map((clerk) => salaryOf(studio, clerk, calculateDate))
  for (const { clerkId, ...salary } of computed) salaries.upsert({ clerkId, calculateDate }, salary)
}

const thisMonth = () => today().slice(0, 7)
const lastMonth = () => dayAfter(-1, `${thisMonth()}-01`).slice(0, 7)

/** The first store tells its staff at the end of each month. */
export const computeLastMonth = (studio: Studio) => computeMonth(studio, 1, lastMonth())

/** Whether somebody's plans are still needed: last month may not have been computed yet. */
export const isStillPaid = (clerk: Readonly<Clerk>) =>
  [lastMonth(), thisMonth()].some((month) => wasThere(clerk, month))

function compute(call: Call): Answer {
  const month = String(call.body.calculateDate ?? '')
  if (!/^\d{4}-\d\d$/.test(month)) return refuse('请选择要计算的月份')
  if (month > today()) return refuse('该月份还没有开始，不能计算')
  computeMonth(call, call.store.id, month)
  return ok(null, '计算完成')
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
const rowOf = ({ paidFor: _paidFor, ...salary }: Readonly<Salary>) => ({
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
