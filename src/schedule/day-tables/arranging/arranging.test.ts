import { expect, test } from 'vitest'
import type { Component } from 'vue'
import { loadRound } from '@/common/rounds'
import { bookingOf, booksOnSlotsIn, noBooking } from '@/common/slots'
import { useStudios } from '@/common/studios'
import { scheduleTypes } from '@facts/schedule'
import { choose, field, optionsOf, press, pressInBox, settled, toasts, type } from '@test/page'
import { dayAfter, freeDay, morning, offerPlaces, pickDay, shootElsewhere, unbookedOrder } from '@test/schedule'
import { openScreen, openState, openStudio } from '@test/screen'
import type { StudioOptions } from '@test/studio'
import { holderOf } from './forms'
import HomeVisitDialog from './HomeVisitDialog.vue'
import ShootingDialog from './ShootingDialog.vue'
import { useLaterWork } from './useLaterWork'
import { useLoadedRound } from './useLoadedRound'
import { useSpotRows } from './useSpotRows'

const [start, end] = morning
const photographer = { clerkId: 6, clerkName: '何嘉树', storeId: 1 }
const [child, pregnancy, homeVisit] = [0, 2, 5]

async function arrange(kind = child, photoStoreId = 1, options?: StudioOptions) {
  const studio = openStudio(options)
  offerPlaces(studio.records, 2)
  const order = unbookedOrder(studio.records, kind)
  for (const { id } of order.spots()) studio.records.collection('arrangements').patch(id, { photoStoreId })
  const { state } = await openState(() => {
    const loaded = useLoadedRound(order.key)
    return { spotRows: useSpotRows(order.key, loaded, useStudios()), laterWork: useLaterWork(loaded) }
  })
  /** Another order has the photographer in the morning. */
  function bookRival() {
    const [spot] = unbookedOrder(studio.records).spots()
    const booked = { photographerStartDate: start, photographerEndDate: end, photographerClerks: [photographer] }
    studio.records.collection('arrangements').patch(spot!.id, booked)
  }
  return { ...studio, ...order, ...state, bookRival }
}

test('the changed rows are checked together, asked about once and saved once; an added one is stored once', async () => {
  const { spotRows, spots, bookRival, sent } = await arrange()
  bookRival()
  spotRows.add()
  for (const { form } of [spotRows.rows[0]!, spotRows.rows[2]!])
    Object.assign(form, { booking: bookingOf(start, end), photographer: holderOf(photographer.clerkId) })

  const declined = spotRows.save()
  await pressInBox('取消')
  await declined
  expect(sent('updatePhotoArrange')).toEqual([])

  const saving = spotRows.save()
  await pressInBox('确定')
  await saving
  await spotRows.save()
  expect(sent('updatePhotoArrange')).toHaveLength(2)
  expect(spotRows.rows).toHaveLength(3)
  expect(spots().map((spot) => spot.photographerEndDate)).toEqual([end, '', end])
})

test.each([
  [pregnancy, bookingOf(start), { studioId: 1 }, '拍摄时间相同,影棚要同步!'],
  [pregnancy, bookingOf(start), { dresser: holderOf(9) }, '拍摄时间相同,化妆师要同步!'],
  [pregnancy, noBooking(), { dresser: holderOf(9) }, '摄控保存成功'],
  [child, bookingOf(start), { dresser: holderOf(9) }, '摄控保存成功'],
  [child, noBooking(freeDay), {}, '请选择拍摄预约时间'],
])('two rows of an order of kind %i at %j that differ in %j: %s', async (kind, booking, change, told) => {
  const { spotRows, sent } = await arrange(kind)
  for (const { form } of spotRows.rows) Object.assign(form, { booking, dresser: [], photographer: [], guidance: [] })
  Object.assign(spotRows.rows[0]!.form, change)
  await spotRows.save()
  expect(toasts().at(-1)).toBe(told)
  expect(sent('updatePhotoArrange').length > 0).toBe(told === '摄控保存成功')
})

