import { conditionKinds } from '../../../facts/codes'
import { countTypes, planTypes } from '../../../facts/salary'
import { roleIds, type RoleName } from '../../common/organisation/defaultRoles'
import { staffAtWork } from '../../common/organisation/presence'
import { stepped, type Condition, type RatePlan, type RewardPlan } from '../../common/salary/plans'
import { salaryItems, salarySteps } from '../../figures/salaryItems'
import type { Studio } from '../../kernel/records'
import { computeLastMonth } from './salaries'

const storeId = 1
const { performance, pieces, reward } = planTypes
const { received, paidUp } = countTypes
const measure = (name: string) => salarySteps.find(({ stepName }) => stepName === name)!.stepId
const item = (name: string) => salaryItems.find(({ stepName }) => stepName.startsWith(name))!.stepId
const atLeast = (name: string, compareValue: number) => ({ stepId: measure(name), symbol: 2, compareValue })

/** A rate, or steps of a start, an end and a rate. */
type Rates = number | [from: number, end: number, rate: number][]
const rateCategories: [type: number, name: string, rates?: Rates, below?: [name: string, rates: Rates][]][] = [
  [
    performance,
    '接单提成',
    [
      [0, 10_000, 2],
      [10_001, 50_000, 3],
    ],
  ],
  [performance, '技术提成', 8, [['外景技术提成', 10]]],
  [performance, '加挑提成', 5],
  [performance, '充值提成', 1],
  [performance, '活动提成'],
  [pieces, '拍摄计件', 40],
  [pieces, '造型计件', 30],
  [
    pieces,
    '修图计件',
    [
      [0, 100, 1.5],
      [101, 500, 2],
    ],
  ],
  [pieces, '设计计件', 3],
]

const rewards: Record<string, Omit<RewardPlan, 'id' | 'storeId' | 'categoryId'>> = {
  月度业绩奖: {
    steps: [
      { ...atLeast('个人业绩', 10_000), rewardSalary: 300, rewardRate: 0 },
      { ...atLeast('个人业绩', 30_000), rewardSalary: 500, rewardRate: 1 },
    ],
    base: { stepId: item('订单前期'), countType: received },
  },
  接单奖: { steps: [{ ...atLeast('接单数', 5), rewardSalary: 200, rewardRate: 0 }], base: { stepId: 0, countType: 0 } },
}

const baseSalaries: Partial<Record<RoleName, [base: number, welfare: number]>> = {
  店长: [8000, 500],
  前台: [3800, 200],
  摄影师: [4500, 300],
  化妆师: [4200, 300],
  引导师: [3800, 200],
  初修师: [3600, 200],
  选片师: [4000, 200],
  精修师: [3500, 200],
  设计师: [3800, 200],
  网销: [3500, 200],
  邀约: [3200, 200],
  财务: [5000, 300],
  摄影助理: [3000, 200],
  化妆助理: [3000, 200],
  引导助理: [3000, 200],
  看版师: [3500, 200],
}

const shot: Condition = { type: conditionKinds.process, status: 0, label: '拍照OK', name: '拍照OK' }
type Paid = [counted: string, category: string, conditions?: Condition[]]
const commissions: Partial<Record<RoleName, { countType?: number; reward?: string; items: Paid[] }>> = {
  门市: {
    countType: received,
    reward: '月度业绩奖',
    items: [
      ['订单前期', '接单提成'],
      ['充值收入', '充值提成'],
    ],
  },
  前台: { countType: received, reward: '接单奖', items: [['订单前期', '接单提成']] },
  摄影师: {
    countType: paidUp,
    items: [
      ['订单前期', '技术提成', [shot]],
      ['摄影师', '拍摄计件'],
    ],
  },
  化妆师: { items: [['化妆师', '造型计件']] },
  选片师: { countType: received, items: [['订单后期', '加挑提成']] },
  精修师: { items: [['精修师', '修图计件']] },
  设计师: { items: [['设计师', '设计计件']] },
}

/** Who hasn't been given a plan yet. */
const newcomer = '钟灵'

