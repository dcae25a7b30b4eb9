import { appointmentTypes, scheduleTypes } from '../../../facts/schedule'
import { dayOf, endAfter, momentOf } from '../../kernel/days'
import { refuse, type Answer } from '../../kernel/endpoint'
import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { changeStage, keyOf, namesOf, roundOf, type RoundKey, type StageName } from '../orders/records'
import { inGroup, outOfReach, type Caller } from '../organisation/access'
import { settingsOf } from '../organisation/storeSettings'
import { shootingTypeOf, slotOf, slotsOn, typeOfAppointment } from './places'
import { blankAppointment, blankArrangement, type Appointment, type Arrangement, type ChangeRecord } from './records'

// Every time of a shooting or an appointment is written here. Checking and writing are one step, with nothing awaited
// between them, so no place is given away twice.

/** A time as it was sent. Without a start, the booking is emptied. */
export interface SentTime {
  start?: unknown
  /** Without one, it ends with its slot: the first that begins then and has a place. */
  end?: unknown
  /** Store and place stay as they were unless given. */
  storeId?: unknown
  isUseSchedule?: unknown
  /** For the change record. One that has a remark is kept also where the time stays. */
  remark?: string
  /** No day after the store's deadline is newly booked. Orders may be taken for later. */
  heedsDeadline?: boolean
}

/** A round that isn't stored yet has no `orderId`. */
export interface Wish extends Partial<RoundKey> {
  type: number
  storeId: number
  start: unknown
  end?: unknown
  isUseSchedule?: unknown
}

/** Whether a sent time is another than the stored one. Several slots may begin together; an end at the start is none. */
export function isOtherTime(sent: SentTime, stored = { start: '', end: '' }) {
  const [start, end] = [momentOf(sent.start), momentOf(sent.end)]
  const hasOwnEnd = end !== '' && end !== start
  return start !== stored.start || (hasOwnEnd && endAfter(start, end) !== stored.end)
}

const slotSettings: Record<number, `${'photo' | 'select' | 'lookRefiner' | 'lookDesigner'}ScheduleStatus`> = {
  [scheduleTypes.photo]: 'photoScheduleStatus',
  [scheduleTypes.aiYing]: 'photoScheduleStatus',
  [scheduleTypes.select]: 'selectScheduleStatus',
  [scheduleTypes.lookRefiner]: 'lookRefinerScheduleStatus',
  [scheduleTypes.lookDesign]: 'lookDesignerScheduleStatus',
}

function isOnSlots(studio: Studio, { type, storeId, start }: Wish) {
  const setting = slotSettings[type]
  return Boolean(momentOf(start) && setting && settingsOf(studio, storeId)[setting] !== 0)
}

/** The slot for the wished time, where the store books that kind on slots. */
function slotFor(studio: Studio, wish: Wish) {
  const [start, end] = [momentOf(wish.start), momentOf(wish.end)]
  const slots = isOnSlots(studio, wish) ? slotsOn(studio, wish.storeId, wish.type, dayOf(start), keyOf(wish)) : []
  const free = end ? [] : slots.filter(({ remainCapacity }) => remainCapacity > 0)
  return slotOf(free, { start, end }) ?? slotOf(slots, { start, end })
}

/** Home visits follow the deadline of the shootings. */
export function beyondDeadline(studio: Studio, wish: Wish) {
  const type = wish.type === scheduleTypes.aiYing ? scheduleTypes.photo : wish.type
  const [setting] = studio.collection('scheduleSettings').where({ storeId: wish.storeId, type, week: '-1' })
  const deadline = dayOf(setting?.endSchedule ?? '')
  const isBeyond = deadline && dayOf(momentOf(wish.start)) > deadline && isOnSlots(studio, wish)
  return isBeyond ? refuse(`档期只开放到${deadline}，请选择其他日期`) : undefined
}

/**
 * The refusal, unless all these wishes can be met together. A moment at which no slot starts needs no place. For who
 * must know before writing anything else: a whole order.
 */
export function whyNotBookable(studio: Studio, ...wishes: Wish[]): Answer | undefined {
  const askers = new Map<string, Set<string>>()
  for (const wish of wishes) {
    const slot = Number(wish.isUseSchedule ?? 1) === 1 && slotFor(studio, wish)
    if (!slot) continue
    const place = `${wish.storeId} ${wish.type} ${momentOf(wish.start)}-${slot.serviceEndTime}`
    const rounds = (askers.get(place) ?? new Set<string>()).add(`${wish.orderId}-${wish.growNum}`)
    askers.set(place, rounds)
    if (rounds.size > slot.remainCapacity) return refuse('档期已占用')
  }
}

interface Held extends RoundKey {
  type: number
  storeId: number
  start: string
  end: string
  isUseSchedule: number
  crew?: ChangeRecord['crew']
}

