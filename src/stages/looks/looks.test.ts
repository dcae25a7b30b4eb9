import { expect, test } from 'vitest'
import { handOver } from '@/common/order-lists'
import { orderRowsOf } from '@test/orders'
import { click, dialog, press, pressInBox, rowOf, toasts } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { stageScreens } from '../routes'

function openWith(status: number) {
  const studio = openStudio()
  const row = orderRowsOf(studio).find((one) => one.storeId === 1 && one.status === status)!
  handOver(row)
  return { ...studio, row, now: () => orderRowsOf(studio).find(({ arrangeId }) => arrangeId === row.arrangeId)! }
}

test('the only look at a design is closed once staff have confirmed it', async () => {
  const { row, now, sent } = openWith(13)
  await openScreen(stageScreens, { route: '/design' })
  await press('看版完成', rowOf(row.orderNum))
  await pressInBox('取消')
  expect(sent('updateLookDesignerStatus')).toEqual([])
  await press('看版完成', rowOf(row.orderNum))
  await pressInBox('确定')
  expect(sent('updateLookDesignerStatus')).toEqual([
    { orderId: row.orderId, growNum: 1, operatorType: 0, status: 1, type: 2 },
  ])
  expect(now().lookDesignerStatus).toBe('1')
})

test('of two looks the chosen one is closed; a refusal keeps the choice', async () => {
  const { row, now, records, refuse } = openWith(12)
  const appointments = records.collection('appointments')
  const { id, ...first } = appointments.where({ orderId: row.orderId, type: 1 })[0]!
  const second = appointments.insert(first)
  await openScreen(stageScreens, { route: '/exquisiteRepair' })
  await press('看版完成', rowOf(row.orderNum))
  await click(dialog()!.querySelectorAll('input[type=radio]')[2])

  const accept = refuse('updateLookRefinerStatus', '看版记录已变更')
  await press('确定')
  expect(toasts().at(-1)).toBe('看版记录已变更')
  accept()
  await press('确定')
  expect([id, second.id].map((look) => appointments.find(look)!.status)).toEqual([0, 1])
  expect(now().lookRefinerStatus).not.toBe('1')
})
