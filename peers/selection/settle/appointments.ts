import { stageStates } from '../../../facts/orders'
import { appointmentTypes } from '../../../facts/schedule'
import { keyOf, type Round } from '../../common/orders/records'
import { beyondDeadline, bookAppointment, stageOfAppointment, whyNotBookable } from '../../common/schedule/book'
import { typeOfAppointment } from '../../common/schedule/places'
import { momentOf } from '../../kernel/days'
import { refuse, type Call } from '../../kernel/endpoint'
import type { Studio } from '../../kernel/records'

/** The one that a selection shows and changes: the next that is booked, else the last that was, else an empty one. */
export function appointmentOf({ collection }: Studio, round: Readonly<Round>, type: number) {
  const own = collection('appointments').where({ ...keyOf(round), type })
  // products that are made after a pickup wait for another day, also while none is agreed
  if (type === appointmentTypes.pickup) return own.at(-1)
  const booked = own.filter(({ arrangeStartDate }) => arrangeStartDate)
  return booked.find(({ status }) => status !== stageStates.done) ?? booked.at(-1) ?? own.at(-1)
}

const minuteOf = (moment: unknown) => momentOf(moment).slice(0, 16)

/** The looks and the pickup whose times the form has changed. */
function changesOf(call: Call, round: Readonly<Round>) {
  const { body } = call
  const sent = [
    { type: appointmentTypes.lookRefiner, start: body.lookRefinerStartDate, end: body.lookRefinerEndDate },
    { type: appointmentTypes.lookDesigner, start: body.lookDesignerStartDate, end: body.lookDesignerEndDate },
    { type: appointmentTypes.pickup, start: body.bookingPickUp, end: undefined },
  ]
  return sent
    .map((time) => ({ ...time, stored: appointmentOf(call, round, time.type) }))
    .filter(({ start, end, stored }) => {
      // an end that only repeats the start says nothing about how long it takes
      const hasOwnEnd = minuteOf(end) > minuteOf(start)
      if (start && !momentOf(start)) return true
      return (
        minuteOf(start) !== minuteOf(stored?.arrangeStartDate) ||
        (hasOwnEnd && minuteOf(end) !== minuteOf(stored?.arrangeEndDate))
      )
    })
}

/** Books all that has changed, or nothing: gives the refusal then. A visit that has taken place stays on record. */
export function bookVisits(call: Call, round: Readonly<Round>) {
  const changes = changesOf(call, round)
  for (const { type, start, end, stored } of changes) {
    const isOver = stored?.status === stageStates.done
    if (start && !momentOf(start)) return refuse('日期格式不正确')
    if (isOver && !start) return refuse('已完成的预约不能取消')
    const wish = {
      ...keyOf(round),
      type: typeOfAppointment[type]!,
      storeId: stored && !isOver ? stored.arrangeStoreId : round.stages[stageOfAppointment[type]!].storeId,
      start,
      end,
      isUseSchedule: isOver ? 1 : stored?.isUseSchedule,
    }
    const refusal = beyondDeadline(call, wish) ?? whyNotBookable(call, wish)
    if (refusal) return refusal
  }
  for (const { type, start, end, stored } of changes) {
    const moved = stored?.status === stageStates.done ? undefined : stored
    const refusal = bookAppointment(call, { ...moved, ...keyOf(round), type }, { start, end })
    if (refusal) return refusal
  }
}
