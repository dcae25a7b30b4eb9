import { expect, test, vi } from 'vitest'
import { handOver } from '@/common/order-lists'
import { demoOrder, orderRowsOf, type DemoOrderName } from '@test/orders'
import { cellsOf, choose, dialog, field, press, pressInBox, rowOf, settled, tick, toasts, type } from '@test/page'
import { openScreen, openState, openStudio, type Role } from '@test/screen'
import { exportedBy } from '@test/sheets'
import PickUp from './PickUp.vue'
import { useProductTab } from './useProductTab'

async function open(shown?: DemoOrderName, as?: Role, beyond?: string[]) {
  const studio = openStudio({ as, beyond })
  const idOf = (name: DemoOrderName) => demoOrder(studio.records, name).id
  const order = (name = shown!) => orderRowsOf(studio).find(({ orderId }) => orderId === idOf(name))!
  if (shown) handOver(order())
  if (shown === 'mailed') {
    // nothing is owed on it, so it may be handed out
    studio.records.collection('addOnSales').removeWhere({ orderId: idOf(shown) })
    studio.records.collection('orders').patch(idOf(shown), { seryPrice: 0 })
  }
  return { ...(await openScreen(PickUp, { route: '/pickUp' })), order }
}

/** A right that only some services know. */
const costsRight = 'permission/getPermissionCss data(authPer(pickUp_purchasePrice))'

const opened = () => vi.waitFor(() => expect(dialog()).toBeDefined(), 10_000).then(settled)
const shownRows = () => document.querySelectorAll('.list-page .grid-row').length
const chip = (name: string) =>
  [...document.querySelectorAll('[role=tab]')]
    .map((tab) => tab.textContent!.trim())
    .find((text) => text.startsWith(name))!

test('an order that is handed over is searched for, unless the list is narrowed; a late answer replaces nothing', async () => {
  const { order, go, hold } = await open('designed', undefined, ['hairpiece/productCount data(unSendCount)'])
  expect([field('关键字').value, shownRows(), chip('未发出')]).toEqual([order().orderNum, 3, '未发出 3'])
  async function comeBackWith(name: DemoOrderName) {
    await go('/elsewhere')
    handOver(order(name))
    await go('/pickUp')
  }
  await comeBackWith('mailed')
  expect(cellsOf('简约黑框画').产品状态).toBe('已返工')

  const release = hold('hairpiece/list')
  await press(chip('已返工'))
  await press(chip('已邮寄'))
  await release()
  await comeBackWith('designed')
  expect([shownRows(), cellsOf('照片墙九件套').产品状态]).toEqual([1, '已邮寄'])
})

test('a batch starts with what waits for its step, refuses mailed products, and names who hands over', async () => {
  const { sent, user, order, records } = await open('mailed')
  await press('订单查询')
  await press('批量到店')
  expect(toasts().at(-1)).toBe('请选择订单')

  await tick(order().orderNum)
  await press('批量到店')
  await opened()
  await tick('照片墙九件套')
  expect(toasts().at(-1)).toBe('存在已邮寄订单')
  await tick('照片墙九件套')
  await press('确定')
  expect(cellsOf(order().orderNum).订单状态).toBe('已到店')

  for (const step of ['批量收件', '批量取件']) {
    await tick(order().orderNum)
    await press(step)
    await opened()
    await press('确定')
  }
  const { orderId, customerName } = order()
  const [mailed, reworked] = records
    .collection('orderProducts')
    .where({ orderId })
    .map(({ id: detailId }) => ({ orderId, growNum: 1, detailId, customerName }))
  expect(sent('updateBatchProductStatus2')).toEqual([
    { type: 3, photoParamsList: [reworked] },
    { type: 5, photoParamsList: [mailed] },
    { type: 4, photoParamsList: [reworked], takedId: user.clerkId, takedName: user.clerkName },
  ])
  expect(cellsOf(order().orderNum).订单状态).toBe('已取件完成')
})

test('where products are told by little more than their names, factories and order numbers are there all the same', async () => {
  const { order } = await open('mailed')
  const { orderNum } = order()
  const made = cellsOf('照片墙九件套').厂家!
  expect(made).not.toMatch(/^$|无厂家/)
  expect((await exportedBy('直接导出')).lines[0]).toMatchObject({ 厂家: made })
  await tick('照片墙九件套')
  await press('批量到店')
  await opened()
  for (const text of [orderNum, made]) expect(dialog()!.textContent).toContain(text)
})

test('an order without products is picked up as a whole', async () => {
  const { order, records } = await open()
  const { orderId, orderNum } = order('withoutProducts')
  await press('订单查询')
  await press(chip('无产品'))
  expect(rowOf(orderNum).querySelector('[data-field=actions]')!.textContent!.replace(/\s/g, '')).toBe('选片单备注')
  records.collection('orders').patch(orderId, { seryPrice: 99_999 })
  await tick(orderNum)
  await press('无产品取件')
  expect(document.body.textContent).toMatch(/存在未结清的订单.*。确定要无产品取件/)
  await pressInBox('确定')
  expect(cellsOf(orderNum).订单状态).toBe('已取件完成')
})

test('a booking keeps the staff that the photo control has planned', async () => {
  const { order } = await open('inStore')
  const { takedName } = order()
  await press('预约取件', rowOf('画布拉米娜'))
  await opened()
  await choose('取件方式', '送件上门')
  await type('取件时间', '2099-05-01 10:30:00')
  await press('确定')
  expect(order()).toMatchObject({
    bookingPickUp: '2099-05-01 10:30:00',
    deliveryWay: '送件上门',
    takedStoreId: 1,
    takedName,
  })
  expect(takedName).not.toBe('')
})

