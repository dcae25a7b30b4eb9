import { planTypes } from '../../../facts/salary'
import type { CategoryPlan } from '../../../src/salary/plans/category-plans/categoryPlans.api'
import { own } from '../../common/organisation/access'
import {
  stepped,
  type RatePlan,
  type RateStep,
  type RewardPlan,
  type RewardStep,
  type SalaryCategory,
} from '../../common/salary/plans'
import { salaryItems } from '../../figures/salaryItems'
import { ok, refuse, route, type Answer, type Call, type Fields } from '../../kernel/endpoint'
import { filterRows, flagOf, pageOf } from '../../kernel/lists'
import { amountOf } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import { categoriesOf, categoryGone } from './categories'
import { plansPage } from './menu'
import { numbered, sentStandard, standardRow } from './standards'
import { removePlansOf, usersOf } from './uses'

type Category = Readonly<SalaryCategory>

const headOf = ({ id: categoryId, categoryName, salaryType, status }: Category) => ({
  categoryId,
  categoryName,
  salaryType,
  status,
})

function rateRow({ collection }: Studio, category: Category) {
  const plan = collection('ratePlans').where({ categoryId: category.id })[0]
  return { id: '' as const, ...plan, ...headOf(category) }
}

const rewardStepRow = (step: RewardStep) => ({
  ...standardRow(step),
  rewardSalary: step.rewardSalary || ('' as const),
  rewardRate: step.rewardRate || ('' as const),
})
function limitRow({ base, limit }: Readonly<RewardPlan>) {
  const { stepId: stepId2, stepName: stepName2, ...comparison } = limit ? standardRow(limit) : {}
  const item = salaryItems.find(({ stepId }) => stepId === base.stepId)
  return {
    stepId: item?.stepId ?? '',
    stepName: item?.stepName ?? '',
    countType: base.countType || '',
    stepId2,
    stepName2,
    ...comparison,
  }
}
function rewardRow({ collection }: Studio, category: Category) {
  const plan = collection('rewardPlans').where({ categoryId: category.id })[0]
  if (!plan) return { id: '' as const, ...headOf(category) }
  const steps = plan.steps.map(rewardStepRow)
  return {
    ...(category.salaryType === stepped ? { salaryPlans: steps } : steps[0]),
    ...headOf(category),
    id: plan.id,
    salaryLimit: limitRow(plan),
  }
}

/** The steps as they were sent, or why they can't be kept. */
function rateSteps(sent: unknown): RateStep[] | string {
  const steps: RateStep[] = []
  for (const { id, fromAmount, endAmount, rate } of (sent ?? []) as Fields[]) {
    const [from, end, paid] = [fromAmount, endAmount, rate].map(amountOf)
    if (from === undefined || end === undefined || paid === undefined) return '阶梯有数据为空，请完善以后再进行保存'
    if (from > end) return `阶梯${steps.length + 1}的起始值不能大于结束值`
    if (from < (steps.at(-1)?.endAmount ?? 0)) return `阶梯${steps.length + 1}与上一条阶梯重叠`
    steps.push({ id: Number(id) || 0, fromAmount: from, endAmount: end, rate: paid })
  }
  return steps.length ? numbered(steps) : '至少添加一条阶梯数据'
}

function saveRate(call: Call, { id: categoryId, storeId, salaryType }: Category): Answer {
  const { rate: sentRate, isOverHigh, salaryPlans: sentSteps } = call.body
  const salaryPlans = salaryType === stepped ? rateSteps(sentSteps) : []
  if (typeof salaryPlans === 'string') return refuse(salaryPlans)
  const rate = salaryType === stepped ? 0 : amountOf(sentRate)
  if (rate === undefined) return refuse('提成不能为空')
  const plan: Omit<RatePlan, 'id' | 'categoryId'> = {
    storeId,
    rate,
    salaryPlans,
    isOverHigh: flagOf(isOverHigh),
  }
  call.collection('ratePlans').upsert({ categoryId }, plan)
  return ok(null, '保存成功')
}

function rewardStep(sent: Fields): RewardStep | undefined {
  const standard = sentStandard(sent)
  const [rewardSalary, rewardRate] = [sent.rewardSalary, sent.rewardRate].map((value) => amountOf(value || 0))
  if (!standard || rewardSalary === undefined || rewardRate === undefined) return undefined
  return rewardSalary || rewardRate ? { ...standard, rewardSalary, rewardRate } : undefined
}

function saveReward(call: Call, { id: categoryId, storeId, salaryType }: Category): Answer {
  const { body } = call
  const sent = salaryType === stepped ? ((body.salaryPlans ?? []) as Fields[]) : [body]
  const steps = sent.map(rewardStep)
  if (!steps.length || steps.includes(undefined)) return refuse('请先完善奖励标准')
  const { stepId, countType, stepId2, ...comparison } = (body.salaryLimit ?? {}) as Fields
  const base = { stepId: Number(stepId) || 0, countType: Number(countType) || 0 }
  if (steps.some((step) => step?.rewardRate) && !(base.stepId && base.countType))
    return refuse('奖励提点不为空时，统计项目以及统计方式不能为空')
  const limit = sentStandard({ ...comparison, stepId: stepId2 })
  if (stepId2 && !limit) return refuse('请完善提点条件')
  call.collection('rewardPlans').upsert({ categoryId }, { storeId, steps: steps as RewardStep[], base, limit })
  return ok(null, '保存成功')
}

interface Section {
  type: number
  /** Of its paths. */
  name: string
  row: (studio: Studio, category: Category) => object & CategoryPlan
  save: (call: Call, category: Category) => Answer
}
const sections: Section[] = [
  { type: planTypes.performance, name: 'AchievementPlan', row: rateRow, save: saveRate },
  { type: planTypes.pieces, name: 'PiecePlan', row: rateRow, save: saveRate },
  { type: planTypes.reward, name: 'FullAmountPlan', row: rewardRow, save: saveReward },
]

const endpointsOf = ({ type, name, row, save }: Section) => {
  const rowsOf = (call: Call) => categoriesOf(call, call.store.id, type).map((category) => row(call, category))
  return [
    route('post', `salary/get${name}s`, plansPage, (call) =>
      ok(pageOf(filterRows(rowsOf(call), call.body, { categoryId: true }), call.body)),
    ),
    route('post', `salary/save${name}`, plansPage, (call) => {
      const category = own(call, 'salaryCategories', call.body.categoryId)
      return category?.type === type ? save(call, category) : categoryGone
    }),
    route('post', `salary/delete${name}ById`, plansPage, (call) => {
      const category = categoriesOf(call, call.store.id, type).find(
        (one) => String(row(call, one).id) === String(call.body.id),
      )
      if (!call.body.id || !category) return refuse('该方案不存在或已删除')
      const [user] = usersOf(call, category)
      if (user) return refuse(`提成方案“${user.planName}”正在使用该方案，不能删除`)
      removePlansOf(call, category)
      return ok(null, '删除成功')
    }),
  ]
}
export const categoryPlanEndpoints = sections.flatMap(endpointsOf)
