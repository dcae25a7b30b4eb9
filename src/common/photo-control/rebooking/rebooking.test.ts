import { expect, test } from 'vitest'
import ChangeRecords from '@/common/rounds/ChangeRecords.vue'
import { addGrowthOrder } from '@test/orders'
import { cellsOf, choose, dialog, field, optionsOf, press, pressInBox, toasts, type } from '@test/page'
import { dayAfter, freeDay, offerPlaces, shootElsewhere, unbookedOrder } from '@test/schedule'
import { openScreen, openStudio } from '@test/screen'
import RebookingDialog from './RebookingDialog.vue'

/** Until when a round was booked. */
const beyond = ['photograph/list data(content(*))']

test('a round is moved with all its spots, and the booking shows in its history and its change records', async () => {
  const { records, refuse } = openStudio({
    beyond: [...beyond, 'photograph/selectYuYue data(*)', 'arrange/getChangeRecord data(content(*))'],
  })
  const { row, spots } = unbookedOrder(records)
  const times = { photographerStartDate: `${freeDay} 08:00:00`, photographerEndDate: `${freeDay} 08:30:00` }
  for (const { id } of spots()) records.collection('arrangements').patch(id, times)
  const { close } = await openScreen(RebookingDialog, { props: { order: row } })

  const [first, second] = spots()
  expect(dialog()!.textContent).toContain(`${first!.scenicName}、${second!.scenicName}`)
  expect((await optionsOf('预约时间')).slice(0, 2)).toEqual(['08:00-08:30', '09:00-10:30\u00a0(0/2)'])
  await choose('预约时间', '13:30-15:00 (0/3)')
  await choose('摄影师', '唐一鸣')
  await type('备注', '宝宝感冒，改到下午')
  const allow = refuse('anginYuYue', '服务正忙')
  await press('确定')
  await expect.poll(() => toasts().at(-1)).toBe('服务正忙') // a busy computer is late with it
  allow()
  await press('确定')

  expect(toasts().at(-1)).toBe('预约成功')
  const moved = { photographerEndDate: `${freeDay} 15:00:00`, photographerClerks: [{ clerkName: '唐一鸣' }] }
  expect(spots()).toMatchObject([moved, moved])
  expect([dialog()!.querySelectorAll('.earlier li').length, field('备注').value]).toEqual([1, ''])

  close()
  await openScreen(ChangeRecords, { props: { round: row } })
  expect(cellsOf('宝宝感冒，改到下午')).toMatchObject({
    变更前: `${freeDay} 08:00-08:30`,
    变更后: `${freeDay} 13:30-15:00`,
  })
})

test('a shooting in another store of the group is moved on the slots of that one, and stays there', async () => {
  const { records, sent } = openStudio()
  const { row, spots } = unbookedOrder(records)
  const times = { photographerStartDate: `${freeDay} 08:00:00`, photographerEndDate: `${freeDay} 08:30:00` }
  for (const { id } of spots()) records.collection('arrangements').patch(id, times)
  shootElsewhere(records, row.orderId)
  records.collection('dayControls').patch(offerPlaces(records, 2).id, { storeId: 2 })
  const [settings] = records.collection('storeSettings').where({ storeId: 2 })
  records.collection('storeSettings').patch(settings!.id, { photoScheduleStatus: 1 })
  await openScreen(RebookingDialog, { props: { order: row } })
  const { name } = records.collection('stores').find(2)!
  expect(dialog()!.textContent).toContain(`拍摄门店${name}`)

  await choose('预约时间', '09:00-10:30 (0/2)')
  expect(sent('appointmentShooting').at(-1)).toMatchObject({ storeId: 2 })
  await press('确定')
  expect(sent('anginYuYue')).toMatchObject([{ storeId: 1 }])
  const moved = { photoStoreId: 2, photographerStartDate: `${freeDay} 09:00:00` }
  expect(spots()).toMatchObject([moved, moved])
})

