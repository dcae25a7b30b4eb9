import { scheduleTypes } from '../../facts/schedule'
import type { PlannedSlot } from '../../src/schedule/weekly-slots/plannedSlot'
import { boardPages, storeAdminPage } from '../common/callers'
import { inGroup, outOfReach, reach } from '../common/organisation/access'
import { settingsOf } from '../common/organisation/storeSettings'
import { bookingsOn, plannedSlots, slotOf, slotsOn } from '../common/schedule/places'
import { blankSlot } from '../common/schedule/records'
import { dayAfter, dayOf, daysBetween, momentOf, today, weekdayOf } from '../kernel/days'
import { ok, refuse, route, type Answer, type Call, type Fields } from '../kernel/endpoint'
import { saveForm } from '../kernel/lists'
import type { Studio } from '../kernel/records'

type Slot = typeof blankSlot & { id?: unknown }
/** The slots of one kind in one store. */
interface Plan {
  storeId: number
  type: number
}

const weekdays = '1234567'.split('')
/** The operator's list of stores leads to the page of each. */
const planners = [...boardPages, '/ownStore', storeAdminPage]
const rangeOf = (slot: Slot) => `${slot.serviceStartTime}-${slot.serviceEndTime}`
const saved = ok(null, '保存成功')

/** Goes on with the plan that a request names: whoever plans for one store of a group does so for all. */
function onPlan(call: Call<unknown>, sent: Fields = {}, answer: (plan: Plan) => Answer) {
  const store = inGroup(call, sent.storeId)
  const type = Number(sent.type)
  if (!store) return outOfReach()
  return Object.values<number>(scheduleTypes).includes(type)
    ? answer({ storeId: store.id, type })
    : refuse('档期类型不正确')
}

function readSlot(sent: Fields): Slot {
  const slot = saveForm(sent, { ...blankSlot, maximumCapacity: Number.NaN })
  return {
    ...slot,
    id: sent.id,
    maximumCapacity: Number(slot.maximumCapacity),
    onlineCapacity: Number(slot.onlineCapacity),
    teamSchedules: slot.teamSchedules
      .filter(({ teamId }) => teamId)
      .map(({ teamId, maximumCapacity }) => ({ teamId, maximumCapacity })),
  }
}

function faultOf(slots: Slot[]) {
  if (!slots.every((slot) => /^(([01]\d|2[0-3]):[0-5]\d(-|$)){2}$/.test(rangeOf(slot)))) return refuse('请选择时间')
  if (!slots.every(({ maximumCapacity }) => Number.isInteger(maximumCapacity) && maximumCapacity >= 0))
    return refuse('请输入档期数量')
  if (slots.some((slot) => slot.onlineCapacity > slot.maximumCapacity)) return refuse('可预约数量不能大于最大容量')
  if (new Set(slots.map(rangeOf)).size < slots.length) return refuse('存在相同时间点,请合并后继续!')
}

/** Puts slots in the place of all that a weekday or a date has; what it had before keeps its id. */
function replace({ collection }: Studio, place: Plan & ({ week: string } | { date: string }), slots: readonly Slot[]) {
  const before = 'week' in place ? collection('slots').where(place) : collection('dayControls').where(place)
  const gone = before.filter(({ id }) => slots.every((slot) => slot.id !== id))
  collection('week' in place ? 'slots' : 'dayControls').remove(...gone.map(({ id }) => id))
  for (const slot of slots) {
    const fields = { ...saveForm(slot, blankSlot), id: before.find(({ id }) => id === slot.id)?.id }
    if ('week' in place) collection('slots').save({ ...fields, ...place })
    else collection('dayControls').save({ ...fields, ...place })
  }
}

/** The refusal, if these slots in place of the present ones would take away a place that a guest has on one of the dates. */
function guestsInTheWay(studio: Studio, { storeId, type }: Plan, dates: string[], slots: readonly Slot[], advice = '') {
  for (const date of dates) {
    const taken = new Map<Slot | undefined, number>()
    for (const old of slotsOn(studio, storeId, type, date)) {
      const [start, end] = [old.serviceStartTime, old.serviceEndTime].map((clock) => `${date} ${clock}`)
      const slot = slotOf(slots, { start: start!, end: end! })
      const places = (taken.get(slot) ?? 0) + Math.min(old.useCapacity, old.maximumCapacity)
      if (places > (slot?.maximumCapacity ?? 0))
        return refuse(`${date} ${rangeOf(old)} 已有${old.useCapacity}位客人预约，请先为客人改期${advice}`)
      taken.set(slot, places)
    }
  }
}

