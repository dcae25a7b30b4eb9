import { stageStates } from '../../facts/orders'
import { photoStages } from '../../facts/photos'
import { findRound, orderGone } from '../common/orders/findOrders'
import { changeStage, keyOf, mvPosts, roundOf, staffOf, type Round, type Staff } from '../common/orders/records'
import { allowed, notAllowed } from '../common/organisation/access'
import { meantSpot, shotWith } from '../common/schedule/meantSpot'
import { crewPosts, type Arrangement, type CrewPost } from '../common/schedule/records'
import { addRemark } from '../common/stages/remarks'
import { stayingOf } from '../common/stages/stayingOf'
import { dayOf } from '../kernel/days'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { momentText } from '../kernel/moments'
import { allocate } from '../payments/allocate'
import { isClosed, looks } from './looks'
import { importers, stageRight } from './menu'

const retouchStages = ['beginner', 'refiner', 'designer'] as const
type Retouch = (typeof retouchStages)[number]
type Post = CrewPost | Retouch | (typeof mvPosts)[number]
type Code = number | string
type SentStaff = { clerkId?: unknown }[] | null | undefined

/** What staff record of a stage, with or without an import. Whatever it doesn't name stays as it is. */
export type StageResult = {
  orderId?: Code
  growNum?: Code
  /** One of `photoStages`. */
  status?: Code
  /** The spot that was shot; without it, all of the round. */
  photoId?: Code
  /** The status goes to the spot's other arrangements too. */
  isAllOk?: Code | boolean
  isAutoAchievement?: Code
  remark?: string
  imgUrl?: string
} & Partial<Record<`${'photographer' | 'mv' | Retouch}Status`, Code>> &
  Partial<Record<`${Post}Clerks`, SentStaff>>

const stateOf = (sent: Code | undefined) => Object.values(stageStates).find((state) => String(state) === String(sent))

/** A stage that was done already keeps its time. */
const finishOf = (status: number, before: string) => (status === stageStates.done ? before || momentText() : '')

/** Others only join whoever stays with finished work. */
function staffFor(call: Call<unknown>, result: StageResult, sent: SentStaff, before: Staff[], isDone: boolean) {
  const staff = staffOf(call, sent)
  return isDone ? [...stayingOf(call, stageRight(result.status, 'resetStatus'), before, staff), ...staff] : staff
}

function staffIn<Known extends Partial<Record<`${Post}Clerks`, Staff[]>>>(
  call: Call<unknown>,
  result: StageResult,
  posts: readonly Post[],
  before: Known,
  isDone: boolean,
) {
  const named = posts.map((post) => `${post}Clerks` as const).filter((list) => result[list])
  return Object.fromEntries(
    named.map((list) => [list, staffFor(call, result, result[list], before[list] ?? [], isDone)]),
  )
}

function applyShooting(call: Call<unknown>, round: Readonly<Round>, result: StageResult) {
  const arrangements = call.collection('arrangements')
  const spots = arrangements.where(keyOf(round))
  const named = spots.find(({ id }) => id === Number(result.photoId))
  const meant = named ? [named] : shotWith(spots, meantSpot(spots))
  /** The same spot was arranged again; another day that is still to come isn't over with this one. */
  const isOverToo = ({ scenicName, photographerStartDate }: Arrangement) =>
    Number(result.isAllOk) &&
    scenicName === named?.scenicName &&
    dayOf(photographerStartDate) <= dayOf(named.photographerStartDate)
  for (const spot of spots) {
    const isMeant = meant.includes(spot)
    if (!isMeant && !isOverToo(spot)) continue
    const photographerStatus = stateOf(result.photographerStatus) ?? spot.photographerStatus
    arrangements.patch(spot.id, {
      photographerStatus,
      finished: finishOf(photographerStatus, spot.finished),
      ...(isMeant && staffIn(call, result, crewPosts, spot, spot.photographerStatus === stageStates.done)),
    })
  }
}

function applyRetouch(call: Call<unknown>, round: Readonly<Round>, result: StageResult, name: Retouch) {
  const before = round.stages[name]
  const status = stateOf(result[`${name}Status`]) ?? before.status
  const clerks = result[`${name}Clerks`]
  changeStage(call, round.id, name, {
    status,
    started: status === stageStates.waiting ? '' : before.started || momentText(),
    finished: finishOf(status, before.finished),
    ...(clerks && { clerks: staffFor(call, result, clerks, before.clerks, before.status === stageStates.done) }),
  })
}

function noteRemark(call: Call<unknown>, round: Readonly<Round>, { status, remark = '', imgUrl = '' }: StageResult) {
  if (!remark && !imgUrl) return
  // remarks count their steps from 1
  const note = { ...keyOf(round), status: String(Number(status) + 1), content: remark, imgUrl }
  if (!call.collection('stageRemarks').where(note).length) addRemark(call, note)
}

/**
 * Writes the result of a stage or, where it has an `mvStatus`, that of the round's film: state, finish time, staff,
 * remark and shares. The same result a second time changes nothing. The caller has made sure that the round is the
 * user's to change.
 */
export function applyResult(call: Call<unknown>, result: StageResult) {
  const round = roundOf(call, result)!
  const stage = Number(result.status)
  const retouch = retouchStages.find((name) => photoStages[name] === stage)
  const mvStatus = stateOf(result.mvStatus)
  if (mvStatus !== undefined) {
    call.collection('rounds').patch(round.id, {
      mvStatus,
      mv: { ...round.mv, ...staffIn(call, result, mvPosts, round.mv, round.mvStatus === stageStates.done) },
    })
  } else if (retouch) applyRetouch(call, round, result, retouch)
  else if (stage === photoStages.shooting) applyShooting(call, round, result)
  else return
  noteRemark(call, round, result)
  if (Number(result.isAutoAchievement ?? 1))
    allocate(call, round, mvStatus === undefined && retouch ? retouch : 'shooting')
}

/** Why the user can't record that stage of that round, if anything stands against it. */
export function refusalOfResult(call: Call<unknown>, result: StageResult) {
  const right = stageRight(result.status, 'import')
  if (!right) return refuse('没有这个流程')
  if (!allowed(call, right)) return notAllowed()
  return findRound(call, result) ? undefined : orderGone
}

/** Why no photos can be imported any more. Those that are on their way when a look ends still arrive. */
export function refusalOfImport(call: Call<unknown>, sent: StageResult) {
  const refusal = refusalOfResult(call, sent)
  const look = looks.find(({ stage }) => stage === Number(sent.status))
  if (refusal || !look || !isClosed(roundOf(call, sent)!, look)) return refusal
  return allowed(call, 'exquisiteRepair_refiner_import') ? undefined : refuse('看版已结束，不可继续导入')
}

export const resultEndpoints = [
  route<StageResult>('post', 'imgServer/updateOrderArrange', importers, (call) => {
    // nor does anybody join work that the customer has accepted, with or without photos
    const refusal = refusalOfImport(call, call.body)
    if (refusal) return refusal
    if ((call.body.remark ?? '').length > 300) return refuse('备注最多300字')
    applyResult(call, call.body)
    return ok()
  }),
]
