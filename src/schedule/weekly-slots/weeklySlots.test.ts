import dayjs from 'dayjs'
import { expect, test } from 'vitest'
import { choose, dialog, field, flip, formErrors, press, pressInBox, settled, toasts, type } from '@test/page'
import { freeDay, unbookedOrder } from '@test/schedule'
import { openScreen, openStudio, type Studio } from '@test/screen'
import { blankSlot, endAfter, shareAmong, withSubSlots, type PlannedSlot } from './plannedSlot'
import WeeklySlotsDialog from './WeeklySlotsDialog.vue'

/** No guest holds a slot. */
async function open(studio = openStudio()) {
  const spots = studio.records.collection('arrangements')
  for (const { id } of spots.all()) spots.patch(id, { photographerStartDate: '' })
  const screen = await openScreen(WeeklySlotsDialog, { props: { storeId: 1 } })
  const stored = (week: string, kind = 1) => screen.records.collection('slots').where({ storeId: 1, type: kind, week })
  return { ...screen, stored }
}

/** A guest comes on a Monday, at that time. */
function bookMonday(records: Studio['records'], time: string) {
  const [spot] = unbookedOrder(records).spots()
  const monday = Array.from({ length: 7 }, (_, days) => dayjs(freeDay).add(days, 'day')).find((day) => day.day() === 1)!
  const date = monday.format('YYYY-MM-DD')
  records.collection('arrangements').patch(spot!.id, { photographerStartDate: `${date} ${time}:00` })
  return date
}

const rows = () => [...document.querySelectorAll('.slot-row')]

test('ends follow the length up to midnight, teams share evenly, and sub-slots become slots', () => {
  expect([endAfter('09:30', 45), endAfter('09:30', ''), endAfter('23:30', 60)]).toEqual(['10:15', '09:30', '23:59'])
  const teams = [1, 2, 3, 4].map((id) => ({ id }))
  expect(shareAmong(teams, 10).map(({ maximumCapacity }) => maximumCapacity)).toEqual([3, 3, 2, 2])
  const sub = { id: 9, teamId: 0, maximumCapacity: 2, serviceStartTime: '11:00' }
  expect(withSubSlots([{ ...blankSlot(), id: 1, teamSchedules: [sub] }], 30)).toMatchObject([
    { id: 1, teamSchedules: [] },
    { id: undefined, serviceEndTime: '11:30', maximumCapacity: 2 },
  ])
})

test('a new slot must differ, outlasts a saved length, and is stored once however often it is saved', async () => {
  const { stored } = await open()
  await press('添加时间点')
  await press('保存')
  expect(toasts().at(-1)).toBe('存在相同时间点,请合并后继续!')

  await type('档期时长', '45')
  await type('开始', '19:00')
  await type('可预约数量', '8')
  expect(field('可预约数量').value).toBe('2')
  await type('最大容量', '')
  await press('保存')
  await expect.poll(formErrors).toContain('请输入容量')
  await type('最大容量', '4')
  await press('保存')
  await press('保存')
  expect(stored('1').slice(5)).toMatchObject([
    { serviceStartTime: '19:00', serviceEndTime: '19:45', maximumCapacity: 4, onlineCapacity: 2 },
  ])
})

test('a weekday of which the service sends nothing can be planned', async () => {
  openStudio().answer('getStoreSchedule', { code: 1, data: null })
  await openScreen(WeeklySlotsDialog, { props: { storeId: 1 } })
  await press('添加时间点')
  expect(rows()).toHaveLength(1)
})

test('another weekday asks before edits go; a slot is deleted and a weekday copied', async () => {
  const { stored } = await open()
  await type('最大容量', '9', rows()[0])
  await press('删除时间点')
  await pressInBox('确定')
  await press('星期二')
  await pressInBox('取消')
  expect([rows().length, field('最大容量', rows()[0]).value]).toEqual([4, '9'])

  await press('星期二')
  await pressInBox('确定')
  await choose('同步档期', '星期一已安排')
  await pressInBox('确定')
  expect([rows().length, stored('1').length, stored('2').map((slot) => slot.maximumCapacity)]).toEqual([
    4,
    4,
    [2, 3, 3, 3],
  ])
})

test('what a colleague adds, changes and removes on the weekday stays, also when an answer gets lost', async () => {
  const { records, stored, loseAnswer } = await open()
  const slots = records.collection('slots')
  const [first, second, third] = stored('1')
  slots.insert({ ...first!, id: undefined, serviceStartTime: '20:00', serviceEndTime: '21:00' })
  slots.patch(second!.id, { maximumCapacity: 7 })
  slots.remove(third!.id)
  await type('最大容量', '9', rows()[0])
  await press('保存')
  const places = () => Object.fromEntries(stored('1').map((slot) => [slot.serviceStartTime, slot.maximumCapacity]))
  const others = { [second!.serviceStartTime]: 7, '20:00': first!.maximumCapacity }
  expect(places()).toMatchObject({ [first!.serviceStartTime]: 9, ...others })
  expect(stored('1')).toHaveLength(5)

  await press('添加时间点')
  await type('开始', '22:00')
  loseAnswer('saveStoreSchedule', 2)
  await press('保存')
  await press('保存')
  expect([stored('1').length, rows().length]).toEqual([6, 6])
})

