import { bookingOf, datesOf, missingPart, type Booking } from '@/common/slots'
import { isEqual } from '@/core/helpers/isEqual'
import type { SelectionResult } from './result.api'

const text = (value: unknown) => String(value ?? '')
const dayOf = (moment: unknown) => text(moment).slice(0, 10)

/** What staff fill in of a selection's result. */
export function formOf(result: Partial<SelectionResult> = {}) {
  return {
    refinerCount: text(result.refinerCount),
    designerCount: text(result.designerCount),
    rongCount: text(result.rongCount),
    duibiCount: text(result.duibiCount),
    paibanCount: text(result.paibanCount),
    fineLook: bookingOf(result.lookRefinerStartDate, result.lookRefinerEndDate),
    designLook: bookingOf(result.lookDesignerStartDate, result.lookDesignerEndDate),
    designerDate: dayOf(result.designerDate),
    bookingPickUp: text(result.bookingPickUp),
    tSorvaneRemarks: text(result.tSorvaneRemarks),
  }
}
export type ResultForm = ReturnType<typeof formOf>

export const looks = ['fineLook', 'designLook'] as const
export type Look = (typeof looks)[number]

/** When the customer comes again. */
export const timesIn = ({ fineLook, designLook, bookingPickUp }: ResultForm) => [
  fineLook,
  designLook,
  bookingOf(bookingPickUp),
]

/** What the store asks of a selection. */
export interface Demands {
  counts: boolean
  fineLook: boolean
  /** Booked on the schedule's slots, and not at a free time. */
  onSlots: Record<Look, boolean>
}

export const changesIn = (form: ResultForm, stored: ResultForm): Partial<ResultForm> =>
  Object.fromEntries(Object.entries(form).filter(([name, value]) => !isEqual(value, stored[name as keyof ResultForm])))

const countNames = { refinerCount: '精修张数', designerCount: '设计P数' }

export const missingCount = (form: ResultForm, field: keyof ResultForm) =>
  (field === 'refinerCount' || field === 'designerCount') && form[field] === ''
    ? `${countNames[field]}不能为空!`
    : undefined

export const halfAppointment = (form: ResultForm) => looks.map((look) => missingPart(look, form[look])).find(Boolean)

/** Why the selection can't be ended yet. */
export function whyIncomplete(form: ResultForm, demands: Demands) {
  const count = missingCount(form, 'refinerCount') ?? missingCount(form, 'designerCount')
  if (demands.counts && count) return count
  if (demands.fineLook && !form.fineLook.start)
    return `精修看板预约${demands.onSlots.fineLook ? '时间' : '日期'}不能为空!`
  return halfAppointment(form)
}

/** The form as both saves send it, with what goes back as it came. */
export function bodyOf({ fineLook, designLook, ...fields }: ResultForm, stored: SelectionResult, { onSlots }: Demands) {
  const times = (booking: Booking, hasSlot: boolean) => datesOf(hasSlot ? booking : { ...booking, end: booking.start })
  const fine = times(fineLook, onSlots.fineLook)
  const design = times(designLook, onSlots.designLook)
  const { lookRefinerSubId, lookDesignerSubId, takedTime, refinedNum, designerDate } = stored
  const counts = Object.entries(fields).filter(([name, count]) => name.endsWith('Count') && count !== '')
  return {
    ...fields,
    ...Object.fromEntries(counts.map(([name, count]) => [name, Number(count)])),
    // the form shows its day only: the hour that was planned stays with it
    designerDate: fields.designerDate === dayOf(designerDate) ? designerDate : fields.designerDate,
    lookRefinerSubId,
    lookDesignerSubId,
    takedTime,
    refinedNum,
    lookRefinerStartDate: fine.start,
    lookRefinerEndDate: fine.end,
    lookDesignerStartDate: design.start,
    lookDesignerEndDate: design.end,
  }
}
