import { useLoaded } from '@/core/blocks'
import { ask, toast } from '@/core/feedback'
import { unlessRefused } from '@/core/request'
import { can } from '@/core/session'
import { workLists } from '@facts/orders'
import { lookStates, stageIs } from '../order-lists/codes'
import { signedInUser } from '../session'
import type { ClerkEntry, LaterWorkList, RoundKey } from './round'
import { loadRoundRow } from './rounds.api'

type Work = keyof typeof workLists
type StageList = (typeof workLists)[Work] | 'takePhotos'
/** How far the work after the shooting is, by the names that all services have for it. */
export type WorkStates = Partial<Record<`${Work}Status`, string | number | null>>

/** What a customer wants mended goes to whoever mends it. */
const looks: Partial<Record<Work, keyof WorkStates>> = {
  refiner: 'lookRefinerStatus',
  designer: 'lookDesignerStatus',
}

/** Undefined for the sending, which has no list that could take it back. */
const workOf = (list: LaterWorkList) => (Object.keys(workLists) as Work[]).find((work) => `${work}Clerks` === list)

function isFinished(states: WorkStates, list: LaterWorkList) {
  const work = workOf(list)
  const look = work && looks[work]
  return (
    work !== undefined && stageIs(states[`${work}Status`], 'done') && !(look && lookStates.is(states[look], 'toRepair'))
  )
}

type Named = Pick<ClerkEntry, 'clerkId'>

/** Takes back that a stage is done: from the reset menu, or with a record that says otherwise. */
export const mayReopen = (stage: StageList) => can(`${stage}_resetStatus`)

/** Whoever stands for finished work, and is paid for it, stays there, but for the user, and for whoever may reset the stage. */
export function stayingOf<Clerk extends Named>(
  stage: StageList,
  before: readonly Clerk[] | null | undefined,
  named: readonly Named[] | undefined,
) {
  if (mayReopen(stage)) return []
  const others = [signedInUser(), ...(named ?? [])]
  return (before ?? []).filter(({ clerkId }) => others.every((one) => one.clerkId !== clerkId))
}

/** Other staff for a list of the work after the shooting. */
export interface Replacement {
  list: LaterWorkList
  before: readonly Named[] | null | undefined
  named: readonly Named[]
}
function takesSomebodyOff({ list, before, named }: Replacement) {
  const work = workOf(list)
  return work !== undefined && stayingOf(workLists[work], before, named).length > 0
}

/** Whether the staff of a list stay with their work, as far as its `states` are known. */
export const isKept = (states: WorkStates, list: LaterWorkList, stored: Replacement['before']) =>
  isFinished(states, list) && takesSomebodyOff({ list, before: stored, named: [] })

/** For the fields of a round's staff: `const staysWith = useFinishedWork(round)`, then `staysWith('refinerClerks', stored)`. */
export function useFinishedWork(round: RoundKey) {
  const states = useLoaded(() => loadRoundRow<WorkStates>(round))
  return (list: LaterWorkList, stored: Replacement['before']) => isKept(states.record ?? {}, list, stored)
}

/**
 * Right before a save, the lists of each round that keep their staff, since the work is finished by now. Undefined when
 * nothing is to be saved: nobody could be asked, or the user leaves it at that where the service doesn't say.
 */
export async function keptNow(
  rounds: readonly { round: RoundKey; replaced: readonly Replacement[] }[],
): Promise<LaterWorkList[][] | undefined> {
  const touched = rounds.map(({ replaced }) => replaced.filter(takesSomebodyOff).map(({ list }) => list))
  const found = await Promise.all(
    rounds.map(async ({ round }, place) =>
      touched[place]!.length ? unlessRefused(await loadRoundRow<WorkStates>(round)) : undefined,
    ),
  )
  if (found.some((result) => result?.ok === false)) {
    toast.warning('没有查到后期工作的进度，请稍后重试')
    return undefined
  }
  const states = found.map((result) => (result?.ok ? result.data : {}))
  const question = '没有查到后期工作是否已完成。已完成的工作更换人员后，业绩会记到新的人员名下，确定更换吗？'
  if (states.includes(null) && !(await ask(question))) return undefined
  return touched.map((lists, place) => lists.filter((list) => isFinished(states[place] ?? {}, list)))
}
