import { stageStates, workLists } from '../../facts/orders'
import { appointmentTypes } from '../../facts/schedule'
import { arrangers } from '../common/callers'
import { logOperation } from '../common/operationLog'
import { findRound, orderGone } from '../common/orders/findOrders'
import { changeStage, keyOf, staffOf, type Round, type StageName, type Staff } from '../common/orders/records'
import type { Caller } from '../common/organisation/access'
import { bookAppointment, bookShooting, stageOfAppointment, type SentTime } from '../common/schedule/book'
import { crewPosts, type Arrangement } from '../common/schedule/records'
import { stayingOf } from '../common/stages/stayingOf'
import { dayOf, momentOf, today } from '../kernel/days'
import { ok, refuse, route, type Call, type Fields } from '../kernel/endpoint'
import type { Studio } from '../kernel/records'
import { laterStages, pickupOf, plannedFields, staffLists, type PlannedStage } from './arrangedRound'
import { clashesOf, clashReply } from './clashes'

type SentStaff = { clerkId?: unknown }[] | undefined

const idOf = (sent: unknown) => (Number(sent) > 0 ? Number(sent) : '')

/** Where a form has one person for a post: a list whose main one stays is kept whole. */
export const ledBy = (studio: Studio, clerkId: unknown, stored: Staff[] = []) =>
  stored[0]?.clerkId === Number(clerkId) ? stored : staffOf(studio, [{ clerkId }])

const workNames: Record<keyof typeof workLists, string> = {
  beginner: '初修',
  select: '选片',
  refiner: '精修',
  lookRefiner: '精修看版',
  designer: '设计',
  lookDesigner: '设计看版',
}

const idsOf = (staff: readonly Staff[] = []) => staff.map(({ clerkId }) => clerkId).join()
export const isSameStaff = (one: readonly Staff[] | undefined, other: readonly Staff[]) => idsOf(one) === idsOf(other)

/** What the customer has sent back there goes to whoever mends it. */
const looks: Partial<Record<keyof typeof workLists, 'lookRefiner' | 'lookDesigner'>> = {
  refiner: 'lookRefiner',
  designer: 'lookDesigner',
}
const toRepair = 2

/** The refusal, if somebody who has done their work, and is paid for it, would have to go. */
export function whyNotReplaced(
  call: Caller,
  { stages }: Readonly<Round>,
  planned: Partial<Record<StageName, readonly Staff[]>>,
) {
  const isDone = (work: keyof typeof workLists) =>
    stages[work].status === stageStates.done && stages[looks[work] ?? work].status !== toRepair
  const taken = (Object.keys(workLists) as (keyof typeof workLists)[]).find(
    (work) =>
      planned[work] &&
      isDone(work) &&
      stayingOf(call, `${workLists[work]}_resetStatus`, stages[work].clerks, planned[work]).length,
  )
  return taken && refuse(`${workNames[taken]}已完成，不能更换人员`)
}

type Leaders = Record<'photographer' | 'dresser' | 'guidance', unknown>

/** The crew of a spot that is shot with the meant one: who was replaced there is replaced here, everybody else stays. */
export function crewWith(studio: Studio, leaders: Leaders, meant?: Arrangement, spot?: Arrangement) {
  const crew = (Object.keys(leaders) as (keyof Leaders)[]).map((post) => {
    const list = `${post}Clerks` as const
    const isLedAlike = !spot || spot[list][0]?.clerkId === meant?.[list][0]?.clerkId
    return [list, isLedAlike ? ledBy(studio, leaders[post], spot?.[list]) : spot[list]]
  })
  return Object.fromEntries(crew) as Pick<Arrangement, `${keyof Leaders}Clerks`>
}

/** The photo control sends lists of staff around a `photoArrange`; the day tables send it flat, with single ids. */
function readShooting(call: Call) {
  const { body } = call
  const sent = (body.photoArrange ?? body) as Fields
  const stored = call.collection('arrangements').find(sent.id)
  const fields: Partial<Arrangement> = { studioId: idOf(sent.studioId) }
  if (body.photoArrange) {
    for (const list of staffLists) fields[list] = staffOf(call, body[list] as SentStaff)
    Object.assign(fields, { teamId: idOf(sent.teamId), address: sent.address ?? '', remark: sent.remark ?? '' })
  } else {
    for (const post of ['photographer', 'dresser', 'guidance'] as const)
      fields[`${post}Clerks`] = ledBy(call, sent[`${post}Id`], stored?.[`${post}Clerks`])
  }
  const time: SentTime = {
    start: body.photoArrange ? sent.photographerStartDate : sent.photographerDate,
    end: sent.photographerEndDate,
    storeId: sent.photoStoreId,
    isUseSchedule: sent.isUseSchedule,
  }
  const scenicId = idOf(sent.scenicId2) || idOf(sent.scenicId)
  const spot = scenicId !== stored?.scenicId && call.collection('spots').find(scenicId)
  if (spot) {
    const { scenicName, type, level } = spot
    const scenicType = call.collection('spotCategories').find(spot.scenicTypeId)?.scenicType ?? ''
    Object.assign(fields, { scenicId, scenicName, scenicType, type, level })
  }
  return { sent, stored, fields, time }
}

const shootingGone = refuse('该拍摄安排不存在或已删除')
const alreadyShot = refuse('订单已拍摄')

