import { expect, test } from 'vitest'
import { bookingOf, noBooking } from '@/common/slots'
import { choose, click, dialog, field, optionsOf, press, pressInBox, settled, toasts, type } from '@test/page'
import { freeDay, morning, offerPlaces, shootElsewhere, unbookedOrder } from '@test/schedule'
import { openScreen, openState, openStudio } from '@test/screen'
import PhotoControlDialog from './PhotoControlDialog.vue'
import { takeTeam } from './spots/spotBooking'
import { useArrangedRound } from './useArrangedRound'

const [start, end] = morning
const photographer = { clerkId: 6, clerkName: '何嘉树', storeId: 1 }
const colleague = { clerkId: 7, clerkName: '唐一鸣', storeId: 1 }

function arrange(places = 1, kind?: number) {
  const studio = openStudio()
  offerPlaces(studio.records, places)
  const order = unbookedOrder(studio.records, kind)
  /** Another window books the morning. */
  function bookRival(fields: object = {}) {
    const [spot] = unbookedOrder(studio.records).spots()
    studio.records
      .collection('arrangements')
      .patch(spot!.id, { photographerStartDate: start, photographerEndDate: end, ...fields })
  }
  const open = async (photoTime: readonly string[] = morning) =>
    (await openState(() => useArrangedRound(order.row, photoTime))).state
  return { ...studio, ...order, bookRival, open }
}

test.each(['before the save', 'during the save'])(
  'the last place goes %s: staff and remark stay, and it saves without a place',
  async (when) => {
    const { spots, bookRival, open, hold } = arrange()
    const { bookings } = await open()
    const row = bookings.rows[0]!
    Object.assign(row.form, { remark: '要气球' })
    row.form.crew.photographerClerks = [photographer]

    if (when === 'before the save') bookRival()
    const release = hold(when === 'before the save' ? 'appointmentShooting' : 'checkPhotoClerkTime')
    const saving = bookings.save(row)
    await settled()
    if (when === 'during the save') bookRival()
    await release()
    await saving
    expect(toasts().at(-1)).toBe('档期已占用')
    expect(spots()[0]).toMatchObject({ photographerStartDate: '', remark: '' })

    await bookings.save(bookings.rows[0]!)
    expect(spots()[0]).toMatchObject({
      photographerStartDate: start,
      isUseSchedule: 0,
      remark: '要气球',
      photographerClerks: [photographer],
    })
  },
)

test('a proposed time loses its slot where that is full, and its day from the deadline on', async () => {
  const { records, bookRival, open } = arrange()
  const proposed = async () => (await open()).bookings.rows[0]!.form.booking
  expect(await proposed()).toEqual(bookingOf(start, end))
  bookRival()
  expect(await proposed()).toEqual(noBooking(freeDay))
  records
    .collection('scheduleSettings')
    .upsert({ storeId: 1, type: 1, week: '-1' }, { scheduleMinute: '', endSchedule: `${freeDay} 00:00:00` })
  expect(await proposed()).toEqual(noBooking())
})

test('beside a time that was just booked, the proposed one stands in no other spot as if it were booked, too', async () => {
  const { spots, open } = arrange(2)
  const { bookings } = await open()
  const days = () => bookings.rows.map(({ form }) => form.booking.day)
  expect(days()).toEqual([freeDay, freeDay])
  await bookings.save(bookings.rows[0]!)
  await bookings.add()
  expect(days()).toEqual([freeDay, '', ''])
  expect(spots().map(({ photographerStartDate }) => photographerStartDate)).toEqual([start, ''])
})

test('two quick saves both arrive, once each, and what is typed elsewhere outlasts their reloads', async () => {
  const { spots, open, sent } = arrange()
  const control = await open()
  control.appointments[0]!.entries[0]!.form.clerks = [photographer]
  control.laterWork.entry!.form.refinerClerks = [photographer]
  const { rows, save } = control.bookings
  await Promise.all([...rows, ...rows].map((row) => save(row)))

  expect(sent('updatePhotoArrange')).toHaveLength(2)
  expect(spots().map((spot) => spot.photographerStartDate)).toEqual([start, start])
  expect(control.edited).toEqual({ bookings: false, appointments: true, laterWork: true })
})

