import { codeTable } from '@/core/blocks'
import { conditionKinds } from '@facts/codes'
import type { Condition } from './commissionPlans.api'

export const processSteps = codeTable([
  { code: 0, text: '拍照OK' },
  { code: 1, text: '初修OK' },
  { code: 2, text: '选片OK' },
  { code: 3, text: '精修OK' },
  { code: 4, text: '设计OK' },
  { code: 5, text: '取件OK' },
])
/** Who of those who looked after the customer earns. */
export const serviceLinks = codeTable([
  { code: 6, text: '开发' },
  { code: 7, text: '提纯' },
  { code: 8, text: '邀约' },
  { code: 9, text: '门市' },
])

export type Chosen = Record<number, (number | string)[]>
type Offered = { value: number | string; label: string }[]

/** Methods of payment have texts as ids, however the service sends them; everything else has numbers. */
const statusOf = ({ type, status }: Condition) =>
  Number(type) === conditionKinds.payMethod ? String(status) : Number(status)

/** What is chosen of each kind. */
export const chosenOf = (conditions: readonly Condition[]): Chosen =>
  Object.fromEntries(
    Object.values(conditionKinds).map((kind) => [
      kind,
      conditions.filter(({ type }) => Number(type) === kind).map(statusOf),
    ]),
  )

/** Conditions that stay keep their order; new ones follow. */
export function conditionsOf(chosen: Chosen, before: readonly Condition[], offered: Record<number, Offered>) {
  const isChosen = (condition: Condition) => chosen[Number(condition.type)]?.includes(statusOf(condition))
  const kept = before.filter(isChosen)
  const added = Object.entries(chosen).flatMap(([kind, values]) =>
    values
      .filter((value) => !kept.some((condition) => String(condition.type) === kind && statusOf(condition) === value))
      .map((status): Condition => {
        const name = offered[Number(kind)]?.find(({ value }) => value === status)?.label ?? ''
        return { type: Number(kind), status, label: name, name }
      }),
  )
  return [...kept, ...added]
}
