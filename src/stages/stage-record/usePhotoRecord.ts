import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { stageIs, stageState } from '@/common/order-lists'
import { isShot, loadRound, mayReopen, type ClerkEntry } from '@/common/rounds'
import { signedInUser } from '@/common/session'
import type { ImportingStage } from '../stages'
import { isSameStaff } from './newerStaff'
import {
  arrangementsAt,
  decidingOf,
  mainIdOf,
  recordDefinitions,
  recordedAt,
  sharesAutomatically,
  staffOf,
  staffOfSpot,
  withoutLaterDays,
  type SpotArrangement,
} from './recordRules'
import type { ArrangedStaff, RecordedRound, StageCrew, StageResult } from './stageRecord'
import { loadArrangedStaff, loadShareSettings, loadSpots, type Spot } from './stageRecord.api'

/** The record of a stage's photos: as it was arranged, or as it was typed `earlier`, where nobody has changed it since. */
export function usePhotoRecord(
  stage: ImportingStage,
  row: RecordedRound,
  earlier?: { result: StageResult; arranged: ArrangedStaff },
) {
  const definition = recordDefinitions[stage.key]
  const lists = Object.keys(definition.crew) as StageCrew[]
  const isShooting = 'isShooting' in stage
  const { clerkId, clerkName, storeId, storePhone } = signedInUser()
  const user = { clerkId, clerkName, name: clerkName, phone: storePhone, storeId }
  const orUser = (clerks: ClerkEntry[] | null | undefined) => (clerks?.length ? clerks : [user])

  const form = reactive<StageResult>({
    [stage.status]: stageState.done,
    arrangeId: row.arrangeId,
    photoId: row.photoId ?? '',
    isAutoAchievement: 1,
    synchroni: '',
    remark: '',
    imgUrl: '',
    ...(isShooting && { scenicName: '', isAllOk: '1' }),
    ...earlier?.result,
    ...(stageIs(row[stage.status], 'done') && { [stage.status]: stageState.done }),
  })

  const spots = shallowRef<Spot[]>([])
  /** Undefined where they couldn't be loaded. */
  const arrangements = shallowRef<SpotArrangement[]>()
  const arrangementsOfSpot = computed(() => arrangementsAt(form.scenicName ?? '', arrangements.value ?? []))

  /** As far as it is known. */
  const arranged = shallowRef<ArrangedStaff>({})
  /** The user stands in for the first post. */
  function takeStaff(now: ArrangedStaff, typed?: typeof earlier) {
    arranged.value = now
    for (const [place, list] of lists.entries())
      if (!typed || !isSameStaff(now[list], typed.arranged[list]))
        form[list] = place ? (now[list] ?? []) : orUser(now[list])
  }

  function chooseSpot(name: string) {
    const before = decidingOf(arrangementsOfSpot.value).latest
    form.scenicName = name
    const { lead, latest } = decidingOf(arrangementsOfSpot.value)
    // somebody may be arranged without our knowing: neither the user nor an empty list takes their place
    if (arrangements.value) takeStaff(staffOfSpot(arrangementsOfSpot.value))
    if (lead) arranged.value = staffOfSpot([lead]) // which the record belongs to
    form.photoId = lead?.photoArrange.id ?? spots.value.find(({ scenicName }) => scenicName === name)?.photoId ?? ''
    form.isAllOk = '1'
    // what came with the other spot goes with it; what the user wrote stays
    for (const note of ['remark', 'imgUrl'] as const)
      if (!form[note] || form[note] === before?.[note]) form[note] = latest?.[note] ?? ''
  }

  /** False where a part of it couldn't be loaded. */
  async function loadShooting() {
    const [found, round] = await Promise.all([loadSpots(row), loadRound(row)])
    if (found.ok) spots.value = found.data
    if (round.ok) arrangements.value = withoutLaterDays(round.data.scenicPhotoArrangeInfos, row.photoId)
    const now = recordedAt(earlier ? form : row, arrangements.value ?? [])
    const first = spots.value.find(({ scenicName }) => scenicName === now.spot) ?? spots.value[0]
    if (earlier && now.arrangements.length) {
      Object.assign(form, now.moved)
      takeStaff(staffOfSpot(now.arrangements), earlier)
    } else if (first && (!earlier || arrangements.value)) chooseSpot(first.scenicName)
    return found.ok && round.ok
  }

  async function loadStaff() {
    const found = await loadArrangedStaff(row)
    if (found.ok) takeStaff(found.data ?? {}, earlier)
    return found.ok
  }

  const hasAutomaticShares = ref(false)
  void loadShareSettings().then((settings) => {
    hasAutomaticShares.value = settings.ok && sharesAutomatically(settings.data ?? [], definition)
  })

  /** Whether the user is among those of the first post, who have done the stage's own work. */
  const hasUser = computed(() => (form[lists[0]!] ?? []).some((clerk) => clerk.clerkId === clerkId))
  const addUser = () => (form[lists[0]!] = [...(form[lists[0]!] ?? []), user])

  const isFinished = computed(() =>
    isShooting
      ? isShot(decidingOf(arrangementsOfSpot.value).lead?.photoArrange ?? {})
      : stageIs(row[stage.status], 'done'),
  )

  const staysDone = computed(() => isFinished.value && !mayReopen(stage.key))
  watch(
    staysDone,
    (stays) => {
      if (stays) form[stage.status] = stageState.done
    },
    { immediate: true },
  )

  const result = (): StageResult => ({
    ...form,
    ...staffOf(form, lists, isShooting ? Number : Boolean, (list) => [...(arranged.value[list] ?? []), user]),
    ...(isShooting && {
      photographerId: mainIdOf(form.photographerClerks),
      dresserId: mainIdOf(form.dresserClerks),
      guidanceId: mainIdOf(form.guidanceClerks),
    }),
  })

  const load = isShooting ? loadShooting : loadStaff
  const arrangedStaff = () =>
    Object.fromEntries(lists.map((list) => [list, arranged.value[list] ?? []])) as ArrangedStaff
  const staff = { arranged, isFinished, staysDone, hasUser, addUser, arrangedStaff }
  return { form, isShooting, spots, arrangementsOfSpot, chooseSpot, hasAutomaticShares, load, result, ...staff }
}