test('a clash is asked about, and only 确定 saves', async () => {
  const { spots, bookRival, open } = arrange(2)
  bookRival({ photographerClerks: [photographer] })
  const { bookings } = await open()
  bookings.rows[0]!.form.crew.photographerClerks = [photographer]
  for (const [answer, stored] of [
    ['取消', ''],
    ['确定', start],
  ] as const) {
    const saving = bookings.save(bookings.rows[0]!)
    await expect
      .poll(() => document.body.textContent)
      .toContain(`何嘉树在${freeDay} 09:00-10:30已有拍摄安排, 是否继续?`)
    await pressInBox(answer)
    await saving
    expect(spots()[0]!.photographerStartDate).toBe(stored)
  }
})

test('an added shooting takes the staff above, is stored once though the reload fails, and can be deleted', async () => {
  const { spots, open, cutOff, hold } = arrange()
  const control = await open([])
  const { bookings } = control
  await bookings.add()
  await bookings.add()
  expect([toasts().at(-1), bookings.rows.length]).toEqual(['请先保存摄控', 3])
  bookings.rows[1]!.form.crew.dresserClerks = [photographer]
  bookings.copyStaff(bookings.rows[2]!)

  const release = hold('updatePhotoArrange')
  const saving = bookings.save(bookings.rows[2]!)
  await settled()
  const reconnect = cutOff('getOrderArrangeByOrderId')
  await release()
  await saving
  await bookings.save(bookings.rows[2]!)
  reconnect()
  await control.reload()
  expect(spots().map(({ dresserClerks }) => dresserClerks.length)).toEqual([0, 0, 1])
  expect(bookings.rows.map(({ id }) => id)).toEqual(spots().map(({ id }) => id))

  for (const row of bookings.rows.slice(1)) await bookings.remove(row)
  expect([spots().length, bookings.mayRemove(bookings.rows[0]!)]).toEqual([1, false])
})

test('a shooting that is booked is deleted only when that is meant', async () => {
  const { records, spots, open } = arrange()
  records.collection('arrangements').patch(spots()[1]!.id, { photographerStartDate: start, photographerEndDate: end })
  const { bookings } = await open([])
  for (const [answer, left] of [
    ['取消', 2],
    ['确定', 1],
  ] as const) {
    const removing = bookings.remove(bookings.rows[1]!)
    await pressInBox(answer)
    await removing
    expect(spots()).toHaveLength(left)
  }
})

test('what a colleague has changed in a shooting stays, and is asked about only where both changed it', async () => {
  const { records, spots, open } = arrange()
  const control = await open([])
  const row = () => control.bookings.rows[0]!

  const moved = `${freeDay} 13:00:00`
  row().form.remark = '要气球'
  records.collection('arrangements').patch(spots()[0]!.id, {
    photographerStartDate: moved,
    photographerEndDate: moved,
    photographerClerks: [colleague],
  })
  await control.bookings.save(row())
  expect(toasts().at(-1)).toBe('摄控保存成功。同事刚修改了拍摄时间、摄影师，已为您保留')
  expect(spots()[0]).toMatchObject({
    remark: '要气球',
    photographerStartDate: moved,
    photographerClerks: [{ clerkId: 7 }],
  })

  row().form.crew.photographerClerks = [photographer]
  records.collection('arrangements').patch(spots()[0]!.id, { photographerClerks: [] })
  const saving = control.bookings.save(row())
  await expect.poll(() => document.body.textContent).toContain('摄影师（您：何嘉树，同事：空）')
  await pressInBox('保留同事的')
  await saving
  expect(spots()[0]!.photographerClerks).toEqual([])

  row().form.remark = '不要气球'
  records.collection('arrangements').remove(spots()[0]!.id)
  await control.bookings.save(row())
  expect([toasts().at(-1), control.bookings.rows.length]).toEqual(['同事刚刚删除或移动了这条安排', 1])
})