test('rows and later work keep what a colleague has changed meanwhile, and an added row is stored once', async () => {
  const { spotRows, laterWork, records, key, spots, loseAnswer, sent } = await arrange(child, 1, { keepsKeys: true })
  spotRows.rows[0]!.form.dresser = [{ clerkId: 9, name: records.collection('clerks').find(9)!.name, storeId: 1 }]
  const moved = { photographerStartDate: start, photographerEndDate: end, photographerClerks: [photographer] }
  records.collection('arrangements').patch(spots()[0]!.id, moved)
  loseAnswer('updatePhotoArrange', 2)
  await spotRows.save()
  spotRows.add()
  spotRows.rows[2]!.form.guidance = holderOf(photographer.clerkId, photographer.clerkName)
  await spotRows.save()
  expect(sent('updatePhotoArrange')).toHaveLength(3)
  spotRows.add()
  spotRows.rows[3]!.form.guidance = holderOf(photographer.clerkId, photographer.clerkName)
  loseAnswer('updatePhotoArrange')
  await spotRows.save()
  expect([spots().length, spotRows.rows.length, spotRows.isChanged]).toEqual([4, 4, false])
  expect(spots()[0]).toMatchObject({ ...moved, dresserClerks: [{ clerkId: 9 }] })

  const [round] = records.collection('rounds').where(key)
  const designer = { ...round!.stages.designer, planned: start }
  records.collection('rounds').patch(round!.id, { stages: { ...round!.stages, designer } })
  laterWork.form.refiner = holderOf(photographer.clerkId)
  await laterWork.save()
  expect(records.collection('rounds').where(key)[0]!.stages).toMatchObject({
    designer,
    refiner: { clerks: [{ clerkId: photographer.clerkId }] },
  })
})

test('what is saved can be changed again though the round didn’t load anew, and an added row stays one', async () => {
  const { spotRows, spots, hold, cutOff } = await arrange()
  async function saveWithoutReload() {
    const release = hold('updatePhotoArrange')
    const saving = spotRows.save()
    await settled()
    const reconnect = cutOff('getOrderArrangeByOrderId')
    await release()
    await saving
    reconnect()
  }
  spotRows.rows[0]!.form.dresser = holderOf(9)
  await saveWithoutReload()
  spotRows.rows[0]!.form.dresser = holderOf(photographer.clerkId)
  await spotRows.save()
  expect(spots()[0]).toMatchObject({ dresserClerks: [{ clerkId: photographer.clerkId }] })

  spotRows.add()
  spotRows.rows[2]!.form.guidance = holderOf(photographer.clerkId)
  await saveWithoutReload()
  await spotRows.save()
  expect([spots().length, spotRows.rows.map(({ id }) => id)]).toEqual([3, spots().map(({ id }) => id)])
})

test('a shooting that is added stands in the store of the others, which offers its slots', async () => {
  const { spotRows, spots } = await arrange(child, 2)
  spotRows.add()
  spotRows.rows[2]!.form.guidance = holderOf(photographer.clerkId)
  await spotRows.save()
  expect(spots().map(({ photoStoreId }) => photoStoreId)).toEqual([2, 2, 2])
})

test('a row whose place has gone stays as typed, and so does the later work', async () => {
  const { spotRows, laterWork, spots, bookRival, sent } = await arrange()
  spotRows.rows[0]!.form.booking = bookingOf(start, end)
  laterWork.form.refiner = holderOf(photographer.clerkId)
  bookRival()
  bookRival()
  await spotRows.save()
  await spotRows.save()
  expect([toasts().at(-1), sent('updatePhotoArrange')]).toEqual(['档期已占用', []])
  expect(spots()[0]!.photographerStartDate).toBe('')
  expect([spotRows.rows[0]!.form.booking.day, laterWork.form.refiner.length]).toEqual([freeDay, 1])
})

test('whoever is booked in a slot that the service calls full gets other staff all the same', async () => {
  const { spotRows, records, spots, answer } = await arrange()
  const booked = { photographerStartDate: start, photographerEndDate: end, isUseSchedule: 1 }
  records.collection('arrangements').patch(spots()[0]!.id, booked)
  answer('appointmentShooting', { code: 1, data: [{ serviceTime: '09:00-10:30', remainCapacity: 0 }] })
  spotRows.rows[0]!.form.dresser = holderOf(9)
  await spotRows.save()
  expect(spots()[0]).toMatchObject({ ...booked, dresserClerks: [{ clerkId: 9 }] })
})

