import { html } from 'hono/html'
import { countTypes, figureTypes } from '../../facts/salary'
import type { Clerk } from '../common/organisation/records'
import {
  stepped,
  type CommissionPlan,
  type PlanItem,
  type RatePlan,
  type RewardPlan,
  type Standard,
} from '../common/salary/plans'
import { rewardsOf } from '../common/salary/rewards'
import type { Pay } from '../common/salary/salaries'
import { cents, sumOf, yuan } from '../kernel/money'
import type { Studio } from '../kernel/records'
import { earnedOf } from '../payments/shares'
import { countFor, sumIn, type Count } from './countFor'
import { salaryItems, salarySteps } from './salaryItems'

/** A part of a salary in cents, and how it came about. */
interface Part {
  amount: number
  lines: string[]
}
const together = (parts: Part[]): Part => ({
  amount: sumOf(parts, ({ amount }) => amount),
  lines: parts.flatMap(({ lines }) => lines),
})
const nothing = (...lines: string[]): Part => ({ amount: 0, lines })

const countTexts: Record<number, string> = { [countTypes.received]: '实收', [countTypes.paidUp]: '全款' }
const inYuan = (amount: number) => `${amount.toFixed(2)} 元`

/** "个人业绩（实收）12000.00 元" */
function figureText(stepId: number, value: number, countType: number) {
  const { stepName, stepType } = [...salaryItems, ...salarySteps].find((one) => one.stepId === stepId)!
  if (stepType === figureTypes.money) return `${stepName}（${countTexts[countType] ?? '实收'}）${inYuan(value)}`
  return `${stepName} ${value}${stepType === figureTypes.percentage ? '%' : ''}`
}

const signs: Record<number, { text: string; holds: (value: number, wanted: number) => boolean }> = {
  1: { text: '=', holds: (value, wanted) => value === wanted },
  2: { text: '≥', holds: (value, wanted) => value >= wanted },
  3: { text: '>', holds: (value, wanted) => value > wanted },
  4: { text: '≤', holds: (value, wanted) => value <= wanted },
  5: { text: '<', holds: (value, wanted) => value < wanted },
}

/** Of the steps that somebody has reached the one that asks for most, in whatever order they stand; in words too. */
function reached<Step extends Standard>(count: Count, steps: readonly Step[], countType: number) {
  const [first] = steps
  if (!first) return { text: '未设置标准' }
  const value = count.figureOf(first.stepId, countType)
  const distance = ({ compareValue }: Step) => Math.abs(value - compareValue)
  const [step] = steps
    .filter(({ symbol, compareValue }) => signs[symbol]?.holds(value, compareValue))
    .toSorted((one, other) => distance(one) - distance(other))
  const result = step ? `达到标准 ${signs[step.symbol]!.text} ${step.compareValue}` : '未达到标准'
  return { step, text: `${figureText(first.stepId, value, countType)}，${result}` }
}

function baseOf(studio: Studio, count: Count, baseSalaryId: number | undefined): { base: Part; welfare: Part } {
  const plan = studio.collection('baseSalaries').find(baseSalaryId)
  if (!plan) return { base: nothing('未关联基本薪资'), welfare: nothing() }
  const { salaryType, baseSalary, baseSalaryPlans, countType, welfareSalary } = plan
  const { step, text } = salaryType === stepped ? reached(count, baseSalaryPlans, countType) : {}
  const amount = salaryType === stepped ? (step?.baseSalary ?? 0) : baseSalary
  return {
    base: { amount: cents(amount), lines: [`${text ?? '固定底薪'}：${inYuan(amount)}`] },
    welfare: { amount: cents(welfareSalary), lines: welfareSalary ? [`福利薪资：${inYuan(welfareSalary)}`] : [] },
  }
}

/**
 * How much of this a plan pays for, and at which rate. The step that is reached counts for all of it; where more was given
 * back than came in, that is taken off at the first one's rate.
 */
export function ratedBy({ rate, isOverHigh, salaryPlans }: Readonly<RatePlan>, salaryType: number, value: number) {
  if (salaryType !== stepped) return { rate, paid: value, text: '' }
  const whole = Math.floor(value)
  const place = value < 0 ? 0 : salaryPlans.findLastIndex(({ fromAmount }) => fromAmount <= whole)
  const step = salaryPlans[place]
  const isAbove = step && whole > step.endAmount
  const isLast = place === salaryPlans.length - 1
  if (!step || (isAbove && !isLast)) return { rate: 0, paid: 0, text: '，未达到阶梯' }
  const text = `，阶梯 ${place + 1}（${step.fromAmount}－${step.endAmount}）`
  return isAbove && !isOverHigh
    ? { rate: step.rate, paid: step.endAmount, text: `${text}，超出部分不计` }
    : { rate: step.rate, paid: value, text }
}

/** A percentage of some money. */
function partOf(text: string, money: number, rate: number): Part {
  const amount = cents(earnedOf(money, rate))
  return { amount, lines: [`${text}：${money.toFixed(2)} × ${rate}% = ${inYuan(yuan(amount))}`] }
}

export const isOfMoney = ({ stepId }: PlanItem) =>
  salaryItems.find((item) => item.stepId === stepId)?.stepType === figureTypes.money

/**
 * The items of a plan with what each counts and pays for: the month's own by the plan as it is now, and what came or changed
 * too late for a closed month at that one's rate.
 */
