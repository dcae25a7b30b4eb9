import { expect, test } from 'vitest'
import { askStudio } from '../../test/askStudio'
import { freeDay, unbookedOrder } from '../../test/schedule'
import { bookingsIn, isNewTime } from '../common/schedule/changes'
import { dayCounts } from '../common/schedule/places'
import { dayAfter } from '../kernel/days'

const manager = 1
const laterDay = dayAfter(1, freeDay)
const [first, second] = [
  { clerkId: 6, clerkName: '何嘉树', storeId: 1 },
  { clerkId: 7, clerkName: '唐一鸣', storeId: 1 },
]

/** A customer who comes on two days, to another photographer on each. */
function openTwoDays() {
  const { records, ask } = askStudio()
  const { key, row, spots } = unbookedOrder(records)
  const change = (place: number, fields: object) => records.collection('arrangements').patch(spots()[place]!.id, fields)
  const plan = (place: number, day: string, photographer: object) =>
    change(place, {
      photographerStartDate: `${day} 09:00:00`,
      photographerEndDate: `${day} 10:30:00`,
      photographerClerks: [photographer],
    })
  plan(0, freeDay, first!)
  plan(1, laterDay, second!)
  const list = async (query: object) => {
    const { data } = await ask(manager, 'post /erpApi/sorvane/erpOrder/list', { queryParams: row.orderNum, ...query })
    return (data as { page: { content: { photographerTime: string; photographer: string }[] } }).page.content.map(
      ({ photographerTime, photographer }) => `${photographerTime} ${photographer}`,
    )
  }
  const lookUp = async (photoId?: number) => {
    const { data } = await ask(manager, 'post /erpApi/sorvane/photograph/list', { msg: row.orderNum, photoId })
    return (data as { content: Record<string, never>[] }).content[0]!
  }
  /** As the dialog sends what it shows, but for `changes`. */
  const rebook = async (photoId: number | undefined, changes: object) => {
    const shown = await lookUp(photoId)
    const [appointmentTimel, clock = ''] = String(shown.photographerStartDate).split(' ')
    const staff = { photoerId: shown.photographerId, dresserId: shown.dresserId, guidanceId: shown.guidanceId }
    const time = { appointmentTimel, dangQiDate: clock.slice(0, 5), photoId: shown.photoId }
    return ask(manager, 'post /erpApi/sorvane/photograph/anginYuYue', { ...key, ...time, ...staff, ...changes })
  }
  const days = () =>
    spots().map(({ photographerStartDate, photographerClerks }) =>
      [photographerStartDate.slice(0, 10), ...photographerClerks.map(({ clerkName }) => clerkName)].join(' '),
    )
  return { records, ask, key, spots, change, list, lookUp, rebook, days }
}

test('the next shooting is meant, once it is shot the one after it, and at last the last', async () => {
  const { change, lookUp, list } = openTwoDays()
  const shown = async () => String((await lookUp()).photographerTime).slice(0, 10)
  expect(await shown()).toBe(freeDay)
  change(0, { photographerStatus: 1 })
  expect([await shown(), await list({})]).toEqual([laterDay, [`${laterDay} 09:00-10:30 唐一鸣`]])
  change(1, { photographerStatus: 1 })
  expect([await shown(), await list({})]).toEqual([laterDay, [`${laterDay} 09:00-10:30 何嘉树,唐一鸣`]])
})