/** Saves of what is arranged for a round. They are whole forms: a missing field was emptied. */
export const arrangingEndpoints = [
  route('post', 'arrange/checkPhotoClerkTime', arrangers, (call) => {
    const { sent, fields, time } = readShooting(call)
    const round = findRound(call, sent)
    if (!round) return orderGone
    const crew = crewPosts.flatMap((post) => fields[`${post}Clerks`] ?? [])
    return ok(clashReply(clashesOf(call, crew, time.start, time.end, round)))
  }),
  route('post', 'arrange/updatePhotoArrange', arrangers, (call) => {
    const { sent, stored, fields, time } = readShooting(call)
    const round = findRound(call, sent)
    if (!round) return orderGone
    if (sent.id && (stored?.orderId !== round.orderId || stored.growNum !== round.growNum)) return shootingGone
    if (stored?.photographerStatus === stageStates.done) return alreadyShot
    return (
      bookShooting(call, { ...stored, ...keyOf(round), ...fields }, { ...time, heedsDeadline: true }) ??
      ok(null, '摄控保存成功')
    )
  }),
  route('post', 'arrange/deleteScenicPhotoArrange', arrangers, (call) => {
    const spots = call.collection('arrangements')
    const spot = spots.find(call.body.photoId)
    if (!spot || !findRound(call, spot)) return shootingGone
    if (spot.photographerStatus === stageStates.done) return alreadyShot
    if (spots.where(keyOf(spot)).length === 1) return refuse('至少需要保留一条拍摄安排')
    spots.remove(spot.id)
    return ok(null, '删除成功')
  }),

  route('post', 'arrange/checkLookScheduleClerkTime', arrangers, (call) => {
    const { body } = call
    const round = findRound(call, body)
    if (!round) return orderGone
    const staff = staffOf(call, body.arrangeClerks as SentStaff)
    return ok(clashReply(clashesOf(call, staff, body.arrangeStartDate, body.arrangeEndDate, round)))
  }),
  route('post', 'arrange/saveOrderArrangeSub', arrangers, (call) => {
    const { body } = call
    const round = findRound(call, body)
    const type = Number(body.type)
    if (!round) return orderGone
    if (!stageOfAppointment[type] || type === appointmentTypes.pickup) return refuse('档期类型不正确')
    const stored = call
      .collection('appointments')
      .where({ ...keyOf(round), type })
      .find(({ id }) => id === Number(body.id))
    if (body.id && !stored) return refuse('该档期不存在或已删除')
    const appointment = {
      ...stored,
      ...keyOf(round),
      type,
      arrangeClerks: staffOf(call, body.arrangeClerks as SentStaff),
    }
    const { arrangeStartDate: start, arrangeEndDate: end, arrangeStoreId: storeId, isUseSchedule } = body
    return (
      bookAppointment(call, appointment, { start, end, storeId, isUseSchedule, heedsDeadline: true }) ??
      ok(null, '保存成功')
    )
  }),
  route('post', 'sorvane/hairpiece/updatePickUp', [...arrangers, '/pickUp'], (call) => {
    const { body } = call
    const round = findRound(call, body)
    if (!round) return orderGone
    // the pickup screen books a way, the photo control the staff
    const isByStaff = Number(body.operateType) !== 0
    const arrangeClerks = staffOf(call, body.takedClerks as SentStaff)
    const own = isByStaff ? { arrangeClerks } : { deliveryWay: String(body.deliveryWay ?? '') }
    const pickup = { ...pickupOf(call, round), ...keyOf(round), type: appointmentTypes.pickup, ...own }
    const before = pickupOf(call, round)?.arrangeStartDate ?? ''
    const day = dayOf(momentOf(body.bookingPickUp))
    if (!isByStaff && day && day < today() && day !== dayOf(before)) return refuse('取件时间不能早于今天')
    const refusal = bookAppointment(call, pickup, { start: body.bookingPickUp, storeId: body.takedStoreId })
    if (refusal) return refusal
    const booked = momentOf(body.bookingPickUp).slice(0, 16)
    const time = booked ? `预约取件时间：${booked}` : before && '取消预约取件'
    const content = [time, own.deliveryWay && `取件方式：${own.deliveryWay}`].filter(Boolean).join('，')
    if (content) logOperation(call, round, { actionId: 158, content })
    // who has handed the order over stays on record
    if (isByStaff && round.stages.taked.status !== stageStates.done)
      changeStage(call, round.id, 'taked', { clerks: arrangeClerks })
    return ok(null, '保存成功')
  }),
  route<Fields & { orderArrangeControl?: Fields }>('post', 'arrange/updateOrderArrangeControl', arrangers, (call) => {
    const { body } = call
    const control = body.orderArrangeControl ?? {}
    const round = findRound(call, control)
    if (!round) return orderGone
    // lists that were emptied are sent; a missing one isn't meant
    const sent = laterStages.filter((stage) => body[`${stage}Clerks`])
    const planned: Partial<Record<(typeof laterStages)[number], Staff[]>> = Object.fromEntries(
      sent.map((stage) => [stage, staffOf(call, body[`${stage}Clerks`] as SentStaff)]),
    )
    const refusal = whyNotReplaced(call, round, planned)
    if (refusal) return refusal
    for (const stage of laterStages) {
      const clerks = planned[stage]
      const field = plannedFields[stage as PlannedStage]
      changeStage(call, round.id, stage, {
        ...(clerks && { clerks }),
        ...(field && { planned: momentOf(control[field]) }),
      })
    }
    return ok(null, '保存成功')
  }),
]