test('later work keeps the staff and the dates that a colleague has planned meanwhile', async () => {
  const { records, key, open } = arrange()
  const { laterWork } = await open([])
  const round = () => records.collection('rounds').where(key)[0]!
  const { stages } = round()
  laterWork.entry!.form.refinerClerks = [photographer]
  const designer = { ...stages.designer, planned: start, clerks: [colleague] }
  records.collection('rounds').patch(round().id, { stages: { ...stages, designer } })
  await laterWork.save()
  expect(round().stages).toMatchObject({ refiner: { clerks: [photographer] }, designer })
})

test('a change whose answer got lost is saved anew over what a colleague has made of it', async () => {
  const { records, spots, open, loseAnswer } = arrange()
  const { bookings } = await open([])
  const row = bookings.rows[0]!
  row.form.remark = '要气球'
  loseAnswer('updatePhotoArrange', 2)
  await bookings.save(row)
  records.collection('arrangements').patch(spots()[0]!.id, { remark: '不要气球' })
  const saving = bookings.save(row)
  await pressInBox('保存我的')
  await saving
  expect(spots()[0]!.remark).toBe('要气球')
})

test('who is taken away without an answer, and chosen again, has the work', async () => {
  const { records, key, spots, open, loseAnswer } = arrange()
  const { bookings, laterWork } = await open([])
  async function choose(...staff: (typeof photographer)[]) {
    bookings.rows[0]!.form.crew.photographerClerks = staff
    laterWork.entry!.form.refinerClerks = staff
    await bookings.save(bookings.rows[0]!)
    await laterWork.save()
  }
  await choose(photographer)
  for (const save of ['updatePhotoArrange', 'updateOrderArrangeControl']) loseAnswer(save)
  await choose()
  await choose(photographer)
  expect(spots()[0]).toMatchObject({ photographerClerks: [photographer] })
  expect(records.collection('rounds').where(key)[0]!.stages.refiner.clerks).toMatchObject([photographer])
})

test('what a colleague has taken back stays so, also after a save without an answer and one that was held back', async () => {
  const { records, spots, open, loseAnswer, bookRival } = arrange(2)
  const { bookings } = await open()
  const row = bookings.rows[0]!
  row.form.crew.photographerClerks = [photographer]
  loseAnswer('updatePhotoArrange', 2)
  await bookings.save(row)
  bookRival({ photographerClerks: [photographer] })
  for (const [remark, answer] of [
    ['要气球', '取消'],
    ['', '确定'],
  ] as const) {
    records.collection('arrangements').patch(spots()[0]!.id, { remark })
    const saving = bookings.save(row)
    await pressInBox(answer)
    await saving
  }
  expect(spots()[0]).toMatchObject({ photographerClerks: [photographer], remark: '' })
})

test('whoever was refused to the user, and is chosen by a colleague, keeps the work when the user gives it up', async () => {
  const { records, key, open, refuse } = arrange()
  const { laterWork } = await open([])
  const round = () => records.collection('rounds').where(key)[0]!
  const allow = refuse('updateOrderArrangeControl', '服务正忙')
  laterWork.entry!.form.refinerClerks = [photographer]
  await laterWork.save()
  allow()
  const refiner = { ...round().stages.refiner, clerks: [photographer] }
  records.collection('rounds').patch(round().id, { stages: { ...round().stages, refiner } })
  Object.assign(laterWork.entry!.form, { refinerClerks: [], designerClerks: [colleague] })
  await laterWork.save()
  expect(round().stages).toMatchObject({ refiner, designer: { clerks: [colleague] } })
})

test('a shooting and an appointment whose answers got lost are stored once, also when they were changed since', async () => {
  const { records, key, spots, open, loseAnswer, cutOff, hold, sent } = arrange()
  const control = await open([])
  await control.bookings.add()
  loseAnswer('updatePhotoArrange')
  await control.bookings.save(control.bookings.rows[2]!)
  expect([spots().length, sent('updatePhotoArrange').length, control.bookings.rows.length]).toEqual([3, 1, 3])

  const selections = control.appointments[0]!
  const stored = () => records.collection('appointments').where({ ...key, type: 3 })
  const entry = selections.entries[0]!
  entry.form.booking = bookingOf(`${freeDay} 09:30`, `${freeDay} 11:00`)
  const release = hold('saveOrderArrangeSub')
  loseAnswer('saveOrderArrangeSub', 2)
  const saving = selections.save(entry)
  await settled()
  const mend = cutOff('getOrderArrangeByOrderId')
  await release()
  await saving
  mend()
  entry.form.clerks = [photographer]
  await selections.save(entry)
  await selections.save(selections.entries[0]!)
  expect(stored()).toMatchObject([{ arrangeStartDate: `${freeDay} 09:30:00`, arrangeClerks: [photographer] }])
})