test('a save that follows the deletion of a slot waits for it, and doesn’t bring the slot back', async () => {
  const { hold, sent, stored } = await open()
  const [gone] = stored('1')
  const release = hold('delStoreSchedule')
  await press('删除时间点', rows()[0])
  await pressInBox('确定')
  await type('最大容量', '9', rows()[1])
  await press('保存')
  expect(sent('saveStoreSchedule')).toEqual([])
  await release()
  await expect.poll(() => sent<PlannedSlot[]>('saveStoreSchedule')).toHaveLength(1)
  expect(sent<PlannedSlot[]>('saveStoreSchedule')[0]!.map(({ id }) => id)).not.toContain(gone!.id)
  expect(stored('1').map((slot) => slot.maximumCapacity)).toEqual([9, 3, 3, 2])
})

test('a slot in which a guest is booked on a coming day is kept, unless that day has slots of its own', async () => {
  const { records, stored } = await open()
  const { id: _, week: __, ...slot } = stored('1')[0]!
  const date = bookMonday(records, slot.serviceStartTime)
  for (const isOwn of [false, true]) {
    if (isOwn) records.collection('dayControls').insert({ ...slot, date })
    await press('删除时间点', rows()[0])
    expect(document.body.textContent).toContain('如有客人约在 09:00-10:30，请先为他们改期。您确认删除吗？')
    await pressInBox('确定')
    expect(stored('1')).toHaveLength(isOwn ? 4 : 5)
    if (!isOwn) expect(toasts().at(-1)).toContain('已有1位客人预约，请先为客人改期，或先为这一天单独设置档期')
  }
})

test('guests are called to mind where times go, and not where a slot only takes more of them', async () => {
  const { answer, sent } = openStudio()
  const times = (serviceStartTime: string, serviceEndTime: string) => ({ serviceStartTime, serviceEndTime })
  const places = { maximumCapacity: 2, onlineCapacity: 0 }
  const subSlots = [times('10:00', '11:00'), times('11:00', '12:00')].map((sub) => ({ ...sub, ...places }))
  const list = [{ id: 1, ...times('09:00', '10:00'), ...places, teamSchedules: subSlots }]
  answer('getStoreSchedule', { code: 1, data: { list, weeks: [{ week: 2, num: 1 }] } })
  for (const call of ['saveStoreSchedule', 'copySchedules']) answer(call, { code: 1 })
  await openScreen(WeeklySlotsDialog, { props: { storeId: 1 } })
  await type('最大容量', '9', rows()[1])
  await press('保存')
  expect(sent('saveStoreSchedule')).toHaveLength(1)

  await type('开始', '08:00', rows()[0])
  await press('保存')
  expect(document.body.textContent).toContain('如有客人约在 09:00-10:00，请先为他们改期。确定修改时间吗？')
  await pressInBox('取消')
  await choose('同步档期', '星期二已安排')
  await pressInBox('确定') // what was typed goes
  expect(document.body.textContent).toContain('09:00-10:00、10:00-11:00、11:00-12:00，请先为他们改期。确定同步吗？')
  await pressInBox('确定')
  expect([sent('saveStoreSchedule').length, sent('copySchedules').length]).toEqual([1, 1])
})

test('the places of a home-visit slot are shared among the door teams, also while these are still loading', async () => {
  const studio = openStudio()
  const tabsCome = studio.hold('getDoorTeams')
  studio.hold('getDoorTeams')
  const { stored } = await open(studio)
  await tabsCome()
  await press('爱婴上门容量')
  await type('最大容量', '5')
  await press('保存')
  expect(stored('1', 3)[1]!.teamSchedules.map(({ maximumCapacity }) => maximumCapacity)).toEqual([3, 2])
})

test('the online photographers close only when all is saved, and the switch alone leaves them as they are', async () => {
  const { records, refuse, sent } = await open()
  const title = () => dialog()!.querySelector('.el-dialog__title')!.textContent
  async function openPhotographers(shown = '何嘉树') {
    await press('摄影师设置')
    await expect.poll(() => dialog()!.textContent, { timeout: 10_000 }).toContain(shown)
    await settled()
  }
  await openPhotographers()
  await press('何嘉树')
  const [colleagues] = records.collection('clerks').where({ storeId: 1, name: '唐一鸣' })
  records.collection('clerks').patch(colleagues!.id, { onlineStatus: 0 })
  const allow = refuse('saveOnLineStatus', '服务正忙')
  await press('保存', dialog())
  expect(title()).toBe('摄影师设置')
  allow()
  await press('保存', dialog())
  expect(title()).toBe('门店档期')
  expect([6, colleagues!.id].map((id) => records.collection('clerks').find(id)!.onlineStatus)).toEqual([0, 0])

  await openPhotographers()
  const settings = records.collection('storeSettings')
  settings.patch(1, { onlinePhotographer: 0 })
  await press('保存', dialog())
  expect([sent('saveOnLineStatus').length, settings.find(1)!.onlinePhotographer]).toEqual([2, 0])

  settings.patch(1, { onlinePhotographer: 1 })
  await openPhotographers()
  await flip('在线选择摄影师')
  await press('保存', dialog())
  expect([sent('saveOnLineStatus').length, settings.find(1)!.onlinePhotographer]).toEqual([2, 0])

  // half a save has switched it on: it can be switched off again
  await openPhotographers('在线选择摄影师')
  await flip('在线选择摄影师')
  refuse('saveOnLineStatus', '服务正忙')
  await press('保存', dialog())
  expect(settings.find(1)!.onlinePhotographer).toBe(1)
  await flip('在线选择摄影师')
  await press('保存', dialog())
  expect([title(), settings.find(1)!.onlinePhotographer]).toEqual(['门店档期', 0])
})