test('how the products are handed over may be known before the day', async () => {
  const { records, order } = await open('inStore')
  for (const { id } of records.collection('appointments').where({ orderId: order().orderId, type: 4 }))
    records.collection('appointments').remove(id)
  await press('查询')
  await press('预约取件', rowOf('画布拉米娜'))
  await opened()
  await choose('取件方式', '邮寄')
  await press('确定')
  expect(order()).toMatchObject({ deliveryWay: '邮寄', bookingPickUp: '' })
})

test('a booking needs a time, keeps what a colleague has booked, and is cancelled when that is meant', async () => {
  const { records, order } = await open('inStore')
  const pickup = () => records.collection('appointments').where({ orderId: order().orderId, type: 4 }).at(-1)
  if (pickup()) records.collection('appointments').remove(pickup()!.id)
  await press('查询')
  await press('预约取件', rowOf('画布拉米娜'))
  await opened()
  await press('确定')
  expect([toasts().at(-1), pickup()]).toEqual(['请选择取件时间', undefined])
  await type('取件时间', '2099-05-01 10:30:00')
  await press('确定')

  await press('预约取件', rowOf('画布拉米娜'))
  await opened()
  records.collection('appointments').patch(pickup()!.id, { arrangeStartDate: '2099-06-01 10:30:00' })
  await choose('取件方式', '送件上门')
  await press('确定')
  expect(order()).toMatchObject({ bookingPickUp: '2099-06-01 10:30:00', deliveryWay: '送件上门' })

  await press('预约取件', rowOf('画布拉米娜'))
  await opened()
  for (const [answer, left] of [
    ['取消', '2099-06-01 10:30:00'],
    ['确定', ''],
  ] as const) {
    await type('取件时间', '')
    await press('确定')
    await pressInBox(answer)
    expect(order().bookingPickUp).toBe(left)
  }
})

test('nobody is asked about a booking that a colleague has cancelled meanwhile', async () => {
  const { records, order } = await open('inStore')
  const [pickup] = records.collection('appointments').where({ orderId: order().orderId, type: 4 })
  records.collection('appointments').patch(pickup!.id, { arrangeStartDate: '2099-06-01 10:30:00' })
  await press('查询')
  await press('预约取件', rowOf('画布拉米娜'))
  await opened()
  records.collection('appointments').patch(pickup!.id, { arrangeStartDate: '' })
  await choose('取件方式', '送件上门')
  await press('确定')
  expect(order()).toMatchObject({ bookingPickUp: '', deliveryWay: '送件上门' })
})

test('a batch takes the product that was opened last only while the list shows it', async () => {
  const { order } = await open('mailed')
  await press('发片取件', rowOf('照片墙九件套'))
  await opened()
  await press('关闭此对话框', dialog())
  await press('批量发出')
  await opened()
  expect(dialog()!.textContent).toContain('照片墙九件套')
  await press('取消', dialog())
  await type('关键字', order('designed').orderNum)
  await press('查询')
  await press('批量发出')
  expect(toasts().at(-1)).toBe('请选择产品')
})

test.each([
  ['前台', [], true],
  ['店长', [costsRight], true],
  ['前台', [costsRight], false],
] as const)(
  '%s exports in the words of the grid; a service that knows %j shows purchase prices: %s',
  async (role, beyond, seesCosts) => {
    const { answer } = await open('mailed', role, [...beyond])
    const { lines } = await exportedBy('直接导出')
    expect(lines).toMatchObject([
      { 产品状态: '已邮寄', 是否加急: '否', 售价: expect.any(Number) },
      { 产品状态: '已返工' },
    ])
    expect(['进价' in lines[1]!, '返工图片' in lines[1]!]).toEqual([seesCosts, false])
    expect(document.body.textContent.includes('进价')).toBe(seesCosts)

    answer('hairpiece/list', { code: 1, data: { content: [], totalElements: 2001 } })
    await type('关键字', '张')
    await press('直接导出')
    expect(toasts().at(-1)).toBe('一次性最多导出2000条数据')
  },
)

test('whoever may not see purchase prices keeps their column while others get a new width', async () => {
  openStudio({ as: '前台', beyond: [costsRight] })
  const { state, sent } = await openState(() => useProductTab(() => true))
  const codes = () => state.columns.records.map(({ columnCode }) => columnCode)
  expect(codes()).not.toContain('purchasePrice')
  state.columns.resize('productName', 321)
  await expect.poll(() => sent<{ customColumnList: unknown }>('menu/column/saveColumns')).toHaveLength(1)
  const [{ customColumnList }] = sent<{ customColumnList: unknown[] }>('menu/column/saveColumns') as [
    { customColumnList: unknown[] },
  ]
  expect(customColumnList).toContainEqual(expect.objectContaining({ columnCode: 'purchasePrice' }))
  expect(customColumnList).toHaveLength(codes().length + 1)
})

test('both lists tell the service whether their query is untouched', async () => {
  const { sent } = await open()
  const flags = (path: string) => sent(path).map((body) => (body as { isWithParameters: boolean }).isWithParameters)
  for (const tab of ['产品查询', '订单查询']) {
    await press(tab)
    await press(chip('已返工'))
    await press('重置')
  }
  expect([flags('hairpiece/list').slice(-2), flags('erpOrder/list')]).toEqual([
    [false, true],
    [true, false, true],
  ])
  expect(flags('productCount').slice(-3)).toEqual([true, false, true])
})

test("a remark stands in the order's history under this step", async () => {
  const { sent, order } = await open('designed')
  await press('备注', rowOf('月亮水晶灯'))
  await opened()
  await type('添加备注', '周末来取')
  await press('确定')
  expect(sent('remark/insertRemark')).toMatchObject([{ orderId: order().orderId, content: '周末来取' }])
  expect(cellsOf('周末来取').操作步骤).toBe('发片取件')
})
