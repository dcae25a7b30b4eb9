import { omit } from '@/core/helpers/omit'
import { isStepped } from '../planKinds'
import { areFilled, blankStandard, measureOf, type Standard } from '../standard'
import type { CategoryPlan } from './categoryPlans.api'

/** A standard, and what whoever reaches it gets: a sum, a share of some performance, or both. */
interface Reward extends Standard {
  rewardSalary: number | string
  rewardRate: number | string
}
export type RewardStep = Reward & { id?: number | '' }

/** Of which performance the share is taken, and what has to be reached for it. */
interface SentLimit {
  stepId: number | ''
  stepName: string
  countType: number | ''
  stepId2: number | ''
  stepName2: string
  stepType: number | ''
  unit: number
  symbol: number | ''
  compareValue: number | string
}

/** A fixed one is a step itself. */
export type RewardPlan = CategoryPlan &
  Partial<Reward> & { salaryLimit?: SentLimit | null; salaryPlans?: RewardStep[] | null }

export interface RewardForm extends CategoryPlan {
  /** As it came: it goes back whole. */
  stored: RewardPlan
  /** One of a fixed plan. */
  steps: RewardStep[]
  base: Pick<SentLimit, 'stepId' | 'stepName' | 'countType'>
  limit: Standard
}

const blankPlan: RewardPlan = { id: '', categoryId: 0, categoryName: '', salaryType: 0 }

const blankReward = (): Reward => ({ ...blankStandard(), rewardSalary: '', rewardRate: '' })
export const nextStep = (last: Reward = blankReward()): RewardStep => ({ ...blankReward(), ...measureOf(last) })

/** The fields of `blank`, as far as a service has sent them. */
function filledIn<Part extends object>(blank: Part, sent: Partial<Part>): Part {
  const known = Object.entries(blank).map(([field, value]) => [field, sent[field as keyof Part] ?? value])
  return Object.fromEntries(known) as Part
}

export function limitOf({ salaryLimit }: Pick<RewardPlan, 'salaryLimit'>): Pick<RewardForm, 'base' | 'limit'> {
  const { stepId2: stepId, stepName2: stepName, ...limit } = { ...salaryLimit }
  return {
    base: filledIn<RewardForm['base']>({ stepId: '', stepName: '', countType: '' }, { ...salaryLimit }),
    limit: filledIn(blankStandard(), { ...limit, stepId, stepName }),
  }
}

/** What a plan asks for and gives, step by step. */
export const stepsOf = (plan: RewardPlan): RewardStep[] =>
  isStepped(plan) ? (plan.salaryPlans ?? []) : [filledIn<Reward>(blankReward(), plan)]

export function formOf(plan = blankPlan): RewardForm {
  const { id, categoryId, categoryName, salaryType } = plan
  const steps = stepsOf(plan)
  const head = { id, categoryId, categoryName, salaryType, stored: plan }
  return { ...head, steps: steps.length ? steps : [blankReward()], ...limitOf(plan) }
}

export function sentOf({ stored, steps, base, limit, ...plan }: RewardForm) {
  const { stepId: stepId2, stepName: stepName2, ...comparison } = omit(limit, 'type')
  const salaryLimit: SentLimit = { ...stored.salaryLimit, ...base, ...comparison, stepId2, stepName2 }
  const rewards = steps.map((step) => omit(step, 'type'))
  const own = isStepped(plan) ? { salaryPlans: rewards } : rewards[0]
  return { ...stored, ...own, ...plan, salaryLimit }
}

const hasReward = ({ rewardSalary, rewardRate }: RewardStep) => Number(rewardSalary) > 0 || Number(rewardRate) > 0
const hasStandard = ({ stepId, symbol, compareValue }: Standard) => Boolean(stepId) && areFilled(symbol, compareValue)
const noReward = '奖励金额奖励提点须有一项为必填项'

/** Why no other step can follow this one. */
export function faultOfStep(step: RewardStep) {
  if (!hasStandard(step)) return '请先完善上一条阶梯，再添加新的阶梯'
  return hasReward(step) ? undefined : noReward
}

export function faultOf(plan: RewardForm) {
  const { steps, base, limit } = plan
  const hasBase = areFilled(base.stepId, base.countType)
  for (const [place, step] of steps.entries()) {
    const name = isStepped(plan) ? `阶梯${place + 1}` : ''
    if (!hasStandard(step)) return name ? `${name}有数据为空，请完善以后再进行保存` : '请先完善奖励标准'
    if (!hasReward(step)) return name ? `${name}中${noReward}` : noReward
    if (Number(step.rewardRate) > 0 && !hasBase)
      return name
        ? `${name}奖励提点不为空，统计项目以及统计方式不能为空`
        : '奖励提点不为空时，统计项目以及统计方式不能为空'
  }
  const isLimited = Boolean(limit.stepId || Number(limit.compareValue))
  return isLimited && !hasStandard(limit) ? '请完善提点条件' : undefined
}
