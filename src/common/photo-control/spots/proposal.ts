import {
  bookingOf,
  booksOnSlotsIn,
  isFull,
  loadDeadline,
  loadSlots,
  noBooking,
  slotOf,
  type SlotQuery,
} from '@/common/slots'

/** What is left of a proposed time in a store: nothing from the deadline on, and only its day where the slot is full. */
export async function proposedBooking([start, end]: readonly string[], query: Omit<SlotQuery, 'day'>) {
  const booking = bookingOf(start, end)
  if (!booking.day || !booksOnSlotsIn(query.kind, query.storeId)) return booking
  const [deadline, slots] = await Promise.all([
    loadDeadline(query.kind, query.storeId),
    loadSlots({ ...query, day: booking.day, isInFull: true }, { quiet: true }),
  ])
  if (deadline && deadline <= booking.day) return noBooking()
  const slot = slots.ok && slotOf(slots.data, booking)
  return slot && isFull(slot) ? noBooking(booking.day) : booking
}
