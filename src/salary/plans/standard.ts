import { erpApi } from '@/common/apis'
import { codeTable, recordSource, type Page } from '@/core/blocks'
import { withLists, type CallResult } from '@/core/request'
import * as codes from '@facts/salary'

/** What the service can count for each of the staff. */
interface Measure {
  stepId: number
  stepName: string
  /** One of `figureTypes`. */
  stepType: number
  type?: number
}

export const countTypes = codeTable(codes.countTypes, { received: '实收', paidUp: '全款' })

export const signs = codeTable([
  { code: 1, text: '=' },
  { code: 2, text: '≥' },
  { code: 3, text: '>' },
  { code: 4, text: '≤' },
  { code: 5, text: '<' },
])

interface SalaryFigures {
  /** What a standard can compare. */
  salarySteps: Measure[]
  /** What a commission is paid for. */
  salaryItems: Measure[]
}
export const salaryFigures = recordSource(async () => {
  const details = { otherWay: figuresInUse }
  const told = await erpApi.post<SalaryFigures>('salary/getSalaryFigures', undefined, details)
  return withLists(told, 'salarySteps', 'salaryItems')
})

interface PlanInUse extends Partial<Measure> {
  baseSalaryPlans?: Measure[] | null
  salaryPlans?: Partial<Measure>[] | null
  salaryPlanItems?: (Omit<Measure, 'stepType'> & { type: number | string })[] | null
  /** Names an item, of which a share is paid, and a measure. */
  salaryLimit?: (Partial<Measure> & { stepId2?: number; stepName2?: string }) | null
}

/** What the plans that are there compare and pay for: where the service has no list of it, new ones can do as they do. */
async function figuresInUse(): Promise<CallResult<SalaryFigures>> {
  const plansOf = (kind: string) =>
    erpApi.post<Page<PlanInUse>>(`salary/get${kind}Plans`, { pageNumber: 1, pageSize: 9999 })
  const found = await Promise.all(['BaseSalary', 'FullAmount', 'Commission'].map(plansOf))
  const plans = found.flatMap((one) => (one.ok && one.data?.content) || [])
  const distinct = (measures: Partial<Measure>[]) => [
    ...new Map(measures.flatMap((one) => (one.stepId && one.stepName ? [[one.stepId, one as Measure]] : []))).values(),
  ]
  const limits = plans.flatMap(({ salaryLimit }) => salaryLimit ?? [])
  const steps: Partial<Measure>[] = [
    ...plans.flatMap((plan) => [plan, ...(plan.baseSalaryPlans ?? []), ...(plan.salaryPlans ?? [])]),
    ...limits.map(({ stepId2, stepName2, stepType }) => ({ stepId: stepId2, stepName: stepName2, stepType })),
  ]
  // the last one counts, and rewards leave out the `type`
  steps.sort((one, other) => Number(one.type ?? 0) - Number(other.type ?? 0))
  const items = plans.flatMap(({ salaryPlanItems }) => salaryPlanItems ?? [])
  const salaryItems = [
    ...items.map(({ stepId, stepName, type }) => ({ stepId, stepName, stepType: Number(type) })),
    ...limits.map(({ stepId, stepName }) => ({ stepId, stepName, stepType: codes.figureTypes.money })),
  ]
  return { ok: true, data: { salarySteps: distinct(steps), salaryItems: distinct(salaryItems) }, msg: '' }
}

type Typed = number | string
/** `unit` of a standard. */
const percent = 2

/** What has to be reached: a measure, a sign and a value. */
export interface Standard {
  stepId: number | ''
  stepName: string
  stepType: number | ''
  type?: number | ''
  /** `percent`, or 0. */
  unit: number
  symbol: number | ''
  compareValue: Typed
}

export const measured = (measure?: Measure) => ({
  stepId: measure?.stepId ?? ('' as const),
  stepName: measure?.stepName ?? '',
  stepType: measure?.stepType ?? ('' as const),
  type: measure?.type ?? ('' as const),
  unit: measure?.stepType === codes.figureTypes.percentage ? percent : 0,
})
export const blankStandard = (): Standard => ({ ...measured(), symbol: '', compareValue: '' })

export const isPercentage = ({ unit, stepType }: Pick<Standard, 'unit' | 'stepType'>) =>
  Number(unit) === percent || Number(stepType) === codes.figureTypes.percentage

/** What the next step of a plan compares too. */
export const measureOf = ({ stepId, stepName, stepType, type, unit }: Standard) => ({
  stepId,
  stepName,
  stepType,
  type,
  unit,
})

export const areFilled = (...values: unknown[]) =>
  values.every((value) => value !== '' && value !== null && value !== undefined)