export function countedItems(
  studio: Studio,
  count: Count,
  { items, countType }: Pick<CommissionPlan, 'items' | 'countType'>,
) {
  const places = count.placesOf(items)
  return items.flatMap((item, at) => {
    const { id, stepId, conditions } = item
    const place = places[at]!
    const entries = count.entriesFor(stepId, { countType, conditions }, place)
    const plan = studio.collection('ratePlans').find(item.planId)
    const category = studio.collection('salaryCategories').find(plan?.categoryId)
    if (!plan || !category) return []
    const own = entries.filter(({ lateFor }) => !lateFor)
    const rated = ratedBy(plan, category.salaryType, sumIn(stepId, own))
    Object.assign(count.basis.items[place]!, { id, rate: rated.rate })
    const late = entries.flatMap((entry) =>
      entry.lateFor ? [{ ...entry, rate: count.rateIn(entry.lateFor, place) ?? rated.rate }] : [],
    )
    return [{ item, name: category.categoryName, own, rated, late }]
  })
}
type CountedItem = ReturnType<typeof countedItems>[number]

/** Some money at a percentage, or pieces at a price. */
function paidFor(text: string, item: PlanItem, value: number, rate: number): Part {
  if (isOfMoney(item)) return partOf(text, value, rate)
  const amount = cents(rate) * value
  return { amount, lines: [`${text}：${value} × ${rate} 元 = ${inYuan(yuan(amount))}`] }
}

function commissionOf({ item, name, own, rated, late }: CountedItem, countType: number): Part {
  const { rate, paid, text } = rated
  const conditions = item.conditions.length
    ? `（${item.conditions.map((condition) => condition.name).join('、')}）`
    : ''
  const counted = `${name}：${figureText(item.stepId, sumIn(item.stepId, own), countType)}${conditions}${text}`
  return together([
    rate ? paidFor(counted, item, paid, rate) : nothing(counted),
    ...late.map((entry) =>
      paidFor(
        `${entry.value < 0 ? '扣回' : '补计'} ${entry.lateFor} ${entry.name}`,
        item,
        sumIn(item.stepId, [entry]),
        entry.rate,
      ),
    ),
  ])
}

function rewardOf(studio: Studio, count: Count, plan: Readonly<RewardPlan> | undefined, countType: number): Part {
  const category = studio.collection('salaryCategories').find(plan?.categoryId)
  if (!plan || !category) return nothing()
  const { step, text } = reached(count, plan.steps, countType)
  const standard = `${category.categoryName}：${text}`
  if (!step) return nothing(standard)
  const { rewardSalary, rewardRate } = step
  const sum = { amount: cents(rewardSalary), lines: rewardSalary ? [`奖励 ${inYuan(rewardSalary)}`] : [] }
  return together([nothing(standard), sum, shareOfReward(count, plan, rewardRate)])
}

/** The percentage of some performance that a reward brings. */
function shareOfReward(count: Count, { base, limit }: Readonly<RewardPlan>, rate: number): Part {
  if (!rate) return nothing()
  const limited = limit && reached(count, [limit], base.countType)
  if (limited && !limited.step) return nothing(`提点条件：${limited.text}`)
  const value = count.totalOf(base.stepId, base.countType)
  return partOf(figureText(base.stepId, value, base.countType), value, rate)
}

const noPlan: Pick<CommissionPlan, 'countType' | 'items' | 'rewardPlanId'> = {
  countType: 0,
  items: [],
  rewardPlanId: 0,
}

const explained = ({ lines }: Part) => lines.map((line) => String(html`<p>${line}</p>`)).join('')

/** What somebody gets for a month ("2026-03") by their plans, in yuan, with texts that explain it line by line. */
export function payOf(studio: Studio, { id: clerkId }: Pick<Clerk, 'id'>, month: string): Pay {
  const { collection } = studio
  const count = countFor(studio, clerkId, month)
  const plans = collection('staffPlans').where({ clerkId })[0]
  const commission = collection('commissionPlans').find(plans?.commissionId)
  const { countType, rewardPlanId } = commission ?? noPlan
  const without = commission ? [] : [nothing('未关联业绩提成方案')]
  const rejected = count.rejected()
  const uncounted = rejected ? [nothing(`审核拒绝，不计入业绩：${inYuan(rejected)}`)] : []

  const { base, welfare } = baseOf(studio, count, plans?.baseSalaryId)
  const counted = countedItems(studio, count, commission ?? noPlan)
  const commissionFor = (isMeant: (item: PlanItem) => boolean) =>
    counted.filter(({ item }) => isMeant(item)).map((one) => commissionOf(one, countType))
  const achievement = together([...without, ...commissionFor(isOfMoney), ...uncounted])
  const piece = together(commissionFor((item) => !isOfMoney(item)))
  const fullAmount = rewardOf(studio, count, collection('rewardPlans').find(rewardPlanId), countType)
  const { bonus, fine } = rewardsOf(studio, clerkId, month)
  count.workDone() // a closed month keeps it, for the statistics
  const parts = [base, welfare, achievement, piece, fullAmount]
  return {
    baseSalary: yuan(base.amount),
    welfareSalary: yuan(welfare.amount),
    bonusSalary: yuan(bonus),
    fineSalary: yuan(fine),
    achievementSalary: yuan(achievement.amount),
    pieceSalary: yuan(piece.amount),
    fullAmountSalary: yuan(fullAmount.amount),
    totalSalary: yuan(sumOf(parts, ({ amount }) => amount) + bonus - fine),
    baseSalaryDetail: explained(together([base, welfare])),
    achievementSalaryDetail: explained(achievement),
    pieceSalaryDetail: explained(piece),
    fullAmountSalaryDetail: explained(fullAmount),
    basis: count.basis,
  }
}
