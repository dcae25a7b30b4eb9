import { figureTypes } from '../../../facts/salary'
import type { Standard } from '../../common/salary/plans'
import { salarySteps } from '../../figures/salaryItems'
import { amountOf } from '../../kernel/money'

const largestSign = 5
/** `unit` of a standard; 0 for the others. */
const percent = 2

/** A standard as it was sent; undefined where a part of it is missing or wrong. */
export function sentStandard({ stepId, symbol, compareValue }: Partial<Record<keyof Standard, unknown>>) {
  const measure = salarySteps.find((one) => one.stepId === Number(stepId))
  const value = amountOf(compareValue)
  const sign = Number(symbol)
  if (!measure || value === undefined || !(sign >= 1 && sign <= largestSign)) return undefined
  return { stepId: measure.stepId, symbol: sign, compareValue: value }
}

/** As pages show it. */
export function standardRow({ stepId, symbol, compareValue }: Standard) {
  const measure = salarySteps.find((one) => one.stepId === stepId)!
  return { ...measure, unit: measure.stepType === figureTypes.percentage ? percent : 0, symbol, compareValue }
}

/** New entries of a plan get ids of their own: colleagues who edit it too know the others by theirs. */
export function numbered<Entry extends { id: number }>(entries: Entry[], known: readonly Entry[] = entries): Entry[] {
  let last = Math.max(0, ...known.map(({ id }) => id))
  return entries.map((entry) => (entry.id ? entry : { ...entry, id: ++last }))
}
