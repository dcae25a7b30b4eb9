import { expect, test } from 'vitest'
import { askStudio } from '../../test/askStudio'
import { dayAfter } from '../kernel/days'
import { momentText } from '../kernel/moments'
import type { Order } from '../common/orders/records'
import { blankTiming } from './records'
import { dueAt } from './sendDue'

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
