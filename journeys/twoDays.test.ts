import { expect, test } from 'vitest'
import { dayAfter } from '../peers/kernel/days'
import { freeDay, unbookedOrder } from '../test/schedule'
import { arrangeInFreePlace, closeDialog, showFreeDay } from './booking'
import { openClient } from './harness'
import { userOf } from './user'

const laterDay = dayAfter(1, freeDay)

test('a guest with two days is booked on each for itself, and a re-booking moves the day that was chosen', async () => {
  let order!: ReturnType<typeof unbookedOrder>
  const { page } = await openClient({
    as: '前台',
    in: 'browser',
    route: '#/takenControl',
    prepare(records) {
      order = unbookedOrder(records)
      const [, second] = order.spots()
      records.collection('arrangements').patch(second!.id, {
        photographerStartDate: `${laterDay} 09:00:00`,
        photographerEndDate: `${laterDay} 10:30:00`,
        photographerClerks: [{ clerkId: 7, clerkName: '唐一鸣', storeId: 1 }],
      })
    },
  })
  const { press, type, choose, dialog, field } = await userOf(page)
  const days = () =>
    order
      .spots()
      .map(({ photographerStartDate, photographerClerks }) =>
        [photographerStartDate.slice(0, 16), ...photographerClerks.map(({ clerkName }) => clerkName)].join(' '),
      )

  await showFreeDay(page)
  const { choosePhotographer, save } = await arrangeInFreePlace(page, order.row.orderNum)
  await choosePhotographer('何嘉树')
  await save()
  await expect.poll(days).toEqual([`${freeDay} 09:00 何嘉树`, `${laterDay} 09:00 唐一鸣`])
  await closeDialog(page, '摄控')
  await closeDialog(page, '选择订单')

  await type('订单号/姓名/电话', order.row.orderNum)
  await press('查询')
  await expect.poll(() => page.locator('.board .grid-row').count()).toBe(2)
  const later = page.locator('.board .grid-row', { hasText: laterDay })
  await later.click()
  await press('再次预约', page.locator('.board'))
  await dialog('再次预约').getByText('历史预约').waitFor()
  await expect.poll(() => field('选择日期', dialog('再次预约')).inputValue()).toBe(laterDay)
  await type('备注', '带小毯子', dialog('再次预约'))
  await press('确定', dialog('再次预约'))
  await dialog('再次预约').getByText('带小毯子').waitFor()
  expect(days()).toEqual([`${freeDay} 09:00 何嘉树`, `${laterDay} 09:00 唐一鸣`])
  await choose('预约时间', '13:30-15:00', dialog('再次预约'))
  await press('确定', dialog('再次预约'))
  await expect.poll(days).toEqual([`${freeDay} 09:00 何嘉树`, `${laterDay} 13:30 唐一鸣`])
  await closeDialog(page, '再次预约')
  await later.getByText('13:30-15:00').waitFor()
})