test('later work asks about a clash, and takes a dead server for none that could be overruled', async () => {
  const { laterWork, records, key, bookRival, cutOff, sent } = await arrange()
  bookRival()
  Object.assign(laterWork.form, { select: holderOf(photographer.clerkId), selection: bookingOf(`${freeDay} 09:30`) })
  const mend = cutOff('checkArrangeClerkTime')
  await laterWork.save()
  expect(sent('updateOrderArrange')).toEqual([])

  mend()
  const saving = laterWork.save()
  await pressInBox('确定')
  await saving
  expect(records.collection('appointments').where(key)).toMatchObject([
    { arrangeStartDate: `${freeDay} 09:30:00`, arrangeEndDate: `${freeDay} 11:00:00`, arrangeClerks: [photographer] },
  ])
})

test('a selection on a slot is the user’s own, also where the answer to its save got lost, and no colleague’s', async () => {
  const { laterWork, records, loseAnswer, sent } = await arrange()
  const { id: dayId } = offerPlaces(records, 2, scheduleTypes.select)
  laterWork.form.selection = { ...bookingOf(start, end), dayId }
  loseAnswer('updateOrderArrange')
  await laterWork.save()
  await laterWork.save()
  laterWork.form.refiner = holderOf(photographer.clerkId)
  await laterWork.save()
  expect([toasts().at(-1), sent('updateOrderArrange').length]).toEqual(['保存成功', 3])
})

test('who is taken away without an answer, and chosen again, has the later work', async () => {
  const { laterWork, records, key, loseAnswer } = await arrange()
  laterWork.form.refiner = holderOf(photographer.clerkId)
  await laterWork.save()
  loseAnswer('updateOrderArrange')
  for (const refiner of [holderOf(undefined), holderOf(photographer.clerkId)]) {
    laterWork.form.refiner = refiner
    await laterWork.save()
  }
  expect(records.collection('rounds').where(key)[0]!.stages.refiner.clerks).toMatchObject([
    { clerkId: photographer.clerkId },
  ])
})

test('whoever was refused to the user, and is chosen by a colleague, keeps the work when the user gives it up', async () => {
  const { laterWork, records, key, refuse } = await arrange()
  const [round] = records.collection('rounds').where(key)
  const allow = refuse('updateOrderArrange', '服务正忙')
  laterWork.form.refiner = holderOf(photographer.clerkId)
  await laterWork.save()
  allow()
  const refiner = { ...round!.stages.refiner, clerks: [photographer] }
  records.collection('rounds').patch(round!.id, { stages: { ...round!.stages, refiner } })
  Object.assign(laterWork.form, { refiner: holderOf(undefined), designer: holderOf(9) })
  await laterWork.save()
  expect(records.collection('rounds').where(key)[0]!.stages).toMatchObject({
    refiner: { clerks: [{ clerkId: photographer.clerkId }] },
    designer: { clerks: [{ clerkId: 9 }] },
  })
})

test('a home visit that a colleague has moved stays there when the user gives up the same move, which was refused', async () => {
  const { records, refuse } = openStudio()
  const { key, spots } = unbookedOrder(records, homeVisit)
  const [early, late] = [
    ['09:00:00', '11:00:00'],
    ['14:00:00', '16:00:00'],
  ].map(([from, to]) => ({ photographerStartDate: `${freeDay} ${from}`, photographerEndDate: `${freeDay} ${to}` }))
  records.collection('arrangements').patch(spots()[0]!.id, early!)
  await openScreen(HomeVisitDialog, { props: { guest: key }, as: '前台' })
  const moveTo = (time: string) => choose('预约时间', time, field('上门时间').closest('.el-form-item')!)
  const allow = refuse('updateAiyingArrange', '服务正忙')
  await moveTo('14:00-16:00 (0/2)')
  await press('保存')
  allow()
  records.collection('arrangements').patch(spots()[0]!.id, late!)
  await moveTo('09:00-11:00 (0/2)')
  await press('保存')
  expect(toasts().at(-1)).toContain('同事刚修改了拍摄时间')
  expect(spots()[0]).toMatchObject(late!)
})