test('a list finds the customer by each of her days, and shows the one that was asked for', async () => {
  const { list, change, ask } = openTwoDays()
  const on = (startTime: string, endTime = startTime, more = {}) => list({ timeType: 2, startTime, endTime, ...more })
  expect(await on(freeDay)).toEqual([`${freeDay} 09:00-10:30 何嘉树`])
  expect(await on(laterDay)).toEqual([`${laterDay} 09:00-10:30 唐一鸣`])
  expect(await on(laterDay, laterDay, { clerkType: 1, clerkIds: [first!.clerkId] })).toEqual([])
  change(1, { photographerStartDate: `${dayAfter(9, freeDay)} 09:00:00` })
  expect(await on(dayAfter(2, freeDay), dayAfter(5, freeDay))).toEqual([])

  const todos = async () => {
    const { data } = await ask(manager, 'post /erpApi/sorvane/erpOrder/getNeedDealMap', { step: 0 })
    return (data as { needDealMap: Record<string, number> }).needDealMap
  }
  const before = await todos()
  change(0, { photographerStartDate: `${dayAfter(-1)} 09:00:00`, photographerStatus: 1 })
  change(1, { photographerStartDate: `${dayAfter(1)} 19:00:00` })
  const after = await todos()
  expect([after.needDeal0! - before.needDeal0!, after.needDeal2! - before.needDeal2!]).toEqual([0, 1])
  expect(await list({ step: 0, needDeal: 2 })).toEqual([expect.stringContaining(dayAfter(1))])
  const dueFor = ({ clerkId }: { clerkId: number }) => list({ step: 0, needDeal: 2, clerkType: 1, clerkIds: [clerkId] })
  expect([(await dueFor(first!)).length, (await dueFor(second!)).length]).toEqual([0, 1])
})

test('a re-booking changes only what was changed, of the shooting that was named', async () => {
  const { records, key, spots, change, rebook, days } = openTwoDays()
  const untouched = [`${freeDay} 何嘉树`, `${laterDay} 唐一鸣`]
  const news = () => bookingsIn(records.collection('changeRecords').where(key)).filter(isNewTime).length
  const named = spots()[1]!.id
  for (const photoId of [undefined, named]) await rebook(photoId, { remark: '带小毯子' })
  expect([days(), news()]).toEqual([untouched, 0])

  await rebook(named, { appointmentTimel: dayAfter(2, freeDay), dangQiDate: '13:30' })
  expect([days(), news()]).toEqual([[untouched[0], `${dayAfter(2, freeDay)} 唐一鸣`], 1])

  change(0, { photographerStatus: 1 })
  const { msg } = await rebook(undefined, { photoId: spots()[0]!.id, appointmentTimel: freeDay, dangQiDate: '13:30' })
  expect([msg, days()[1]]).toEqual(['该次拍摄刚刚完成，请重新打开后预约', `${dayAfter(2, freeDay)} 唐一鸣`])
  await rebook(undefined, { remark: '晚点到' })
  expect(days()).toEqual([untouched[0], `${dayAfter(2, freeDay)} 唐一鸣`])
})

test('of spots that are shot together, one photographer is replaced and the other stays', async () => {
  const { change, rebook, days } = openTwoDays()
  change(1, { photographerStartDate: `${freeDay} 09:00:00` })
  await rebook(undefined, { photoerId: 9, appointmentTimel: laterDay })
  expect(days()).toEqual([expect.not.stringContaining('何嘉树'), `${laterDay} 唐一鸣`])
  expect(days()[0]).toContain(laterDay)
})

test('a customer without a place counts once, and a cancelled service not at all', () => {
  const { records, change } = openTwoDays()
  for (const place of [0, 1]) change(place, { photographerStartDate: `${freeDay} 09:00:00`, isUseSchedule: 0 })
  const counts = () => dayCounts(records, 1, [freeDay])[0]!
  expect([counts().photoCount, counts().unPhotoCount]).toEqual([0, 1])
  change(0, { isUseSchedule: 1 })
  expect([counts().photoCount, counts().unPhotoCount]).toEqual([1, 0])

  const services = records.collection('orderServices')
  const open = services.all().find((line) => !line.serviceStatus && line.serviceBeginTime)!
  const { storeId } = records.collection('orders').find(open.orderId)!
  const served = () => dayCounts(records, storeId, [open.serviceBeginTime.slice(0, 10)])[0]!.serviceCount
  const before = served()
  services.patch(open.id, { serviceStatus: 2 })
  expect(served()).toBe(before - 1)
})