/** Each category with its plan, where it has one. */
function seedCategories({ collection }: Studio) {
  const categories = collection('salaryCategories')

  function addRates(type: number, categoryName: string, rates: Rates | undefined, parentId = 0) {
    const inSteps = typeof rates === 'object'
    const salaryType = inSteps ? stepped : 0
    const status = rates === undefined ? 0 : 1
    const { id: categoryId } = categories.insert({ storeId, type, parentId, categoryName, salaryType, status })
    const steps = inSteps ? rates : []
    const plan: Omit<RatePlan, 'id'> = {
      storeId,
      categoryId,
      isOverHigh: 1,
      rate: inSteps ? 0 : (rates ?? 0),
      salaryPlans: steps.map(([fromAmount, endAmount, rate], place) => ({
        id: place + 1,
        fromAmount,
        endAmount,
        rate,
      })),
    }
    if (rates !== undefined) collection('ratePlans').insert(plan)
    return categoryId
  }
  for (const [type, name, rates, below = []] of rateCategories) {
    const parentId = addRates(type, name, rates)
    for (const [inner, innerRates] of below) addRates(type, inner, innerRates, parentId)
  }
  for (const [categoryName, plan] of Object.entries(rewards)) {
    const salaryType = plan.steps.length > 1 ? stepped : 0
    const category = { storeId, type: reward, parentId: 0, categoryName, salaryType, status: 1 }
    collection('rewardPlans').insert({ storeId, categoryId: categories.insert(category).id, ...plan })
  }
}

function seedBaseSalaries({ collection }: Studio) {
  const usual = { storeId, salaryType: 0, countType: 0, remark: '', baseSalaryPlans: [] }
  for (const [role, [baseSalary, welfareSalary]] of Object.entries(baseSalaries)) {
    const roleId = roleIds[role as RoleName]
    collection('baseSalaries').insert({ ...usual, roleId, baseSalary, welfareSalary })
  }
  collection('baseSalaries').insert({
    ...usual,
    roleId: roleIds.门市,
    salaryType: stepped,
    baseSalary: 0,
    countType: received,
    welfareSalary: 200,
    baseSalaryPlans: [
      { ...atLeast('个人业绩', 0), baseSalary: 3500 },
      { ...atLeast('个人业绩', 10_000), baseSalary: 4500 },
      { ...atLeast('个人业绩', 30_000), baseSalary: 6000 },
    ],
  })
}

function seedCommissions({ collection }: Studio) {
  const planOf = (kind: 'ratePlans' | 'rewardPlans', categoryName = '') => {
    const categoryId = collection('salaryCategories').where({ storeId, categoryName })[0]?.id
    return categoryId
      ? collection(kind)
          .all()
          .find((plan) => plan.categoryId === categoryId)!.id
      : 0
  }

  let lastItem = 0
  for (const [role, { countType = 0, reward: rewardName, items }] of Object.entries(commissions)) {
    collection('commissionPlans').insert({
      storeId,
      roleId: roleIds[role as RoleName],
      planName: `${role}提成`,
      countType,
      rewardPlanId: planOf('rewardPlans', rewardName),
      items: items.map(([counted, category, conditions = []]) => ({
        id: ++lastItem,
        stepId: item(counted),
        planId: planOf('ratePlans', category),
        conditions,
      })),
    })
  }
}

function seedStaffPlans({ collection }: Studio) {
  for (const { id: clerkId, name, roleIds: own } of staffAtWork({ collection }, { storeId })) {
    const roleId = own[0]!
    const baseSalaryId = collection('baseSalaries').where({ storeId, roleId })[0]?.id
    const commissionId = collection('commissionPlans').where({ storeId, roleId })[0]?.id ?? 0
    if (name !== newcomer && baseSalaryId) {
      collection('staffPlans').insert({ storeId, clerkId, baseSalaryId, commissionId })
    }
  }
}

/** The first store pays by plans: last month is computed, this one isn't. */
export function seedSalaryPlans(studio: Studio) {
  seedCategories(studio)
  seedBaseSalaries(studio)
  seedCommissions(studio)
  seedStaffPlans(studio)
  computeLastMonth(studio)
}