test('a door team brings its crew, another slot sends it away, and the visit is saved whole', async () => {
  const { records } = openStudio()
  const { key, spots } = unbookedOrder(records, homeVisit)
  records.collection('arrangements').patch(spots()[0]!.id, { photographerStartDate: start })
  const team = records.collection('doorTeams').where({ storeId: 1 })[0]!
  await openScreen(HomeVisitDialog, { props: { guest: key }, as: '前台' })

  await choose('上门团队', team.teamName)
  expect(field('摄影师').value).not.toBe('')
  await choose('预约时间', '14:00-16:00 (0/2)', field('上门时间').closest('.el-form-item')!)
  expect(field('摄影师').value).toBe('')
  await choose('上门团队', team.teamName)
  await press('保存')

  const afternoon = `${freeDay} 14:00:00`
  expect(spots()[0]).toMatchObject({
    photographerStartDate: afternoon,
    teamId: team.id,
    photographerClerks: [{ clerkId: team.photographerId }],
  })
  expect(records.collection('rounds').where(key)[0]!.stages.beginner.planned).toBe(afternoon)
  expect(records.collection('appointments').where(key)).toMatchObject([
    { arrangeStartDate: afternoon, isUseSchedule: 0 },
  ])
})

test('a home visit whose answer got lost is saved again without a word of colleagues, and can be moved back', async () => {
  const { records, loseAnswer, sent } = openStudio()
  const { key, spots } = unbookedOrder(records, homeVisit)
  records.collection('arrangements').patch(spots()[0]!.id, { photographerStartDate: start })
  await openScreen(HomeVisitDialog, { props: { guest: key }, as: '前台' })
  await choose('预约时间', '14:00-16:00 (0/2)', field('上门时间').closest('.el-form-item')!)
  await choose('上门团队', records.collection('doorTeams').where({ storeId: 1 })[0]!.teamName)
  loseAnswer('updateAiyingArrange')
  await press('保存')
  await press('保存')
  expect([toasts().at(-1), sent('updateAiyingArrange').length]).toEqual(['保存成功', 2])

  loseAnswer('updateAiyingArrange')
  for (const time of ['09:00-11:00 (0/2)', '14:00-16:00 (0/2)']) {
    await choose('预约时间', time, field('上门时间').closest('.el-form-item')!)
    await press('保存')
  }
  expect(spots()[0]!.photographerStartDate).toBe(`${freeDay} 14:00:00`)
})

test('a team that another family has at the visit’s time isn’t offered, and isn’t sent where that came up meanwhile', async () => {
  const { records, sent } = openStudio({
    beyond: ['photograph/appointmentShooting data(teamSchedules(remainCapacity))'],
  })
  const [own, rival] = [unbookedOrder(records, homeVisit), unbookedOrder(records, homeVisit)]
  const teams = records.collection('doorTeams').where({ storeId: 1 })
  const teamSchedules = teams.map(({ id: teamId }) => ({ teamId, maximumCapacity: 1 }))
  const slot = offerPlaces(records, 2, scheduleTypes.aiYing)
  records.collection('dayControls').patch(slot.id, { teamSchedules })
  const time = { photographerStartDate: start, photographerEndDate: end, isUseSchedule: 1 }
  const book = ({ spots }: typeof own, fields: object) =>
    records.collection('arrangements').patch(spots()[0]!.id, { ...time, ...fields })
  book(own, {})
  book(rival, { teamId: teams[0]!.id })
  await openScreen(HomeVisitDialog, { props: { guest: own.key }, as: '前台' })
  expect(await optionsOf('上门团队')).toEqual([`${teams[0]!.teamName}（已约满）`, teams[1]!.teamName])
  await choose('上门团队', teams[1]!.teamName)
  book(rival, { teamId: teams[1]!.id })
  await press('保存')
  expect([toasts().at(-1), sent('updateAiyingArrange')]).toEqual([
    '该上门团队在这个时间已约满，请选择其他时间或团队',
    [],
  ])
})