test('an appointment at a free time whose answer got lost is stored once', async () => {
  const { records, key, row, loseAnswer } = arrange()
  const [settings] = records.collection('storeSettings').where({ storeId: 1 })
  records.collection('storeSettings').patch(settings!.id, { selectScheduleStatus: 0 })
  await openScreen(PhotoControlDialog, { props: { order: row } })
  await press('选片、看版与取件')
  const block = dialog()!.querySelector('section[aria-label="选片"]')!
  await type('选择日期', end, block)
  loseAnswer('saveOrderArrangeSub')
  await press('保存', block)
  await press('保存', block)
  expect(records.collection('appointments').where({ ...key, type: 3 })).toMatchObject([{ arrangeStartDate: end }])
})

test('a home visit has its own slots and words, and its door team brings its staff', async () => {
  const { open, sent } = arrange(1, 5)
  const { bookings } = await open()
  const row = bookings.rows[0]!
  expect(sent('appointmentShooting')[0]).toMatchObject({ type: 3 })
  row.form.crew.guidanceClerks = [photographer]
  takeTeam(row.form, { id: 1, teamName: '一组', storeId: 1, photographerId: 6, photographer: '何嘉树' })
  expect(row.form.crew).toMatchObject({ photographerClerks: [photographer], guidanceClerks: [] })
  row.form.booking = noBooking(freeDay)
  await bookings.save(row)
  expect(toasts().at(-1)).toBe('请选择上门预约时间')
})

test('a door team that another family has at that time isn’t sent to a second one', async () => {
  const { records, open, sent, answer } = arrange(1, 5)
  const [team] = records.collection('doorTeams').where({ storeId: 1 })
  const { bookings } = await open()
  const row = bookings.rows[0]!
  const teamSchedules = [{ teamId: team!.id, teamName: team!.teamName, remainCapacity: 0 }]
  answer('appointmentShooting', {
    code: 1,
    data: [{ serviceTime: '09:00-10:30', remainCapacity: 1, teamSchedules }],
  })
  takeTeam(row.form, { id: team!.id, teamName: team!.teamName, storeId: 1 })
  await bookings.save(row)
  expect([toasts().at(-1), sent('updatePhotoArrange')]).toEqual([
    '该上门团队在这个时间已约满，请选择其他时间或团队',
    [],
  ])
})

