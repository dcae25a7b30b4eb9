import { figureTypes } from '../../../facts/salary'
import type { StoredBaseSalary } from '../../../src/salary/plans/base-salary/baseSalaries.api'
import { own } from '../../common/organisation/access'
import { stepped, type BaseSalary } from '../../common/salary/plans'
import { salarySteps } from '../../figures/salaryItems'
import { ok, refuse, route, type Answer, type Call, type Fields } from '../../kernel/endpoint'
import { filterRows, pageOf } from '../../kernel/lists'
import { amountOf } from '../../kernel/money'
import { rolesOfStore } from '../../organisation/roles/offered'
import { plansPage } from './menu'
import { sentStandard, standardRow } from './standards'

const rowOf = ({ baseSalaryPlans, countType, ...salary }: Readonly<BaseSalary>) => ({
  ...salary,
  countType: countType || ('' as const),
  baseSalaryPlans: baseSalaryPlans.map(({ baseSalary, ...standard }) => ({ ...standardRow(standard), baseSalary })),
})

function stepOf(sent: Fields) {
  const standard = sentStandard(sent)
  const baseSalary = amountOf(sent.baseSalary)
  return standard && baseSalary !== undefined ? { ...standard, baseSalary } : undefined
}

function save(call: Call): Answer {
  const { body, store, collection } = call
  const edited = own(call, 'baseSalaries', body.id)
  if (body.id && !edited) return refuse('该基本薪资设置不存在或已删除')
  const role = rolesOfStore(call, store.id).find(({ id }) => id === Number(body.roleId))
  if (!role) return refuse('请选择角色')
  const inSteps = Number(body.salaryType) === stepped
  const steps = inSteps ? ((body.baseSalaryPlans ?? []) as Fields[]).map(stepOf) : []
  const baseSalaryPlans = steps.filter((step) => step !== undefined)
  if (baseSalaryPlans.length < steps.length || (inSteps && !steps.length))
    return refuse('阶梯有数据为空，请完善以后再进行保存')
  const baseSalary = inSteps ? 0 : amountOf(body.baseSalary)
  if (baseSalary === undefined) return refuse('请输入基本工资')
  const welfareSalary = amountOf(body.welfareSalary || 0)
  if (welfareSalary === undefined) return refuse('福利薪资不正确')
  const countType = Number(body.countType) || 0
  const measure = salarySteps.find(({ stepId }) => stepId === baseSalaryPlans[0]?.stepId)
  if (measure?.stepType === figureTypes.money && !countType) return refuse('统计方式不能为空')
  collection('baseSalaries').save({
    id: edited?.id,
    storeId: store.id,
    roleId: role.id,
    salaryType: Number(inSteps),
    baseSalary,
    welfareSalary,
    countType,
    baseSalaryPlans,
    remark: String(body.remark ?? ''),
  } as BaseSalary)
  return ok(null, '保存成功')
}

export const baseSalaryEndpoints = [
  route('post', 'salary/getBaseSalaryPlans', plansPage, (call) => {
    const salaries = call.collection('baseSalaries').where({ storeId: call.store.id }).map(rowOf).toReversed()
    return ok(pageOf(filterRows(salaries satisfies StoredBaseSalary[], call.body, { roleId: true }), call.body))
  }),
  route('post', 'salary/saveBaseSalaryPlan', plansPage, save),
]