test('no door team is on offer before its people are known', async () => {
  const { records, hold } = openStudio()
  const { key, spots } = unbookedOrder(records, homeVisit)
  const teamSchedules = records
    .collection('doorTeams')
    .where({ storeId: 1 })
    .map(({ id: teamId }) => ({ teamId, maximumCapacity: 1 }))
  records.collection('dayControls').patch(offerPlaces(records, 2, scheduleTypes.aiYing).id, { teamSchedules })
  records.collection('arrangements').patch(spots()[0]!.id, { photographerStartDate: start })
  const arrive = hold('getDoorTeams')
  await openScreen(HomeVisitDialog, { props: { guest: key }, as: '前台' })
  expect(await optionsOf('上门团队')).toEqual([])
  await arrive()
  expect(await optionsOf('上门团队')).toHaveLength(teamSchedules.length)
})

test('two people who each choose a door team get one of the two, with nobody of the other', async () => {
  const { records, sent } = openStudio()
  const { key, spots } = unbookedOrder(records, homeVisit)
  records.collection('arrangements').patch(spots()[0]!.id, { photographerStartDate: start })
  const [own, other] = records.collection('doorTeams').where({ storeId: 1 })
  records.collection('doorTeams').patch(own!.id, { dresserId: '' })
  await openScreen(HomeVisitDialog, { props: { guest: key }, as: '前台' })
  await choose('上门团队', own!.teamName)
  const dresserClerks = [{ clerkId: 9, clerkName: '叶清欢', storeId: 1 }]
  records.collection('arrangements').patch(spots()[0]!.id, { teamId: other!.id, dresserClerks })
  await press('保存')
  expect(document.body.textContent).toContain('同事也修改了上门团队')
  await pressInBox('保存我的')
  expect(sent('updateAiyingArrange')).toMatchObject([
    { photoArranges: { teamId: own!.id, photographerId: own!.photographerId } },
  ])
  expect(sent('updateAiyingArrange')[0]!.photoArranges).not.toMatchObject({ dresserId: 9 })
})

test('a door team takes no finished work from whoever has done it', async () => {
  const { records, accept, sent } = openStudio({ as: '前台' })
  const { key, spots } = unbookedOrder(records, homeVisit)
  records.collection('arrangements').patch(spots()[0]!.id, { photographerStartDate: start })
  const team = records.collection('doorTeams').where({ storeId: 1 })[0]!
  await openScreen(HomeVisitDialog, { props: { guest: key }, as: '前台' })
  await choose('上门团队', team.teamName)
  const { id, stages } = records.collection('rounds').where(key)[0]!
  const beginner = { ...stages.beginner, status: 1, clerks: [photographer] }
  records.collection('rounds').patch(id, { stages: { ...stages, beginner } })
  accept('updateAiyingArrange')
  await press('保存')
  expect(toasts().at(-1)).toContain('初修师的工作已完成，人员保持不变')
  const { photoArranges, beginnerId } = sent('updateAiyingArrange')[0]!
  expect([photoArranges, beginnerId]).toMatchObject([{ teamId: team.id }, photographer.clerkId])
})

test('a home visit keeps its team, its staff and its later work where the day that was picked has no slots', async () => {
  const { records, answer, hold, sent } = openStudio()
  const { key, spots } = unbookedOrder(records, homeVisit)
  records.collection('arrangements').patch(spots()[0]!.id, { photographerStartDate: start })
  const team = records.collection('doorTeams').where({ storeId: 1 })[0]!
  await openScreen(HomeVisitDialog, { props: { guest: key }, as: '前台' })
  await choose('上门团队', team.teamName)
  const visitTime = field('上门时间').closest('.el-form-item')!
  await choose('预约时间', '14:00-16:00 (0/2)', visitTime)
  await choose('上门团队', team.teamName)

  answer('appointmentShooting', { code: 1, data: [] })
  const release = hold('appointmentShooting')
  await pickDay(dayAfter(71))
  await type('预约时间', '14:00', visitTime)
  await release()
  expect(toasts().at(-1)).toBe('当天没有档期')
  await press('保存')
  expect(sent('updateAiyingArrange').at(-1)).toMatchObject({
    beginnerId: team.beginnerId,
    selectDate: `${freeDay} 14:00:00`,
    photoArranges: { teamId: team.id, photographerId: team.photographerId },
  })
})