test('a remark is saved though the shootings can’t be read, and takes nothing of a colleague’s back', async () => {
  const { records, refuse, sent } = openStudio()
  const { row, spots } = unbookedOrder(records)
  refuse('getOrderArrangeByOrderId', '没有权限')
  await openScreen(RebookingDialog, { props: { order: row } })
  const photographerClerks = [{ clerkId: 7, clerkName: '唐一鸣', storeId: 1 }]
  for (const { id } of spots()) records.collection('arrangements').patch(id, { photographerClerks })
  await type('备注', '宝宝感冒')
  await press('确定')
  expect(sent('anginYuYue')).toMatchObject([{ remark: '宝宝感冒', photographerId: 7 }])
  expect(spots()[0]).toMatchObject({ photographerClerks })
})

test('nothing is moved while nobody knows in which store it is shot', async () => {
  const { records, refuse, sent } = openStudio()
  const { row } = unbookedOrder(records)
  shootElsewhere(records, row.orderId)
  const allow = refuse('getOrderArrangeByOrderId', '服务正忙')
  await openScreen(RebookingDialog, { props: { order: row } })
  await choose('摄影师', '唐一鸣')
  allow()
  await press('确定')
  expect(sent('anginYuYue')).toEqual([])
  await press('确定')
  expect(sent('anginYuYue')).toMatchObject([{ photoStoreId: 2 }])
  expect(toasts().at(-1)).toBe('已保存，本次拍摄没有预约时间') // and no colleague is said to have changed it
})

test('a home visit is booked on its own slots, also once it is over, though what was looked up doesn’t say that it is one', async () => {
  const { records, sent } = openStudio()
  const { row, spots } = unbookedOrder(records, 5)
  for (const photographerStatus of [0, 1]) {
    const stored = { photographerStartDate: `${freeDay} 08:00:00`, photographerStatus }
    for (const { id } of spots()) records.collection('arrangements').patch(id, stored)
    const { close } = await openScreen(RebookingDialog, { props: { order: row } })
    await optionsOf('预约时间')
    expect(sent('appointmentShooting').at(-1)).toMatchObject({ type: 3 })
    close()
  }
})

test('a home visit isn’t moved to a time at which another family has its door team', async () => {
  const { records, sent, answer } = openStudio()
  const { row, spots } = unbookedOrder(records, 5)
  const time = { photographerStartDate: `${freeDay} 08:00:00`, photographerEndDate: `${freeDay} 08:30:00`, teamId: 1 }
  records.collection('arrangements').patch(spots()[0]!.id, time)
  const teamSchedules = [1, 2].map((teamId) => ({ teamId, remainCapacity: teamId - 1 }))
  answer('appointmentShooting', { code: 1, data: [{ serviceTime: '09:00-10:30', remainCapacity: 1, teamSchedules }] })
  await openScreen(RebookingDialog, { props: { order: row } })
  await choose('预约时间', '09:00-10:30')
  await press('确定')
  expect([toasts().at(-1), sent('anginYuYue')]).toEqual([expect.stringContaining('该上门团队在这个时间已约满'), []])
})

test('whoever is arranged has a name, also lent staff and where ids are texts; who left is no bare number', async () => {
  const { records, answer } = openStudio()
  const { orderNum, orderId, growNum } = unbookedOrder(records).row
  const staff = { photographerId: '7', dresserId: 99, guidanceId: 98, designerId: '97' }
  const round = { orderNum, orderId, growNum, customerId: 1, ...staff }
  const others = Array.from({ length: 10 }, (_, place) => ({ ...round, growNum: growNum + place + 1 }))
  // without a size it sends as many as any list has
  answer('photograph/list', ({ data: { pageSize = 10 } }) => {
    const content = [...others, round].slice(0, Number(pageSize))
    return Response.json({ code: 1, data: { content, totalElements: 11 } })
  })
  answer('getOrderArrangeByOrderId', {
    code: 1,
    data: {
      photoArranges: [{ id: 1, photoStoreId: 1, ...staff }],
      scenicPhotoArrangeInfos: [{ photoArrange: { id: 1 }, guidanceClerks: [{ clerkId: 98, clerkName: '江雪' }] }],
      arrangeControlInfo: { designerClerks: [{ clerkId: 97, clerkName: '顾北' }] },
    },
  })
  await openScreen(RebookingDialog, { props: { order: round } })
  const shown = (post: string) => field(post).closest('.el-form-item')!.textContent
  expect(['摄影师', '化妆师', '引导师', '设计师'].map(shown)).toEqual(
    ['唐一鸣', '已停用', '江雪', '顾北'].map((name) => expect.stringContaining(name)),
  )
})