/** Gives dates slots of their own, unless guests are in the way. */
function replaceOnDates(studio: Studio, plan: Plan, dates: string[], slots: readonly Slot[], answer = saved) {
  if (!dates.length) return refuse('所选日期中没有这一天')
  if (!slots.length) return refuse('至少要保留一个档期；不接受预约时，请把档期数量设为0')
  const refusal = guestsInTheWay(studio, plan, dates, slots)
  if (refusal) return refusal
  for (const date of dates) replace(studio, { ...plan, date }, slots)
  return answer
}

/** Changes a weekday, unless guests are in the way on a coming date that follows it. */
function replaceOnWeekday(studio: Studio, plan: Plan, week: string, slots: readonly Slot[], answer = saved) {
  const { storeId, type } = plan
  const booked = bookingsOn(studio, storeId, today(), '9999-12-31').filter((one) => one.type === type)
  const dates = [...new Set(booked.map(({ start }) => dayOf(start)))].filter(
    (date) => weekdayOf(date) === week && !studio.collection('dayControls').where({ storeId, type, date }).length,
  )
  const refusal = guestsInTheWay(studio, plan, dates.toSorted(), slots, '，或先为这一天单独设置档期')
  if (!refusal) replace(studio, { ...plan, week }, slots)
  return refusal ?? answer
}

/** The dates of a sent range that fall on a weekday. No range is longer than ten years. */
function datesOn(week: unknown, { startDate, endDate }: Fields) {
  const [first, last] = [dayOf(momentOf(startDate)), dayOf(momentOf(endDate))]
  if (!first || !last || last > dayAfter(3660, first)) return []
  return daysBetween(first, last).filter((date) => weekdayOf(date) === String(week))
}

/** A range shows what its first date of that weekday has. */
function slotsOfRange(studio: Studio, { storeId, type }: Plan, week: unknown, range: Fields) {
  const [date] = datesOn(week, range)
  // looking at a date writes nothing, and a delete sends only the id: a weekday's slot names the date in it
  const rowOf = (slot: ReturnType<typeof plannedSlots>[number]) => ({
    ...slot,
    id: 'date' in slot ? slot.id : `${date}/${slot.id}`,
    date,
    serviceTime: rangeOf(slot),
    isService: Number(slot.onlineCapacity > 0),
  })
  return date ? plannedSlots(studio, storeId, type, date).map(rowOf) : []
}

const slotsOfWeek = ({ collection }: Studio, plan: Plan, week: unknown) =>
  collection('slots')
    .where({ ...plan, week: String(week) })
    .toSorted((one, other) => rangeOf(one).localeCompare(rangeOf(other)))

const write = <Body = Fields>(path: string, handler: (call: Call<Body>) => Answer) =>
  route<Body>('post', `sorvane/photoControl/${path}`, planners, handler)
const slotGone = refuse('该档期不存在或已删除')
const nothingToCopy = refuse('所选的星期还没有安排档期')

