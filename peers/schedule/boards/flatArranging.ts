import { stageStates } from '../../../facts/orders'
import { appointmentTypes, scheduleTypes } from '../../../facts/schedule'
import { boardPages } from '../../common/callers'
import { findRound, orderGone } from '../../common/orders/findOrders'
import { factsOf, hostsOf } from '../../common/orders/orderRow'
import { changeStage, keyOf, staffOf, type Round } from '../../common/orders/records'
import { beyondDeadline, bookAppointment, bookShooting, isOtherTime, whyNotBookable } from '../../common/schedule/book'
import { isOpen, shotWith } from '../../common/schedule/meantSpot'
import { dayOf, momentOf } from '../../kernel/days'
import { ok, refuse, route, type Answer, type Call, type Fields } from '../../kernel/endpoint'
import { crewWith, ledBy, whyNotReplaced } from '../arranging'
import { clashesOf } from '../clashes'

// What the day tables save: one person for each task. They are whole forms: a missing field was emptied.

const deskTasks = ['beginner', 'refiner', 'designer'] as const

/** What is sent of the work after the shooting. A selection at the guest's home takes no place in the store. */
function laterWorkIn(call: Call, round: Readonly<Round>, atHome = '') {
  const stored = factsOf(call, round).selection
  const start = momentOf(call.body.selectDate)
  const time = { start, end: call.body.selectEndDate }
  const isMoved = isOtherTime(time, stored && { start: stored.arrangeStartDate, end: stored.arrangeEndDate })
  const wish = {
    ...keyOf(round),
    type: scheduleTypes.select,
    storeId: stored?.arrangeStoreId ?? round.stages.select.storeId,
    ...time,
    isUseSchedule: isMoved ? Number(start !== atHome) : stored?.isUseSchedule,
  }
  const isNewDay = dayOf(start) !== dayOf(stored?.arrangeStartDate ?? '')
  const { stages } = round
  const hosts = hostsOf(stages.select.clerks, stored)
  const isOtherHost = hosts[0]?.clerkId !== (Number(call.body.selectId) || undefined)
  const staff = {
    beginner: ledBy(call, call.body.beginnerId, stages.beginner.clerks),
    refiner: ledBy(call, call.body.refinerId, stages.refiner.clerks),
    designer: ledBy(call, call.body.designerId, stages.designer.clerks),
    ...(isOtherHost && { select: ledBy(call, call.body.selectId) }),
  }
  const refusal =
    whyNotReplaced(call, round, staff) ??
    (isMoved ? (isNewDay && beyondDeadline(call, wish)) || whyNotBookable(call, wish) : undefined)
  return { stored, wish, isMoved, hosts, staff, refusal }
}

function saveLaterWork(call: Call, round: Readonly<Round>, sent: ReturnType<typeof laterWorkIn>): Answer {
  const { stored, wish, isMoved, hosts, staff } = sent
  if (isMoved || (stored && staff.select)) {
    const arrangeClerks = staff.select ?? [...hosts]
    const appointment = { ...stored, ...keyOf(round), type: appointmentTypes.select, arrangeClerks }
    const refusal = bookAppointment(call, appointment, wish)
    if (refusal) return refusal
  }
  if (staff.select) changeStage(call, round.id, 'select', { clerks: staff.select })
  for (const task of deskTasks)
    changeStage(call, round.id, task, { clerks: staff[task], planned: momentOf(call.body[`${task}Date`]) })
  return ok(null, '保存成功')
}

function saveHomeVisit(call: Call, round: Readonly<Round>) {
  const sent = (call.body.photoArranges ?? {}) as Fields
  const spots = call.collection('arrangements').where(keyOf(round))
  const spot = spots.find(({ id }) => id === Number(sent.id))
  if (!spot) return refuse('该拍摄安排不存在或已删除')
  const team = call.collection('doorTeams').find(sent.teamId)
  if (Number(sent.teamId) > 0 && team?.storeId !== spot.photoStoreId) return refuse('该上门团队不存在或已删除')
  const laterWork = laterWorkIn(call, round, momentOf(sent.photographerDate))
  if (laterWork.refusal) return laterWork.refusal

  const time = { start: sent.photographerDate, end: sent.photographerEndDate, heedsDeadline: true }
  const leaders = { photographer: sent.photographerId, dresser: sent.dresserId, guidance: sent.guidanceId }
  // the team comes once for all spots of a visit
  for (const one of isOpen(spot) ? shotWith(spots, spot) : []) {
    const own = one === spot && { studioId: Number(sent.studioId) || ('' as const) }
    const visit = { ...one, ...own, teamId: team?.id ?? ('' as const), ...crewWith(call, leaders, spot, one) }
    const refusal = bookShooting(call, visit, time)
    if (refusal) return refusal
  }
  return saveLaterWork(call, round, laterWork)
}

const roundRoute = (path: string, answer: (call: Call, round: Readonly<Round>) => Answer) =>
  route('post', `arrange/${path}`, boardPages, (call) => {
    const round = findRound(call, call.body)
    return round ? answer(call, round) : orderGone
  })

export const flatArrangingEndpoints = [
  roundRoute('checkArrangeClerkTime', (call, round) => {
    const clashes = [...deskTasks, 'select' as const]
      .filter((task) => round.stages[task].status !== stageStates.done)
      .flatMap((task) =>
        clashesOf(call, staffOf(call, [{ clerkId: call.body[`${task}Id`] }]), call.body[`${task}Date`], '', round),
      )
    return clashes.length ? refuse([...new Set(clashes)].join('；')) : ok()
  }),
  roundRoute('updateOrderArrange', (call, round) => {
    const laterWork = laterWorkIn(call, round)
    return laterWork.refusal ?? saveLaterWork(call, round, laterWork)
  }),
  roundRoute('updateAiyingArrange', saveHomeVisit),
]
