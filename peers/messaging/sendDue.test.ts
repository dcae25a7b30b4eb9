import { expect, test } from 'vitest'
import { stageStates } from '../../facts/orders'
import { appointmentTypes } from '../../facts/schedule'
import { askStudio } from '../../test/askStudio'
import { freeDay, unbookedOrder } from '../../test/schedule'
import { changeStage, type Order } from '../common/orders/records'
import { blankAppointment } from '../common/schedule/records'
import { dayAfter, today } from '../kernel/days'
import { minutesAgo, momentText } from '../kernel/moments'
import type { Records } from '../kernel/records'
import { blankTiming, channels, type Timing } from './records'
import { dueAt, sendDue } from './sendDue'
import { findStep, stepGroups } from './steps'

const manager = 1

test.each([
  [blankTiming, '2026-03-08 14:30:00'],
  [{ triggerStatus: 1, timeCount: 1, timeUnit: 3, time: '2021-01-01 09:00:00' }, '2026-03-07 09:00:00'],
  [{ triggerStatus: 1, timeCount: 90, timeUnit: 1, time: '' }, '2026-03-08 13:00:00'],
  [{ triggerStatus: 2, timeCount: 10, timeUnit: 2, time: '' }, '2026-03-09 00:30:00'],
])('a step at 14:30 with %o is told at %s', (timing, due) => {
  expect(dueAt('2026-03-08 14:30:00', timing)).toBe(due)
})

test('a rule writes once to a new order however often is asked, and nothing while it is off', async () => {
  const { ask, records } = askStudio()
  const [rule] = records.collection('pushRules').where({ ruleName: '开单成功立即推送' })
  const messagesOf = async ({ orderNum }: { orderNum: string }) => {
    const reply = await ask(manager, 'post /erpApi/wxPush/getPushRecordList', { keywords: orderNum })
    return (reply as { data: { content: object[] } }).data.content
  }
  // long ago, these have got their message
  const [first, second] = records
    .collection('orders')
    .where({ storeId: 1 })
    .filter((order) => order.createTime < dayAfter(-40))
  const openNow = ({ id }: Readonly<Order>) => records.collection('orders').patch(id, { createTime: momentText() })

  openNow(first!)
  expect(await messagesOf(first!)).toHaveLength(1)
  expect(await messagesOf(first!)).toEqual([expect.objectContaining({ stepName: '开单成功' })])
  await ask(manager, 'post /erpApi/wxPush/updatePushRuleStatus', { id: rule!.id, status: 0 })
  openNow(second!)
  expect(await messagesOf(second!)).toEqual([])
  expect(await messagesOf(first!)).toHaveLength(1)
})

/** Only these rules write from now on. Tells which steps the customer of an order has heard of. */
function writeAt(records: Records, orderId: number, stepIds: number[], timing: Timing = blankTiming) {
  const { collection } = records
  // the order is older than the rules, also when the day has just begun
  collection('orders').patch(orderId, { createTime: minutesAgo(24 * 60) })
  for (const { id } of collection('pushRules').all()) collection('pushRules').remove(id)
  sendDue(records)
  for (const stepId of stepIds) {
    const rule = { ...timing, storeId: 1, channel: channels.textMessage, stepId, ruleName: '', templateParams: '' }
    const made = { createTime: '', createrName: '', updateTime: '', updaterName: '' }
    collection('pushRules').insert({ ...rule, ...made, status: 1 })
  }
  const before = collection('pushRecords').where({ orderId }).length
  return () => {
    sendDue(records)
    const sent = collection('pushRecords').where({ orderId }).slice(before)
    return sent.map(({ stepId }) => findStep(stepId)!.step.stepName)
  }
}

test('a customer hears each thing once, when it is true', async () => {
  const { ask, records } = askStudio()
  const { key, spots } = unbookedOrder(records)
  const all = stepGroups.flatMap(({ steps }) => steps.map(({ id }) => id))
  const heard = writeAt(records, key.orderId, all)
  const send = async (path: string, data: object) =>
    expect(await ask(manager, `post /erpApi/${path}`, { ...key, ...data })).toMatchObject({ code: 1 })

  await send('sorvane/photograph/anginYuYue', { appointmentTimel: freeDay, dangQiDate: '09:00' })
  expect(heard()).toEqual(['预约拍摄'])
  await send('sorvane/photograph/anginYuYue', { remark: '宝宝怕生' })
  expect(heard()).toHaveLength(1)

  const shoot = ({ id: photoId }: { id: number }) =>
    send('imgServer/updateOrderArrange', { status: 0, photoId, photographerStatus: 1 })
  await shoot(spots()[0]!)
  expect(heard()).toHaveLength(1)
  await shoot(spots()[1]!)
  expect(heard()).toEqual(['预约拍摄', '拍摄完成'])
  await send('arrange/update/upload/status', { status: 0, isClearKpi: 0 })
  for (const spot of spots()) await shoot(spot)
  expect(heard()).toHaveLength(2)

  const money = { received: 100, payMethodId: '1001', paymentTime: `${today()} 00:00:00` }
  await send('sorvane/guest/payment/beforePayment', { ...money, collectionTypeId: 1 })
  expect(heard()).toEqual(['预约拍摄', '拍摄完成', '收款成功'])
  await send('sorvane/guest/payment/refundOperation', { ...money, collectionTypeId: 17 })
  expect(heard()).toHaveLength(3)
})

test('one reminder goes out for a shooting at several spots, and none for a visit that is over', () => {
  const { records } = askStudio()
  const { collection } = records
  const { key, spots } = unbookedOrder(records)
  const hourBefore: Timing = { triggerStatus: 1, timeCount: 1, timeUnit: 2, time: '' }
  const heard = writeAt(records, key.orderId, [202, 302, 502], hourBefore)
  collection('pushClock').patch(collection('pushClock').all()[0]!.id, { until: minutesAgo(90) })
  spots().forEach(({ id }, place) =>
    collection('arrangements').patch(id, { photographerStartDate: minutesAgo(-10 - place) }),
  )
  const visit = (type: number, status: number) =>
    collection('appointments').insert({
      ...blankAppointment,
      ...key,
      type,
      status,
      arrangeStoreId: 1,
      arrangeStartDate: minutesAgo(-20),
    })
  visit(appointmentTypes.select, stageStates.done)
  visit(appointmentTypes.pickup, stageStates.waiting)
  const round = collection('rounds').where(key)[0]!
  changeStage(records, round.id, 'select', { status: stageStates.done, finished: minutesAgo(60) })
  expect(heard()).toEqual(['拍摄前', '取件前'])
})

test('a rule whose moment nobody can tell is refused, and a text message says what its step says', async () => {
  const { ask, records } = askStudio()
  const save = (timing: object) =>
    ask(manager, 'post /erpApi/smsPush/savePushRule', {
      id: null,
      ruleName: '选片前',
      stepId: 302,
      smsPushTemplate: { templateParams: '点击领奖' },
      ...timing,
    })
  const dayBefore = { triggerStatus: 1, timeCount: 1, timeUnit: 3 }
  for (const other of [{ timeUnit: 7 }, { timeUnit: undefined }, { timeUnit: 2 }, { time: '2021-01-01 03:00:00' }]) {
    expect(await save({ ...dayBefore, ...other })).toMatchObject({ code: 0 })
  }
  expect(await save({ triggerStatus: 1, timeCount: 2, timeUnit: 3 })).toMatchObject({ code: 1 })
  expect(records.collection('pushRules').all().at(-1)!.templateParams).toBe(findStep(302)!.step.text)
})
