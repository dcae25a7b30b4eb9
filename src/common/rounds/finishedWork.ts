import { useLoaded } from '@/core/blocks'
import { ask, toast } from '@/core/feedback'
import { unlessRefused } from '@/core/request'
import { lookStates, stageIs } from '../order-lists/codes'
import type { LaterWorkList, RoundKey } from './round'
import { loadRoundRow } from './rounds.api'

const stages = ['beginner', 'select', 'refiner', 'lookRefiner', 'designer', 'lookDesigner'] as const
/** How far the work after the shooting is, by the names that all services have for it. */
export type WorkStates = Partial<Record<`${(typeof stages)[number]}Status`, string | number | null>>

/** What a customer wants mended goes to whoever mends it. */
const looks: Partial<Record<(typeof stages)[number], keyof WorkStates>> = {
  refiner: 'lookRefinerStatus',
  designer: 'lookDesignerStatus',
}

/** Whoever has finished their work is paid for it, and replaced by nobody. */
export const finishedIn = (states: WorkStates): LaterWorkList[] =>
  stages
    .filter((stage) => {
      const look = looks[stage]
      return stageIs(states[`${stage}Status`], 'done') && !(look && lookStates.is(states[look], 'toRepair'))
    })
    .map((stage) => `${stage}Clerks` as const)

/** For the fields of a round's staff: `const isFinished = useFinishedWork(round)`, then `isFinished('refinerClerks')`. */
export function useFinishedWork(round: RoundKey) {
  const states = useLoaded(() => loadRoundRow<WorkStates>(round))
  return (list: LaterWorkList) => finishedIn(states.record ?? {}).includes(list)
}

/**
 * What is finished by now in each of these rounds, for a save that names other staff. Undefined when nothing is to be saved:
 * nobody could be asked, or the user leaves it at that where the service doesn't say.
 */
export async function finishedNow(rounds: readonly RoundKey[]): Promise<LaterWorkList[][] | undefined> {
  const found = (await Promise.all(rounds.map(loadRoundRow<WorkStates>))).map(unlessRefused)
  const states = found.flatMap((result) => (result.ok ? [result.data] : []))
  if (states.length < rounds.length) return void toast.warning('没有查到后期工作的进度，请稍后重试')
  const question = '没有查到后期工作是否已完成。已完成的工作更换人员后，业绩会记到新的人员名下，确定更换吗？'
  if (states.includes(null) && !(await ask(question))) return undefined
  return states.map((one) => finishedIn(one ?? {}))
}
