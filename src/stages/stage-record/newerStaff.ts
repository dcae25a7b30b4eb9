/* What was typed on this computer some time ago gives way to what colleagues have arranged and finished since. */
import { mvStates, stageIs, stageState } from '@/common/order-lists'
import { isShot, loadRound, mayReopen, stayingOf, withMain, type ClerkEntry } from '@/common/rounds'
import { toast } from '@/core/feedback'
import type { Recorded } from '../imports/batch/importBatch'
import { loadStageNow } from '../imports/imports.api'
import { stages, type ImportingStage } from '../stages'
import {
  decidingOf,
  filmCrewTitles,
  mainIdOf,
  recordDefinitions,
  recordedAt,
  staffOfSpot,
  withoutLaterDays,
} from './recordRules'
import type { ArrangedStaff, RecordedRound, StageResult } from './stageRecord'
import { loadArrangedStaff, loadFilm } from './stageRecord.api'

const idsOf = (clerks: ClerkEntry[] | null | undefined) => (clerks ?? []).map(({ clerkId }) => clerkId).join()
export const isSameStaff = (one: ClerkEntry[] | null | undefined, other: ClerkEntry[] | null | undefined) =>
  idsOf(one) === idsOf(other)

type RecordToSave = Recorded & { stage: ImportingStage['key']; row: Omit<RecordedRound, 'arrangeId'> }

/** The photos of a shooting come from spots, each with a crew of its own. */
const isOfSpot = (plan: RecordToSave): plan is RecordToSave & { media: 'photos' } =>
  plan.media === 'photos' && plan.stage === stages.takePhotos.key

interface WorkNow {
  staff: ArrangedStaff
  moved?: Partial<StageResult>
  /** Of a spot and of the MV: the others are finished as their stage is. */
  isFinished?: boolean
}

/** Who is arranged for the recorded work by now, as far as that can be read. */
async function loadWorkNow(plan: RecordToSave): Promise<WorkNow | undefined> {
  const { row } = plan
  if (isOfSpot(plan)) {
    const round = await loadRound(row)
    if (!round.ok) return undefined
    const all = withoutLaterDays(round.data.scenicPhotoArrangeInfos, plan.result.photoId)
    const { arrangements, moved } = recordedAt(plan.result, all)
    const { lead } = decidingOf(arrangements)
    return lead && { staff: staffOfSpot(arrangements), moved, isFinished: isShot(lead.photoArrange) }
  }
  if (plan.media === 'videos') {
    const film = await loadFilm(row)
    return film.ok ? { staff: film.data ?? {}, isFinished: mvStates.is(film.data?.mvStatus, 'done') } : undefined
  }
  const arranged = await loadArrangedStaff(row)
  return arranged.ok ? { staff: arranged.data ?? {} } : undefined
}

const without = (clerks: ClerkEntry[], others: ClerkEntry[]) =>
  clerks.filter(({ clerkId }) => !others.some((other) => other.clerkId === clerkId))

/** The staff of now, with whom the user has added and without whom they have taken out: two may each have done a half. */
function joinedStaff(now: ClerkEntry[], arranged: ClerkEntry[], typed: ClerkEntry[]) {
  const kept = without(now, without(arranged, typed))
  return [...kept, ...without(without(typed, arranged), kept)]
}

/** The main one of such a list is sent by id, too. */
const mainIds = {
  photographerClerks: 'photographerId',
  dresserClerks: 'dresserId',
  guidanceClerks: 'guidanceId',
} as const
const isWithMainId = (list: string): list is keyof typeof mainIds => list in mainIds

/**
 * The typed result with what colleagues have changed of its staff since, and with whoever stays with finished work; and the
 * titles of the lists that are colleagues' now.
 */
function joinedResult(plan: RecordToSave, { staff: staffNow, moved, isFinished }: WorkNow) {
  const result: ArrangedStaff & Partial<StageResult> = { ...plan.result, ...moved }
  const titles: Partial<Record<string, string>> = { ...recordDefinitions[plan.stage].crew, ...filmCrewTitles }
  const keptTitles: string[] = []
  for (const list of Object.keys(titles) as (keyof ArrangedStaff)[]) {
    const typed = result[list]
    if (!typed) continue
    const now = staffNow[list] ?? []
    const isChanged = !isSameStaff(now, plan.arranged[list])
    const named = isChanged ? joinedStaff(now, plan.arranged[list] ?? [], typed) : typed
    if (!isSameStaff(named, typed)) keptTitles.push(titles[list]!)
    const staying = isFinished ? stayingOf(plan.stage, now, named) : []
    // the first is the main one, who has a share of their own
    const isLed = staying.some(({ clerkId }) => clerkId === now[0]!.clerkId)
    const joined = isLed ? [...staying, ...named] : [...named, ...staying]
    if (isSameStaff(joined, typed)) continue
    result[list] = withMain(joined, isOfSpot(plan) ? Number : Boolean, [...now, ...typed])
    if (isOfSpot(plan) && isWithMainId(list)) result[mainIds[list]] = mainIdOf(joined)
  }
  return { result, keptTitles }
}

/** The record as its result may be saved now. `tells` names to the user what colleagues have changed of it. */
export async function sparingNewer<Typed extends RecordToSave>(plan: Typed, { tells = false } = {}): Promise<Typed> {
  const { status } = stages[plan.stage]
  const [now, stageNow] = await Promise.all([loadWorkNow(plan), loadStageNow(plan.row)])
  const row = { ...plan.row, ...(stageNow && { [status]: stageNow[status] }) }
  const isFinished = stageIs(row[status], 'done')
  const { result, keptTitles } = joinedResult(plan, { staff: plan.arranged, isFinished, ...now })
  if (tells && keptTitles.length) toast.info(`同事刚修改了${keptTitles.join('、')}，已为您保留`, { isCarriedOn: true })

  const isFinishedSince = isFinished && !stageIs(plan.row[status], 'done')
  // nobody takes back what a colleague has finished meanwhile, nor what they may not reset
  if (plan.media === 'videos') Object.assign(result, now?.isFinished && { mvStatus: stageState.done })
  else if (isFinishedSince || ((now?.isFinished ?? isFinished) && !mayReopen(plan.stage)))
    result[status] = stageState.done
  return { ...plan, row, result } as Typed
}