test('what was shot meanwhile keeps its crew, in a row and at home', async () => {
  const { spotRows, records, spots, sent } = await arrange()
  const shoot = ({ id }: { id: number }) => records.collection('arrangements').patch(id, { photographerStatus: 1 })
  spotRows.rows[0]!.form.dresser = [{ clerkId: 9, name: '叶清欢', storeId: 1 }]
  shoot(spots()[0]!)
  await spotRows.save()
  expect([toasts().at(-1), sent('updatePhotoArrange'), spotRows.rows[0]!.status]).toEqual(['订单已拍摄', [], 1])

  const visit = unbookedOrder(records, homeVisit)
  records.collection('arrangements').patch(visit.spots()[0]!.id, { photographerStartDate: start })
  await openScreen(HomeVisitDialog, { props: { guest: visit.key }, as: '前台' })
  await choose('上门团队', records.collection('doorTeams').where({ storeId: 1 })[0]!.teamName)
  shoot(visit.spots()[0]!)
  await press('保存')
  expect([toasts().at(-1), sent('updateAiyingArrange')]).toEqual(['订单已拍摄', []])
})

test('a door team known by ids alone is shown by its names, and comes to the visit that is meant', async () => {
  const { records, sent } = openStudio()
  const order = unbookedOrder(records, homeVisit)
  const team = records.collection('doorTeams').where({ storeId: 1 })[0]!
  const [first] = order.spots()
  const { id: _, ...fields } = first!
  const booked = { photographerStartDate: start, photographerEndDate: `${freeDay} 11:00:00` }
  const second = records.collection('arrangements').insert({ ...fields, ...booked })
  await openScreen(HomeVisitDialog, { props: { guest: { ...order.key, photoId: second.id } }, as: '前台' })

  await choose('上门团队', team.teamName)
  expect(field('初修师').value).toBe(records.collection('clerks').find(Number(team.beginnerId))!.name)
  await press('保存')
  expect(sent('checkPhotoClerkTime')).toEqual([])
  expect(order.spots().map(({ teamId }) => teamId)).toEqual([
    ...order
      .spots()
      .slice(1)
      .map(() => ''),
    team.id,
  ])
})

test('a round in another store of the group brings that one’s way of booking along, and is shown without it where the list is refused', async () => {
  // not every service tells a store's way of booking
  const { records, cutOff, refuse, sent } = openStudio({
    beyond: ['store/getDravelStoreList/: data(photoScheduleStatus)'],
  })
  const { key } = unbookedOrder(records)
  shootElsewhere(records, key.orderId)
  const mend = cutOff(/getDravelStoreList/)
  expect(await loadRound(key)).toMatchObject({ ok: false })
  expect(toasts()).toHaveLength(1)
  mend()
  const allow = refuse(/getDravelStoreList/, '没有权限')
  expect(await loadRound(key)).toMatchObject({ ok: true })
  expect(toasts()).toHaveLength(1)
  allow()
  expect(await loadRound(key)).toMatchObject({ ok: true })
  expect([1, 2].map((storeId) => booksOnSlotsIn('shooting', storeId))).toEqual([true, false])
  expect(sent(/getDravelStoreList/)).toHaveLength(3)
})

test.each([
  ['shootings', ShootingDialog, child],
  ['a home visit', HomeVisitDialog, homeVisit],
])('whoever arranges %s in another store is offered the studios of that one', async (_, Dialog, kind) => {
  const { records } = openStudio()
  const { key } = unbookedOrder(records, kind)
  const room = shootElsewhere(records, key.orderId)
  await openScreen<Component>(Dialog, { props: { guest: key } })
  expect(await optionsOf('影棚')).toContain(room)
})
