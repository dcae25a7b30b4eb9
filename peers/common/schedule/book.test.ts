import { expect, test } from 'vitest'
import { scheduleTypes } from '../../../facts/schedule'
import { askStudio } from '../../../test/askStudio'
import { freeDay, morning, offerPlaces, unbookedOrder } from '../../../test/schedule'
import { dayAfter, today } from '../../kernel/days'
import { clashesOf } from '../../schedule/clashes'
import { staffOf } from '../orders/records'
import { whyNotBookable } from './book'
import { slotsOn } from './places'

const manager = 1
const [start, end] = morning

function openDay(places: number) {
  const { records, ask } = askStudio()
  const slot = offerPlaces(records, places)
  const save = (spot: object, fields: object = {}) =>
    ask(manager, 'post /erpApi/arrange/updatePhotoArrange', {
      photoArrange: { ...spot, photographerStartDate: start, photographerEndDate: end, isUseSchedule: 1, ...fields },
    })
  return { records, ask, slot, save, one: unbookedOrder(records), other: unbookedOrder(records) }
}

test('of two who ask for the last place at once, one gets it; nothing of the other is written', async () => {
  const { records, save, one, other } = openDay(1)
  const replies = await Promise.all([one, other].map(({ spots }) => save(spots()[0]!, { remark: '要气球' })))
  expect(replies.map(({ msg }) => msg).toSorted()).toEqual(['摄控保存成功', '档期已占用'])
  expect(records.collection('arrangements').where({ remark: '要气球' })).toHaveLength(1)
  expect(records.collection('changeRecords').where({ updateStartTime: start })).toHaveLength(1)
})

test('a round keeps its place for all its spots, also when the slot has shrunk, until it gives it up', async () => {
  const { records, slot, save, one, other } = openDay(1)
  await save(one.spots()[0]!)
  expect((await save(one.spots()[1]!)).code).toBe(1)
  records.collection('dayControls').patch(slot.id, { maximumCapacity: 0 })
  expect((await save(one.spots()[0]!, { remark: '晚到' })).code).toBe(1)

  records.collection('dayControls').patch(slot.id, { maximumCapacity: 1 })
  for (const spot of one.spots()) await save(spot, { isUseSchedule: 0 })
  expect((await save(other.spots()[0]!)).code).toBe(1)
  expect((await save(one.spots()[0]!)).msg).toBe('档期已占用')
})

test('nothing is booked beyond the deadline, but what was booked before it was moved stays', async () => {
  const { records, save, one, other } = openDay(2)
  await save(one.spots()[0]!)
  records
    .collection('scheduleSettings')
    .upsert(
      { storeId: 1, type: scheduleTypes.photo, week: '-1' },
      { scheduleMinute: '', endSchedule: `${today()} 00:00:00` },
    )
  expect((await save(one.spots()[0]!, { remark: '晚到' })).code).toBe(1)
  expect((await save(other.spots()[0]!)).msg).toContain('档期只开放到')
})

test('the rounds of one order are weighed together, and disabled places count', () => {
  const { records } = openDay(2)
  const wishes = [1, 1, 2].map((growNum) => ({ type: scheduleTypes.photo, storeId: 1, start, growNum }))
  expect(whyNotBookable(records, ...wishes)).toBeUndefined()
  const [block] = records.collection('slotBlocks').all()
  records.collection('slotBlocks').patch(block!.id, { startTime: start })
  expect(whyNotBookable(records, ...wishes)).toMatchObject({ msg: '档期已占用' })
})

test('the flat save and the re-booking find the place gone too; a booked slot stays on its date', async () => {
  const { ask, save, slot, one, other } = openDay(1)
  await save(one.spots()[0]!)
  const flat = { ...other.key, id: other.spots()[0]!.id, photographerDate: start }
  expect((await ask(manager, 'post /erpApi/arrange/updatePhotoArrange', flat)).msg).toBe('档期已占用')
  const again = { ...other.key, appointmentTimel: freeDay, dangQiDate: '09:00' }
  expect((await ask(manager, 'post /erpApi/sorvane/photograph/anginYuYue', again)).msg).toBe('档期已占用')

  const week = String(new Date(`${freeDay}T12:00`).getDay() || 7)
  const later = [{ ...slot, serviceStartTime: '09:30', week, startDate: freeDay, endDate: freeDay }]
  expect((await ask(manager, 'post /erpApi/sorvane/photoControl/checkDayControl', later)).msg).toContain(
    '已有1位客人预约',
  )
})

test('staff clash with their leave by half days, and with other rounds that overlap', () => {
  const { records, one, other } = openDay(2)
  const staff = staffOf(records, records.collection('leaves').all().slice(0, 1))
  const onLeave = (from: string, to: string) =>
    clashesOf(records, staff, `${today()} ${from}`, `${today()} ${to}`).some((clash) => clash.includes('请假'))
  expect([onLeave('10:30', '12:00'), onLeave('11:30', '12:30'), onLeave('20:00', '20:00')]).toEqual([false, true, true])

  records
    .collection('arrangements')
    .patch(one.spots()[0]!.id, { photographerStartDate: start, photographerEndDate: end, dresserClerks: staff })
  const clashes = (clock: string, round = other.key) =>
    clashesOf(records, staff, `${freeDay} ${clock}`, '', round).length
  expect([clashes('09:00'), clashes('10:00'), clashes('10:30'), clashes('09:00', one.key)]).toEqual([1, 1, 0, 0])
})

test('of two slots that begin together each is filled for itself, and who names no end gets what is left', async () => {
  const { records, ask, slot, one, other } = openDay(1)
  const { id: _, ...short } = slot
  records.collection('dayControls').insert({ ...short, serviceEndTime: '12:00' })
  const noon = `${freeDay} 12:00:00`
  const third = unbookedOrder(records)
  const book = ({ key, spots }: typeof one, photographerEndDate?: string) =>
    ask(manager, 'post /erpApi/arrange/updatePhotoArrange', {
      ...key,
      id: spots()[0]!.id,
      photographerDate: start,
      photographerEndDate,
    })
  await book(one, noon)
  expect(slotsOn(records, 1, scheduleTypes.photo, freeDay).map(({ remainCapacity }) => remainCapacity)).toEqual([1, 0])
  expect((await book(other, noon)).msg).toBe('档期已占用')
  await book(other)
  expect([one, other].map(({ spots }) => spots()[0]!.photographerEndDate)).toEqual([noon, end])
  expect((await book(third)).msg).toBe('档期已占用')
})

test('a booking past midnight ends on the next day, and keeps its staff until then', async () => {
  const { records, ask, one } = openDay(1)
  const staff = staffOf(records, [{ clerkId: 6 }])
  await ask(manager, 'post /erpApi/arrange/updatePhotoArrange', {
    photographerClerks: staff,
    photoArrange: {
      ...one.spots()[0],
      photographerStartDate: `${freeDay} 23:00`,
      photographerEndDate: `${freeDay} 01:00`,
      isUseSchedule: 0,
    },
  })
  expect(one.spots()[0]!.photographerEndDate).toBe(`${dayAfter(1, freeDay)} 01:00:00`)
  const clashes = (from: string, to: string) =>
    clashesOf(records, staff, `${freeDay} ${from}`, `${freeDay} ${to}`).length
  expect([clashes('23:30', '23:45'), clashes('22:00', '00:30'), clashes('21:00', '23:00')]).toEqual([1, 1, 0])
})