test('appointments are booked, added and given back; the pickup and the later work are saved', async () => {
  const { records, key, row } = arrange()
  await openScreen(PhotoControlDialog, { props: { order: row } })
  const stored = (type: number) => records.collection('appointments').where({ ...key, type })
  await press('选片、看版与取件')
  const block = (name: string) => dialog()!.querySelector(`section[aria-label="${name}"]`)!

  await click(field('选择日期', block('选片')))
  await expect.poll(() => document.querySelector('[data-day]')).toBeTruthy()
  while (!document.querySelector(`[data-day="${freeDay}"]`)) await press('下个月')
  await click(document.querySelector(`[data-day="${freeDay}"]`))
  await press('保存', block('选片'))
  expect(toasts().at(-1)).toBe('请选择选片预约时间')

  await choose('请选择时间', '09:30-11:00 (0/2)', block('选片'))
  await press('保存', block('选片'))
  expect(stored(3)).toMatchObject([{ arrangeStartDate: `${freeDay} 09:30:00`, arrangeEndDate: `${freeDay} 11:00:00` }])

  await press('添加选片档期')
  await press('添加选片档期')
  expect(toasts().at(-1)).toBe('请选择选片预约日期')
  await press('删除', block('选片'))
  const booked = `${freeDay} 09:30:00`
  for (const [answer, left] of [
    ['取消', booked],
    ['确定', ''],
  ] as const) {
    await press('清空日期', block('选片'))
    expect(document.body.textContent).toContain(`客户原来的预约 ${freeDay} 09:30-11:00 会取消`)
    await pressInBox(answer)
    expect(stored(3)).toMatchObject([{ arrangeStartDate: left }])
  }
  for (const clock of ['10:00:00', '14:00:00'])
    records
      .collection('appointments')
      .insert({ ...stored(3)[0]!, id: undefined, arrangeStartDate: `${freeDay} ${clock}` })
  await press('拍摄安排')
  await press('选片、看版与取件')
  await press('删除', block('选片'))
  await pressInBox('确定')
  expect(stored(3).filter((one) => one.arrangeStartDate)).toHaveLength(1)
  expect(block('选片').querySelectorAll('form')).toHaveLength(1)

  await type('选择日期', end, block('取件'))
  await press('保存', block('取件'))
  expect(stored(4)).toMatchObject([{ arrangeStartDate: end }])

  await press('后期安排')
  await type('精修计划时间', start)
  await press('保存后期安排')
  expect(records.collection('rounds').where(key)[0]!.stages.refiner.planned).toBe(start)
})

test('an appointment goes though the service tells neither its store nor whether it takes a place', async () => {
  const { key, open, answer, sent } = arrange()
  const control = await open([])
  const told = { id: 7, ...key, storeId: 1, type: 3, arrangeStartDate: `${freeDay} 09:30:00`, arrangeClerks: [] }
  answer('getOrderArrangeByOrderId', { code: 1, data: { id: 1, ...key, selectners: [told] } })
  answer('saveOrderArrangeSub', { code: 1 })
  await control.reload()
  const selections = control.appointments[0]!
  expect(selections.entries[0]!.form).toMatchObject({ storeId: '', isUseSchedule: '' })
  const removing = selections.remove(selections.entries[0]!)
  await pressInBox('确定')
  await removing
  expect(sent('saveOrderArrangeSub')).toMatchObject([{ id: 7, arrangeClerks: [] }])
})

test('a time that is taken away stands there no more where the answer gets lost, and again where it is refused', async () => {
  const { records, key, open, loseAnswer, refuse } = arrange()
  const fields = { storeId: 1, status: 0, isUseSchedule: 1, arrangeStoreId: 1, arrangeClerks: [], remark: '' }
  const time = { arrangeStartDate: `${freeDay} 09:30:00`, arrangeEndDate: `${freeDay} 11:00:00` }
  records.collection('appointments').insert({ ...key, type: 3, backColor: '', ...fields, ...time })
  const control = await open([])
  const entry = () => control.appointments[0]!.entries[0]!
  async function clear() {
    entry().form.booking = noBooking()
    const clearing = control.appointments[0]!.cancel(entry())
    await pressInBox('确定')
    await clearing
  }
  const allow = refuse('saveOrderArrangeSub', '服务正忙')
  await clear()
  expect(entry().form.booking.day).toBe(freeDay)
  allow()
  loseAnswer('saveOrderArrangeSub', 2)
  await clear()
  expect(entry().form.booking.day).toBe('')
  entry().form.booking = bookingOf(time.arrangeStartDate, time.arrangeEndDate)
  await control.appointments[0]!.save(entry())
  expect(records.collection('appointments').where({ ...key, type: 3 })).toMatchObject([time])
})