/** The store plans its slots, for every week and for single dates. */
export const planningEndpoints = [
  route('get', 'sorvane/photoControl/getStoreSchedule', planners, (call) =>
    onPlan(call, call.query, (plan) =>
      ok({
        list: slotsOfWeek(call, plan, call.query.week) satisfies Partial<PlannedSlot>[],
        weeks: weekdays.map((week) => ({ week, num: slotsOfWeek(call, plan, week).length })),
      }),
    ),
  ),
  write<Fields[]>('saveStoreSchedule', (call) =>
    onPlan(call, call.body[0], (plan) => {
      const week = String(call.body[0]!.week)
      const slots = call.body.map(readSlot)
      const fault = weekdays.includes(week) ? faultOf(slots) : refuse('请选择星期')
      return fault ?? replaceOnWeekday(call, plan, week, slots)
    }),
  ),
  route('delete', 'sorvane/photoControl/delStoreSchedule', planners, (call) => {
    const slot = call.collection('slots').find(call.query.id)
    if (!slot || !inGroup(call, slot.storeId)) return slotGone
    const { storeId, type, week } = slot
    const others = slotsOfWeek(call, { storeId, type }, week).filter(({ id }) => id !== slot.id)
    return replaceOnWeekday(call, { storeId, type }, week, others, ok(null, '删除成功'))
  }),
  write('copySchedules', (call) =>
    onPlan(call, call.body, (plan) => {
      const week = String(call.body.week)
      const slots = slotsOfWeek(call, plan, call.body.copyWeek)
      if (!slots.length || !weekdays.includes(week)) return nothingToCopy
      return replaceOnWeekday(call, plan, week, slots, ok(null, '同步成功'))
    }),
  ),

  route('post', 'sorvane/photoControl/getControlByDate', planners, (call) =>
    onPlan(call, call.body, (plan) =>
      ok(slotsOfRange(call, plan, call.body.week, call.body) satisfies Partial<PlannedSlot>[]),
    ),
  ),
  route('post', 'sorvane/photoControl/getDayScheduleWeekCount', planners, (call) =>
    onPlan(call, call.body, (plan) =>
      ok(weekdays.map((week) => ({ week, num: slotsOfRange(call, plan, week, call.body).length }))),
    ),
  ),
  write<Fields[]>('checkDayControl', (call) =>
    onPlan(call, call.body[0], (plan) => {
      const first = call.body[0]!
      const slots = call.body.map(readSlot)
      return faultOf(slots) ?? replaceOnDates(call, plan, datesOn(first.week, first), slots)
    }),
  ),
  write('copyDaySchedules', (call) =>
    onPlan(call, call.body, (plan) => {
      const { body } = call
      const slots = slotsOfRange(call, plan, body.copyWeek, body)
      return slots.length
        ? replaceOnDates(call, plan, datesOn(body.week, body), slots, ok(null, '同步成功'))
        : nothingToCopy
    }),
  ),
  write('deleteDayControlById', (call) => {
    const [day = '', weeklyId] = String(call.body.id).split('/')
    const slot = weeklyId ? call.collection('slots').find(weeklyId) : call.collection('dayControls').find(day)
    if (!slot || !inGroup(call, slot.storeId)) return slotGone
    const { storeId, type } = slot
    const date = 'date' in slot ? slot.date : dayOf(momentOf(day))
    const planned = date ? plannedSlots(call, storeId, type, date) : []
    if (!planned.includes(slot)) return slotGone
    return replaceOnDates(
      call,
      { storeId, type },
      [date],
      planned.filter((other) => other !== slot),
      ok(null, '删除成功'),
    )
  }),

  write('saveStoreScheduleSetting', (call) =>
    onPlan(call, call.body, (plan) => {
      const { week, scheduleMinute, endSchedule } = call.body
      const deadline = dayOf(momentOf(endSchedule))
      if (deadline && deadline < today()) return refuse('档期截止时间不能早于今天')
      const setting = { scheduleMinute: Number(scheduleMinute) || ('' as const), endSchedule: momentOf(endSchedule) }
      call.collection('scheduleSettings').upsert({ ...plan, week: String(week) }, setting)
      return saved
    }),
  ),
  write('saveOnlinePhotographer', (call) => {
    const store = reach(call, call.body.storeId)
    if (!store) return outOfReach()
    call
      .collection('storeSettings')
      .patch(settingsOf(call, store.id).id, { onlinePhotographer: Number(call.body.onlinePhotographer) ? 1 : 0 })
    return saved
  }),
  write<{ clerkOnIds?: number[]; clerkIds?: number[] }>('saveOnLineStatus', ({ collection, store, body }) => {
    for (const { id } of collection('clerks').where({ storeId: store.id }))
      if (body.clerkIds?.includes(id))
        collection('clerks').patch(id, { onlineStatus: body.clerkOnIds?.includes(id) ? 1 : 0 })
    return saved
  }),
]
