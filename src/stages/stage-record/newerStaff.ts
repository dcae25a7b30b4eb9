/* What was typed on this computer some time ago gives way to what colleagues have arranged and finished since. */
import { stageIs, stageState } from '@/common/order-lists'
import { loadRound, withMain, type ClerkEntry } from '@/common/rounds'
import { toast } from '@/core/feedback'
import type { Recorded } from '../imports/batch/importBatch'
import { loadStageNow } from '../imports/imports.api'
import { stages, type ImportingStage } from '../stages'
import { filmCrewTitles, mainIdOf, recordDefinitions, staffOfSpot, withoutLaterDays } from './recordRules'
import type { ArrangedStaff, RecordedRound, StageResult } from './stageRecord'
import { loadArrangedStaff, loadFilm } from './stageRecord.api'

const idsOf = (clerks: ClerkEntry[] | null | undefined) => (clerks ?? []).map(({ clerkId }) => clerkId).join()
export const isSameStaff = (one: ClerkEntry[] | null | undefined, other: ClerkEntry[] | null | undefined) =>
  idsOf(one) === idsOf(other)

type RecordToSave = Recorded & { stage: ImportingStage['key']; row: Omit<RecordedRound, 'arrangeId'> }

/** The photos of a shooting come from spots, each with a crew of its own. */
const isOfSpot = (plan: RecordToSave): plan is RecordToSave & { media: 'photos' } =>
  plan.media === 'photos' && plan.stage === stages.takePhotos.key

/** Who is arranged for the recorded work by now, as far as that can be read. */
async function loadStaffNow(plan: RecordToSave): Promise<ArrangedStaff | undefined> {
  if (isOfSpot(plan)) {
    const round = await loadRound(plan.row)
    if (!round.ok) return undefined
    const spots = withoutLaterDays(round.data.scenicPhotoArrangeInfos, plan.result.photoId)
    return staffOfSpot(plan.result.scenicName ?? '', spots)
  }
  const load = plan.media === 'videos' ? loadFilm : loadArrangedStaff
  const arranged = await load(plan.row)
  return arranged.ok ? (arranged.data ?? {}) : undefined
}

const without = (clerks: ClerkEntry[], others: ClerkEntry[]) =>
  clerks.filter(({ clerkId }) => !others.some((other) => other.clerkId === clerkId))

/** The staff of now, with whom the user has added and without whom they have taken out: two may each have done a half. */
function joinedStaff(now: ClerkEntry[], arranged: ClerkEntry[], typed: ClerkEntry[]) {
  const kept = without(now, without(arranged, typed))
  return withMain([...kept, ...without(without(typed, arranged), kept)], Number, [...now, ...typed])
}

/** The main one of such a list is sent by id, too. */
const mainIds = {
  photographerClerks: 'photographerId',
  dresserClerks: 'dresserId',
  guidanceClerks: 'guidanceId',
} as const
const isWithMainId = (list: string): list is keyof typeof mainIds => list in mainIds

/** The typed result with what colleagues have changed of its staff since, and the titles of the lists that are theirs now. */
function joinedResult(plan: RecordToSave, staffNow: ArrangedStaff) {
  const result: ArrangedStaff & Partial<StageResult> = { ...plan.result }
  const titles: Partial<Record<string, string>> = { ...recordDefinitions[plan.stage].crew, ...filmCrewTitles }
  const keptTitles: string[] = []
  for (const list of Object.keys(titles) as (keyof ArrangedStaff)[]) {
    const typed = result[list]
    if (!typed || isSameStaff(staffNow[list], plan.arranged[list])) continue
    const now = staffNow[list] ?? []
    const joined = joinedStaff(now, plan.arranged[list] ?? [], typed)
    if (!isSameStaff(joined, typed)) keptTitles.push(titles[list]!)
    result[list] = joined
    if (isOfSpot(plan) && isWithMainId(list)) result[mainIds[list]] = mainIdOf(joined)
  }
  return { result, keptTitles }
}

/** The record as its result may be saved now. `tells` names to the user what colleagues have changed of it. */
export async function sparingNewer<Typed extends RecordToSave>(plan: Typed, { tells = false } = {}): Promise<Typed> {
  const { status } = stages[plan.stage]
  const [staffNow, stageNow] = await Promise.all([loadStaffNow(plan), loadStageNow(plan.row)])
  const { result, keptTitles } = joinedResult(plan, staffNow ?? plan.arranged)
  if (tells && keptTitles.length) toast.info(`同事刚修改了${keptTitles.join('、')}，已为您保留`, { isCarriedOn: true })

  const row = { ...plan.row, ...(stageNow && { [status]: stageNow[status] }) }
  const isFinishedSince = stageIs(row[status], 'done') && !stageIs(plan.row[status], 'done')
  // nobody takes back what a colleague has finished
  if (plan.media === 'photos' && isFinishedSince) result[status] = stageState.done
  return { ...plan, row, result } as Typed
}
