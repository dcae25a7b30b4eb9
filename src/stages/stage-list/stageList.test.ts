import { expect, test, vi } from 'vitest'
import { handOver } from '@/common/order-lists'
import { storedRights } from '@/core/session'
import { orderRowsOf, type StudioOrderRow } from '@test/orders'
import { cellsOf, click, dialog, field, press, pressInBox, rowOf, settled, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { stageScreens } from '../routes'
import { stages, type StageRow } from '../stages'
import { dueColour } from './stageColumns'

const opened = () => vi.waitFor(() => expect(dialog()).toBeDefined(), 20_000).then(settled)
const menuItem = (text: string) =>
  [...document.querySelectorAll('.mx-context-menu-item')].findLast((item) => item.textContent?.trim() === text)

async function openAt(route: string, isMeant: (row: StudioOrderRow) => unknown) {
  const studio = openStudio()
  const row = orderRowsOf(studio).find((one) => one.storeId === 1 && one.allGrowNum === 1 && isMeant(one))!
  handOver(row)
  const screen = await openScreen(stageScreens, { route })
  async function rightClick(field: string) {
    const cell = rowOf(row.orderNum).querySelector(`td[data-field=${field}]`)!
    cell.dispatchEvent(new MouseEvent('contextmenu', { bubbles: true, cancelable: true, clientX: 9, clientY: 9 }))
    await settled()
  }
  return { ...screen, row, rightClick, now: () => orderRowsOf(studio).find(({ id }) => id === row.id)! }
}

test.each([
  ['2024-05-01 09:00:00', '0', 'var(--danger)'],
  ['2024-05-01 15:00:00', '0', 'var(--warning-text)'],
  ['2024-05-01 23:59:59', '0', undefined],
  ['2024-05-02 09:00:00', '0', undefined],
  ['2024-04-01 09:00:00', '2', undefined],
  ['', '0', undefined],
])('at noon, work due at "%s" in state %s is %s', (beginnerDate, beginnerStatus, colour) => {
  expect(dueColour({ beginnerDate, beginnerStatus } as StageRow, stages.retouching, '2024-05-01 12:00:00')).toBe(colour)
})

test('work that is due has its colour also where the server tells its time as a number', async () => {
  const studio = openStudio()
  const row = orderRowsOf(studio).find(
    ({ storeId, photographerStatus }) => storeId === 1 && photographerStatus === '0',
  )!
  const content = [{ ...row, photographerDate: '2024-05-01 09:00:00' }]
  const nowDate = +new Date('2024-05-01 12:00:00')
  studio.answer('erpOrder/list', { code: 1, data: { page: { content, totalElements: 1, nowDate } } })
  await openScreen(stageScreens, { route: '/takePhotos' })
  const cell = rowOf(row.orderNum).querySelector<HTMLElement>('td[data-field=photographerDate]')!
  expect(cell.style.color).toBe('var(--danger)')
})

test.each([
  ['是', []],
  ['否', [9]],
])('a reset of the first retouch answered with %s leaves the shares of the posts %j', async (answer, left) => {
  const { row, rightClick, records, refuse, sent, now } = await openAt(
    '/retouching',
    (one) => one.beginnerStatus === '1' && one.received,
  )
  const flows = records.collection('flows')
  const flow = flows.where({ orderId: row.orderId })[0]!
  const cashiers = { ...flow.achievements[0]!, clerkType: 1, achievementType: 0 }
  flows.patch(flow.id, { achievements: [cashiers, { ...cashiers, id: 99, clerkType: 9, achievementType: 1 }] })

  await rightClick('beginnerStatus')
  await click(menuItem('重置完成状态'))
  await opened()
  await press('确定', dialog())
  await click(document.querySelector('.el-message-box__headerbtn'))
  expect(sent('upload/status')).toEqual([])

  const allow = refuse('upload/status', '服务维护中')
  await press('确定', dialog())
  await pressInBox(answer)
  expect(toasts().at(-1)).toBe('服务维护中')
  allow()
  await press('确定', dialog())
  await pressInBox(answer)

  expect([cellsOf(row.orderNum)['初修状态'], now().beginnerUploadDate]).toEqual(['未初修', ''])
  expect(flows.find(flow.id)!.achievements.map(({ clerkType }) => clerkType)).toEqual([1, ...left])
})

test('a finish time is changed by whoever has that right', async () => {
  const { row, rightClick, go, sent } = await openAt('/takePhotos', (one) => one.photographerStatus === '1')
  storedRights.set({ takePhotos_resetTime: 1 })
  await go('/elsewhere')
  await go('/takePhotos')
  await rightClick('photographerStatus')
  expect(sent('getOrderByGrowNum')).toEqual([])

  await rightClick('photographerUploadDate')
  await click(menuItem('重置完成时间'))
  await opened()
  await type('完成时间', '2024-05-01 10:00:00', dialog())
  await press('确定', dialog())
  expect(cellsOf(row.orderNum)['拍摄完成时间']).toBe('2024-05-01 10:00:00')
})

test('a to-do finds as many rows as it has counted, and outlasts a search', async () => {
  const { sent } = await openScreen(stageScreens, { route: '/takePhotos' })
  const tab = [...document.querySelectorAll('[role=tab]')].find((one) => one.textContent!.includes('本月'))!
  await click(tab)
  await press('查询')
  expect(sent('erpOrder/list').at(-1)).toMatchObject({ needDeal: 4, step: 0, columnType: 3, imgStatus: '0' })
  expect(document.body.textContent).toContain(`共 ${tab.querySelector('.count')!.textContent} 条`)
})

test('a shooting without a scheme says so; a new booking joins its records', async () => {
  const { row, sent } = await openAt(
    '/takePhotos',
    (one) => one.photographer && one.photographerStatus === '0' && !one.photoSchemeStatus,
  )
  await press('拍摄方案', rowOf(row.orderNum))
  expect(toasts()).toEqual(['该订单下暂无拍摄方案'])

  for (const turn of [0, 1]) {
    await press('再次预约', rowOf(row.orderNum))
    await opened()
    await vi.waitFor(() => expect(dialog()!.querySelector('textarea')).not.toBeNull(), 20_000)
    await settled()
    if (turn)
      expect(dialog()!.querySelector('.grid-row')!.textContent).toContain(row.photographerDate + row.photographer)
    await press('确定', dialog())
    await vi.waitFor(() => expect(dialog()).toBeUndefined())
  }
  expect(sent('anginYuYue')).toHaveLength(2)
})

test('a quick remark is kept with the stage', async () => {
  const { row, records } = await openAt('/retouching', (one) => one.beginnerStatus === '1')
  await press('快速备注', rowOf(row.orderNum))
  await opened()
  await type('备注', '肤色偏暖', dialog())
  await press('确定', dialog())
  expect(records.collection('stageRemarks').all().at(-1)).toMatchObject({
    orderId: row.orderId,
    status: '2',
    content: '肤色偏暖',
  })
})

test('a shooting that is done keeps its time at a re-booking, and the reloaded list hands over its search again', async () => {
  const { row, go, sent, now } = await openAt('/takePhotos', (one) => one.photographerStatus === '1')
  await press('重置')
  await type('关键字', row.orderNum.slice(0, -1))
  await press('查询')
  await press('再次预约', rowOf(row.orderNum))
  await opened()
  await vi.waitFor(() => expect(field('预约拍摄时间').disabled).toBe(true), 20_000)
  await settled()
  await press('确定', dialog())
  expect([toasts().at(-1), now().photographerDate]).toEqual(['预约成功', row.photographerDate])

  await go('/retouching')
  expect(sent('erpOrder/list').at(-1)).toMatchObject({ columnType: 4, queryParams: row.orderNum.slice(0, -1) })
})