test('a round that is moved keeps the photographer whom a colleague has arranged meanwhile', async () => {
  const { records } = openStudio()
  const { row, spots } = unbookedOrder(records)
  await openScreen(RebookingDialog, { props: { order: row } })
  const photographerClerks = [{ clerkId: 7, clerkName: '唐一鸣', storeId: 1 }]
  for (const { id } of spots()) records.collection('arrangements').patch(id, { photographerClerks })
  await choose('化妆师', (await optionsOf('化妆师'))[0]!)
  await press('确定')
  expect(spots()[0]).toMatchObject({ photographerClerks, dresserClerks: [{ storeId: 1 }] })
})

test('of several rounds the one asked for is booked; the slot of a time that stays is not named again', async () => {
  const { records, sent } = openStudio()
  const round = records.collection('rounds').where({ growNum: 2, delType: 0 })[0]!
  const { id, orderNum } = records.collection('orders').find(round.orderId)!
  const spots = records.collection('arrangements')
  const stored = { photographerStartDate: `${freeDay} 08:00:00`, photographerStatus: 0, dayId: 7 }
  for (const spot of spots.where({ orderId: id, growNum: 2 })) spots.patch(spot.id, stored)
  await openScreen(RebookingDialog, { props: { order: { orderNum, growNum: 2 } } })
  await press('确定')
  expect(sent('anginYuYue')).toMatchObject([{ orderId: id, growNum: 2, photoTime: '08:00', isNeedDayId: false }])
})

test('a round that bears the number of the one that was opened is not booked in its place', async () => {
  const studio = openStudio()
  const { id: orderId, orderNum } = addGrowthOrder(studio)
  await openScreen(RebookingDialog, { props: { order: { orderNum, growNum: 2 } } })
  await choose('化妆师', (await optionsOf('化妆师'))[0]!)
  // a colleague has deleted the first one
  for (const kind of ['rounds', 'arrangements'] as const) {
    const records = studio.records.collection(kind)
    for (const { id, growNum } of records.where({ orderId } as object))
      if (growNum === 1) records.remove(id)
      else records.patch(id, { growNum: growNum - 1 })
  }
  await press('确定')
  expect([toasts().at(-1), studio.sent('anginYuYue')]).toEqual(['同事刚刚删除或移动了这条安排', []])
})

test('a day that is emptied is given back when the user wants it so; who has shot is replaced by nobody, and the user hears so', async () => {
  const { records, sent } = openStudio({ beyond })
  const { row, spots } = unbookedOrder(records)
  const change = (fields: object) => spots().forEach(({ id }) => records.collection('arrangements').patch(id, fields))
  change({ photographerStartDate: `${freeDay} 08:00:00`, photographerEndDate: `${freeDay} 08:30:00` })
  const { close } = await openScreen(RebookingDialog, { props: { order: row } })
  await press('清空日期')
  await press('确定')
  expect(document.body.textContent).toContain(`客户原来的预约 ${freeDay} 08:00-08:30 会取消`)
  await pressInBox('取消')
  expect(sent('anginYuYue')).toEqual([])
  await press('确定')
  await pressInBox('确定')
  expect(spots().map((spot) => spot.photographerStartDate)).toEqual(['', ''])
  expect(toasts().at(-1)).toContain('没有预约时间')
  close()

  change({ photographerStartDate: `${freeDay} 08:00:00` })
  const second = await openScreen(RebookingDialog, { props: { order: row } })
  await choose('摄影师', '唐一鸣')
  await type('备注', '宝宝感冒')
  change({ photographerStatus: 1 }) // by a colleague
  await press('确定')
  expect([toasts().at(-1), field('备注').value]).toEqual(['订单已拍摄', '宝宝感冒'])
  second.close()

  await openScreen(RebookingDialog, { props: { order: row } })
  await choose('摄影师', '唐一鸣')
  await press('确定')
  expect(toasts().at(-1)).toContain('拍摄已完成，不能更换人员')
  expect(sent('anginYuYue')).toHaveLength(1) // the one before
  expect(spots()).toMatchObject([{ photographerClerks: [] }, { photographerClerks: [] }])
})