test('another store takes the customer’s time away: that is told at once, asked before the save, and undone by the way back', async () => {
  const { records, row, spots, sent } = arrange()
  const spot = spots().at(-1)!
  const placed = { studioId: 5, teamId: 2, photographerClerks: [photographer] }
  records
    .collection('arrangements')
    .patch(spot.id, { photographerStartDate: start, photographerEndDate: end, ...placed })
  await openScreen(PhotoControlDialog, { props: { order: row } })
  const line = field('门店').closest('tr')!
  const [own, other] = [1, 2].map((id) => records.collection('stores').find(id)!.name)
  await choose('门店', other!, line)
  expect(toasts().at(-1)).toContain(`原来的预约 ${freeDay} 09:00-10:30 会取消`)
  await press('保存本次摄控', line)
  await pressInBox('取消')
  expect(sent('updatePhotoArrange')).toEqual([])
  await choose('门店', own!, line)
  await press('保存本次摄控', line)
  expect(spots().at(-1)).toMatchObject({ photographerStartDate: start, photoStoreId: 1, ...placed })
})

test('a shooting that has taken place meanwhile keeps its crew, and isn’t deleted', async () => {
  const { spots, records, open, sent } = arrange()
  const booked = { photographerStartDate: start, photographerEndDate: end }
  for (const { id } of spots()) records.collection('arrangements').patch(id, booked)
  const { bookings } = await open()
  const [row] = bookings.rows
  row!.form.crew.photographerClerks = [photographer]
  records.collection('arrangements').patch(spots()[0]!.id, { photographerStatus: 1 })
  const removing = bookings.remove(row!)
  await pressInBox('确定')
  await removing
  await bookings.save(row!)
  expect([toasts().at(-1), sent('deleteScenicPhotoArrange'), sent('updatePhotoArrange')]).toEqual([
    '订单已拍摄',
    [],
    [],
  ])
})

test('the studios on offer are those of the store in which a shooting lies', async () => {
  const { records, key, row } = arrange()
  const room = shootElsewhere(records, key.orderId)
  await openScreen(PhotoControlDialog, { props: { order: row } })
  expect(await optionsOf('影棚')).toContain(room)
})

test('what a service tells of a round goes back whole, a room that is gone and free times included', async () => {
  const { records, key, open, answer, sent } = arrange()
  const [settings] = records.collection('storeSettings').where({ storeId: 1 })
  records.collection('storeSettings').patch(settings!.id, { photoScheduleStatus: 0 })
  const clerk = { ...photographer, id: 90, departmentId: 4 }
  const spot = { id: 7, ...key, storeId: 1, photoStoreId: 1, scenicId: 3, scenicId2: 5, studioId: 12, own: 'kept' }
  const room = { studioName: '已拆除的影棚', photographerStartDate: start, photographerEndDate: end }
  const orderArrange = { bookingPickUp: `${freeDay} 10:30:00`, takedClerks: [clerk], takedStoreId: 1 }
  // no ids beside the lists, and no lists but this one
  const data = {
    scenicPhotoArrangeInfos: [{ photoArrange: { ...spot, ...room }, photographerClerks: [clerk], more: 1 }],
  }
  answer('getOrderArrangeByOrderId', { code: 1, data: { ...data, orderArrange } })
  answer('updatePhotoArrange', { code: 1 })
  answer('checkPhotoClerkTime', { code: 1, data: null })

  const { bookings, appointments } = await open([])
  bookings.rows[0]!.form.remark = '要气球'
  await bookings.save(bookings.rows[0]!)
  expect(sent('updatePhotoArrange')).toMatchObject([
    { photoArrange: { ...spot, ...room, remark: '要气球' }, photographerClerks: [{ ...clerk, isMaster: 1 }], more: 1 },
  ])

  const pickup = appointments.at(-1)!
  for (const note of [photographer, colleague]) {
    pickup.entries[0]!.form.clerks = [note]
    await pickup.save(pickup.entries[0]!)
  }
  expect(sent('updatePickUp').map(({ bookingPickUp }) => bookingPickUp)).toEqual(
    Array(2).fill(orderArrange.bookingPickUp),
  )
  expect(pickup.entries).toHaveLength(1)
})

test('a round that comes without data is told as a failure, and can be loaded again', async () => {
  const { row, answer } = arrange()
  const mend = answer('getOrderArrangeByOrderId', { code: 1, data: null })
  await openScreen(PhotoControlDialog, { props: { order: row } })
  expect(dialog()!.textContent).toContain('加载失败')
  mend()
  await press('重新加载')
  expect(dialog()!.textContent).toContain('保存本次摄控')
})
