import dayjs from 'dayjs'
import { bookingKinds, slotOf, weekdayOf, type SlotKind } from '@/common/slots'
import { lossOfAll, type Loss } from '@/core/blocks'
import { dayPattern, today } from '@/core/helpers/dates'
import { dayOf, loadBreakdowns } from '../boards/board.api'
import { rangeOf, type PlannedSlot } from './plannedSlot'

/** The days that a slot is offered on: those of one weekday, without an end in the weekly plan. */
export interface SlotDays {
  storeId: number
  week: string
  first?: string
  last?: string
}

/** Nobody books later than that. */
const mostMonths = 12

/** The places taken on each coming day, by the times of its slots. */
async function loadTaken(kind: SlotKind, { storeId, week, first = '', last = '9999-12-31' }: SlotDays) {
  const { capacityType, scheduleType } = bookingKinds[kind]
  const start = [first, today()].toSorted().at(-1)!
  const months = Array.from({ length: mostMonths }, (_, place) =>
    dayjs(start).startOf('month').add(place, 'month').format(dayPattern),
  ).filter((month) => month <= last)
  const looks = await Promise.all(
    months.map((day) => loadBreakdowns({ storeId, day, searchType: String(capacityType) })),
  )
  const taken = looks
    .flatMap((result) => (result.ok && result.data?.controls) || [])
    .map(({ dateStr, schedules }) => ({
      day: dayOf(dateStr),
      slots: (schedules ?? [])
        .filter(({ type }) => !type || Number(type) === scheduleType)
        .flatMap(({ inners }) => inners ?? []),
    }))
    .filter(({ day }) => day >= start && day <= last && weekdayOf(day) === week)
  return { looks, taken }
}

/**
 * Who is booked in slots that are to go or to move, for an action's `loss`: "09:00-10:30 已有3位客人预约（2027-01-04、
 * 2027-01-11）。" A save adds its `question`.
 */
export async function guestsOf(slots: readonly PlannedSlot[], kind: SlotKind, days: SlotDays, question = ''): Loss {
  if (!slots.length) return lossOfAll([], false)
  const { looks, taken } = await loadTaken(kind, days)
  const texts = slots.map((slot) => {
    const time = { day: '', start: slot.serviceStartTime, end: slot.serviceEndTime, dayId: '' as const }
    const booked = taken.flatMap(({ day, slots: own }) => {
      const guests = Number(slotOf(own, time)?.useNum ?? 0)
      return guests ? [{ day, guests }] : []
    })
    const count = booked.reduce((sum, { guests }) => sum + guests, 0)
    return count ? `${rangeOf(slot)} 已有${count}位客人预约（${booked.map(({ day }) => day).join('、')}）。` : ''
  })
  const found = texts.join('')
  return lossOfAll(looks, found && found + question)
}
