import { expect, test } from 'vitest'
import {
  bookingIn,
  bookingOf,
  bookingText,
  datesOf,
  isFull,
  missingPart,
  noBooking,
  slotOf,
  slotText,
  type Slot,
} from '.'

const slot = (fields: Partial<Slot>): Slot => ({ id: 7, serviceStartTime: '10:00', ...fields })

test.each<[Partial<Slot>, boolean]>([
  [{ maximumCapacity: 3, useCapacity: 2, remainCapacity: 1 }, false],
  [{ maximumCapacity: 3, useCapacity: 2, forbiddenCapacity: 1 }, true],
  [{ maximumCapacity: 3, remainCapacity: 0 }, true],
  [{ maximumCapacity: 0 }, true],
  [{ useCapacity: 9, remainCapacity: null }, false],
])('%o is full: %s', (fields, expected) => expect(isFull(slot(fields))).toBe(expected))

test('a slot without an end ends at its start, and only a date’s own is named by its id', () => {
  expect(slotText(slot({ maximumCapacity: 5 }))).toBe('10:00-10:00\u00a0(0/5)')
  expect([slot({ week: '1' }), slot({})].map((one) => bookingIn('2027-03-08', one).dayId)).toEqual(['', 7])
})

test.each([
  ['10:00', '10:00', '10:00'],
  ['10:00-11:30', '10:00-11:30', '11:30'],
])('a slot that tells its time as %j alone is offered and booked', (serviceTime, text, end) => {
  const told: Slot = { id: 7, serviceTime, week: '1' }
  expect(slotText(told)).toBe(text)
  expect(bookingIn('2027-03-08', told)).toEqual({ day: '2027-03-08', start: '10:00', end, dayId: '' })
  expect(slotOf([told], bookingOf('2027-03-08 10:00:00', '2027-03-08 11:30:00'))).toBe(told)
})

test('a booking goes from moments to moments, and finds its slot also by its start alone', () => {
  const booking = bookingOf('2027-03-08 10:00:00', '2027-03-08 12:00:00')
  expect(datesOf(booking)).toEqual({ start: '2027-03-08 10:00', end: '2027-03-08 12:00' })
  expect([bookingText('2027-03-08 10:00:00', null), bookingText(null)]).toEqual(['2027-03-08 10:00', ''])

  const slots = [slot({ id: 1, serviceEndTime: '11:00' }), slot({ id: 2, serviceEndTime: '12:00' })]
  const bookings = [booking, bookingOf('2027-03-08 10:00:00'), { ...booking, end: '13:00' }]
  expect(bookings.map((one) => slotOf(slots, one)?.id)).toEqual([2, 1, undefined])
})

test('a day needs a time and a time a day; neither is fine', () => {
  expect(missingPart('homeVisit', noBooking('2027-03-08'))).toBe('请选择上门预约时间')
  expect(missingPart('selection', { ...noBooking(), start: '10:00' })).toBe('请选择选片预约日期')
  expect(missingPart('shooting', noBooking())).toBeUndefined()
})