/** Gives `write` the new time, unless it is refused, and notes the change. */
function move(call: Caller, held: Held, sent: SentTime, write: (time: Held & { dayId: number | '' }) => void) {
  const store = inGroup(call, sent.storeId || held.storeId)
  if (!store) return outOfReach()
  const start = momentOf(sent.start)
  if (sent.start && !start) return refuse('日期格式不正确')
  const wishedEnd = momentOf(sent.end) || (start === held.start ? held.end : '')
  const isUseSchedule = Number(sent.isUseSchedule ?? held.isUseSchedule)
  const wish = { ...held, storeId: store.id, start, end: wishedEnd, isUseSchedule }
  const isNewDay = dayOf(start) !== dayOf(held.start)
  const refusal = (sent.heedsDeadline && isNewDay && beyondDeadline(call, wish)) || whyNotBookable(call, wish)
  if (refusal) return refusal

  const slot = slotFor(call, wish)
  const slotEnd = slot?.serviceEndTime && momentOf(`${dayOf(start)} ${slot.serviceEndTime}`)
  const end = start && endAfter(start, wishedEnd || slotEnd || '')
  write({ ...wish, end, dayId: slot && 'date' in slot ? slot.id : '' })
  if (start === held.start && end === held.end && sent.remark === undefined) return undefined
  call.collection('changeRecords').insert({
    ...keyOf(held),
    type: held.type,
    lastStartTime: held.start,
    lastEndTime: held.end,
    updateStartTime: start,
    updateEndTime: end,
    clerkName: call.clerk.name,
    createTime: momentText(),
    remark: sent.remark ?? '',
    crew: held.crew,
  })
  return undefined
}

/**
 * Books, moves or empties the time of a shooting, and saves the spot's other fields with it; a spot without `id` is
 * added. Gives the refusal, and then nothing was written.
 *
 *     return bookShooting(call, { ...spot, remark }, { start, end }) ?? ok()
 */
export function bookShooting(call: Caller, spot: Partial<Arrangement> & RoundKey, sent: SentTime): Answer | undefined {
  const spots = call.collection('arrangements')
  const order = call.collection('orders').find(spot.orderId)!
  const stored = spots.find(spot.id) ?? { ...blankArrangement, photoStoreId: spot.photoStoreId ?? order.storeId }
  const held = {
    ...keyOf(spot),
    type: shootingTypeOf(order),
    storeId: stored.photoStoreId,
    start: stored.photographerStartDate,
    end: stored.photographerEndDate,
    isUseSchedule: stored.isUseSchedule,
    crew: {
      photographer: namesOf(spot.photographerClerks ?? stored.photographerClerks),
      dresser: namesOf(spot.dresserClerks ?? stored.dresserClerks),
      guidance: namesOf(spot.guidanceClerks ?? stored.guidanceClerks),
    },
  }
  return move(call, held, sent, ({ storeId, start, end, isUseSchedule, dayId }) =>
    spots.save({
      ...stored,
      ...spot,
      photoStoreId: storeId,
      photographerStartDate: start,
      photographerEndDate: end,
      isUseSchedule,
      dayId,
      editPhotographerTime: held.start && start !== held.start ? momentText() : stored.editPhotographerTime,
    }),
  )
}

export const stageOfAppointment: Record<number, StageName> = {
  [appointmentTypes.select]: 'select',
  [appointmentTypes.lookRefiner]: 'lookRefiner',
  [appointmentTypes.lookDesigner]: 'lookDesigner',
  [appointmentTypes.pickup]: 'taked',
}

/** As `bookShooting`, for a selection, a look or the pickup. Its store becomes that of its stage. */
export function bookAppointment(
  call: Caller,
  appointment: Partial<Appointment> & RoundKey & { type: number },
  sent: SentTime,
): Answer | undefined {
  const appointments = call.collection('appointments')
  const round = roundOf(call, appointment)!
  const stage = stageOfAppointment[appointment.type]!
  const stored = appointments.find(appointment.id) ?? {
    ...blankAppointment,
    arrangeStoreId: round.stages[stage].storeId,
  }
  const held = {
    ...keyOf(appointment),
    type: typeOfAppointment[appointment.type]!,
    storeId: stored.arrangeStoreId,
    start: stored.arrangeStartDate,
    end: stored.arrangeEndDate,
    isUseSchedule: stored.isUseSchedule,
  }
  return move(call, held, sent, ({ storeId, start, end, isUseSchedule }) => {
    appointments.save({
      ...stored,
      ...appointment,
      arrangeStoreId: storeId,
      arrangeStartDate: start,
      arrangeEndDate: end,
      isUseSchedule,
    })
    changeStage(call, round.id, stage, { storeId })
  })
}
