import { codeTable } from '@/core/blocks'
import { planTypes } from '@facts/salary'

/** `salaryType`: what is paid can be fixed, or grow in steps. */
export const salaryTypes = (word: string) =>
  codeTable({ fixed: { code: 0, text: `固定${word}` }, stepped: { code: 1, text: `阶梯${word}` } })

const commission = { typeLabel: '提成类型', salaryTypes: salaryTypes('提成') }
export const isStepped = ({ salaryType }: { salaryType: number }) => commission.salaryTypes.is(salaryType, 'stepped')

/** What a store pays beside base salaries. Each kind has its tree of categories, and each category a plan. */
export const planKinds = {
  performance: {
    type: planTypes.performance,
    name: '业绩提成',
    ...commission,
    categories: 'achivementCategorys',
    calls: { list: 'getAchievementPlans', save: 'saveAchievementPlan', remove: 'deleteAchievementPlanById' },
    rate: { label: '提成(%)', unit: '%' },
  },
  pieces: {
    type: planTypes.pieces,
    name: '计件提成',
    ...commission,
    categories: 'pieceCategorys',
    calls: { list: 'getPiecePlans', save: 'savePiecePlan', remove: 'deletePiecePlanById' },
    rate: { label: '提成单价', unit: '元/件' },
  },
  reward: {
    type: planTypes.reward,
    name: '满额奖励',
    typeLabel: '奖励类型',
    salaryTypes: salaryTypes('奖励'),
    categories: 'fullAmountCategorys',
    calls: { list: 'getFullAmountPlans', save: 'saveFullAmountPlan', remove: 'deleteFullAmountPlanById' },
  },
} as const

export type PlanKind = (typeof planKinds)[keyof typeof planKinds]
/** The kinds that pay by a rate. */
export type RateKind = (typeof planKinds)['performance' | 'pieces']
