/* What was typed on this computer some time ago gives way to what colleagues have arranged and finished since. */
import { loadRound, withMain, type ClerkEntry } from '@/common/rounds'
import { toast } from '@/core/feedback'
import type { Recorded } from '../imports/batch/importBatch'
import { loadStageNow } from '../imports/imports.api'
import { stages, type ImportingStage } from '../stages'
import { filmCrewTitles, mainIdOf, recordDefinitions, staffOfSpot } from './recordRules'
import type { ArrangedStaff, RecordedRound, StageResult } from './stageRecord'
import { loadArrangedStaff, loadFilm } from './stageRecord.api'

const idsOf = (clerks: ClerkEntry[] | null | undefined) => (clerks ?? []).map(({ clerkId }) => clerkId).join()
export const isSameStaff = (one: ClerkEntry[] | null | undefined, other: ClerkEntry[] | null | undefined) =>
  idsOf(one) === idsOf(other)

type RecordToSave = Recorded & { stage: ImportingStage['key']; row: Omit<RecordedRound, 'arrangeId'> }

async function loadStaffNow(plan: RecordToSave): Promise<ArrangedStaff | undefined> {
  if (plan.media === 'photos' && plan.stage === stages.takePhotos.key) {
    const round = await loadRound(plan.row)
    return round.ok ? staffOfSpot(plan.result.scenicName ?? '', round.data.scenicPhotoArrangeInfos) : undefined
  }
  const arranged = await (plan.media === 'videos' ? loadFilm : loadArrangedStaff)(plan.row)
  return arranged.ok ? (arranged.data ?? {}) : undefined
}

/** Those of now, with whom the user has added and without whom they have taken out: two may each have done a half. */
function joinedStaff(now: ClerkEntry[], arranged: ClerkEntry[], typed: ClerkEntry[]) {
  const without = (clerks: ClerkEntry[], others: ClerkEntry[]) =>
    clerks.filter(({ clerkId }) => !others.some((other) => other.clerkId === clerkId))
  const kept = without(now, without(arranged, typed))
  return withMain([...kept, ...without(without(typed, arranged), kept)], Number)
}

/** The record as its result may be saved now. `tells` names to the user what colleagues have changed of it. */
export async function sparingNewer<Typed extends RecordToSave>(plan: Typed, { tells = false } = {}): Promise<Typed> {
  const { status } = stages[plan.stage]
  const [staff, now] = await Promise.all([loadStaffNow(plan), loadStageNow(plan.row)])
  const row = { ...plan.row, ...(now && { [status]: now[status] }) }
  const result: ArrangedStaff & Partial<StageResult> = { ...plan.result }
  const titles: Partial<Record<string, string>> = { ...recordDefinitions[plan.stage].crew, ...filmCrewTitles }
  const changed = (Object.keys(titles) as (keyof ArrangedStaff)[]).filter(
    (list) => staff && result[list] && !isSameStaff(staff[list], plan.arranged?.[list]),
  )
  const others: string[] = []
  for (const list of changed) {
    const now = staff![list] ?? []
    const joined = plan.arranged ? joinedStaff(now, plan.arranged[list] ?? [], result[list]!) : now
    if (!isSameStaff(joined, result[list])) others.push(titles[list]!)
    if (isSameStaff(joined, now)) delete result[list]
    else result[list] = joined
    if (plan.media === 'photos' && plan.stage === stages.takePhotos.key)
      for (const post of ['photographer', 'dresser', 'guidance'] as const)
        if (list === `${post}Clerks`) result[`${post}Id`] = mainIdOf(joined)
  }
  if (tells && others.length) toast.info(`同事刚修改了${others.join('、')}，已为您保留`, { isCarriedOn: true })
  // nobody takes back what a colleague has finished
  if (plan.media === 'photos' && Number(row[status]) === 1 && Number(plan.row[status]) !== 1) delete result[status]
  return { ...plan, row, result } as Typed
}