test('a further shooting is booked once, also when its answer gets lost', async () => {
  const { records, loseAnswer } = openStudio({ keepsKeys: true })
  const { row, spots } = unbookedOrder(records)
  const shot = { photographerStartDate: `${freeDay} 08:00:00`, photographerStatus: 1 }
  for (const { id } of spots()) records.collection('arrangements').patch(id, shot)
  await openScreen(RebookingDialog, { props: { order: row } })
  await choose('预约时间', '13:30-15:00 (0/3)')
  loseAnswer('anginYuYue', 2)
  await press('确定')
  await press('确定')
  expect(toasts().at(-1)).toBe('预约成功')
  expect(spots().map(({ photographerStartDate }) => photographerStartDate.slice(11, 16))).toEqual([
    '08:00',
    '08:00',
    '13:30',
  ])
})

test('who has been shot on the day that the row names is booked on another one, which can be changed', async () => {
  const { records } = openStudio()
  const { row, spots } = unbookedOrder(records)
  const shot = { photographerStartDate: `${freeDay} 08:00:00`, photographerStatus: 1 }
  for (const { id } of spots()) records.collection('arrangements').patch(id, shot)
  await openScreen(RebookingDialog, { props: { order: { ...row, photoId: spots()[0]!.id } } })
  for (const time of ['09:00', '13:30']) {
    await choose(
      '预约时间',
      (await optionsOf('预约时间')).find((slot) => slot.startsWith(time))!,
    )
    await press('确定')
    expect(toasts().at(-1)).toBe('预约成功')
    expect([spots().length, spots().at(-1)!.photographerStartDate]).toEqual([3, `${freeDay} ${time}:00`])
  }
})

test('what was meant for a shooting that is over by now goes to no later one', async () => {
  const { records, answer } = openStudio()
  const { row, spots } = unbookedOrder(records)
  const change = (place: number, fields: object) => records.collection('arrangements').patch(spots()[place]!.id, fields)
  change(0, { photographerStartDate: `${freeDay} 08:00:00` })
  change(1, { photographerStartDate: `${dayAfter(1, freeDay)} 08:00:00` })
  await openScreen(RebookingDialog, { props: { order: { ...row, photoId: spots()[0]!.id } } })
  await choose('摄影师', '唐一鸣')
  const reconnect = answer('anginYuYue', () => {
    change(0, { photographerStatus: 1 })
    return Promise.reject(new TypeError('fetch failed'))
  })
  await press('确定')
  reconnect()
  await press('确定')
  await pressInBox('再次保存')
  expect([toasts().at(-1), spots()[1]!.photographerClerks]).toEqual(['订单已拍摄', []])
})

test('a round that was moved without an answer is moved back', async () => {
  const { records, loseAnswer } = openStudio()
  const { row, spots } = unbookedOrder(records)
  const times = { photographerStartDate: `${freeDay} 09:00:00`, photographerEndDate: `${freeDay} 10:30:00` }
  for (const { id } of spots()) records.collection('arrangements').patch(id, times)
  await openScreen(RebookingDialog, { props: { order: row } })
  await choose('预约时间', '13:30-15:00 (0/3)')
  loseAnswer('anginYuYue')
  await press('确定')
  await choose(
    '预约时间',
    (await optionsOf('预约时间')).find((slot) => slot.startsWith('09:00'))!,
  )
  await press('确定')
  await pressInBox('再次保存')
  expect(spots()).toMatchObject([times, times])
})

test('slots that tell no more than their start can be booked', async () => {
  const { records, answer, sent } = openStudio()
  const { row, spots } = unbookedOrder(records)
  for (const { id } of spots())
    records.collection('arrangements').patch(id, { photographerStartDate: `${freeDay} 08:00:00` })
  answer('appointmentShooting', { code: 1, data: [{ id: 4, serviceTime: '09:00', week: '1' }] })
  await openScreen(RebookingDialog, { props: { order: row } })
  expect(await optionsOf('预约时间')).toEqual(['08:00', '09:00'])
  await choose('预约时间', '09:00')
  await press('确定')
  expect(sent('anginYuYue')).toMatchObject([
    { appointmentTimel: freeDay, dangQiDate: '09:00', photoTime: '09:00', isNeedDayId: false },
  ])
})
