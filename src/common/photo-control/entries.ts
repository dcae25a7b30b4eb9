import type { RoundKey } from '@/common/rounds'
import {
  booksOnSlots,
  booksOnSlotsIn,
  datesOf,
  momentsOf,
  noBooking,
  textOfBooking,
  type BookingKind,
  type OrderOfKind,
  type Place,
} from '@/common/slots'
import { knownSettings } from '@/common/stores/storeSettings'
import { toast } from '@/core/feedback'
import { copyOf } from '@/core/helpers/copyOf'
import { isEqual } from '@/core/helpers/isEqual'

/** What the photo control needs of a list's row. */
export type ControlledOrder = RoundKey & OrderOfKind & { orderNum?: string; customerName?: string; seryName?: string }

/** Something in the dialog that is edited and saved by itself. */
export interface Entry<Form> {
  key: string
  /** Empty until it is stored. */
  id: number | ''
  form: Form
  /** The form as it is stored, as far as this window knows. */
  was: Form
  /** What may be stored by now, since its save got no answer. */
  sent?: Form
  /** The form as it was before the user touched it: with what was proposed. */
  untouched: Form
  /** `saved` until the round has come anew and takes its place. */
  state: 'open' | 'saving' | 'saved'
}

/** What bookings of spots, appointments and the pickup have in common. */
export interface Placing extends Omit<Place, 'teamId'> {
  team?: { teamId: number | ''; teamName: string }
}

/** The moments to send: of a slot, or free ones. */
export const sentTimes = (kind: BookingKind, { storeId, booking }: Placing) =>
  (booksOnSlotsIn(kind, storeId) ? datesOf : momentsOf)(booking)

/** For one that can't be saved any more: the round as it stands takes its place. */
export function giveWay(entry: Entry<unknown>, { reload }: { reload: () => unknown }) {
  entry.state = 'saved'
  return reload()
}

/** Slots are a store's own: in another one the customer has no time yet, and back in the first the former one. */
export function bookingAfterMove({ form, was }: Entry<Placing>) {
  if (form.storeId === was.storeId) return copyOf(was.booking)
  if (was.booking.day) toast.warning(`换了门店，客户原来的预约 ${textOfBooking(was.booking)} 会取消，请重新选择时间`)
  return noBooking()
}

let added = 0
export const entryOf = <Form>(id: number | '', form: Form, was = form): Entry<Form> => ({
  key: id ? String(id) : `added-${++added}`,
  id,
  form,
  was: copyOf(was),
  untouched: copyOf(form),
  state: 'open',
})

export const isEdited = ({ form, untouched, sent = untouched, state }: Entry<unknown>) =>
  state !== 'saved' && !(isEqual(form, untouched) && isEqual(form, sent))

/** The entries of a round that has come anew, but for those that the user is still working on. */
export function merged<Own extends Entry<unknown>>(shown: readonly Own[], loaded: readonly Own[]): Own[] {
  const isInWork = (entry: Own) => entry.state === 'saving' || isEdited(entry)
  return [
    ...loaded.map((entry) => shown.find((own) => own.id === entry.id && isInWork(own)) ?? entry),
    ...shown.filter(({ id, state }) => !id && state !== 'saved'),
  ]
}

/** Whether what is added takes a place. */
export const firstUseOfSchedule = (kind: BookingKind) =>
  booksOnSlots(kind) ? (knownSettings().openUseSchedule ?? 1) : 1
