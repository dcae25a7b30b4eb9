import { expect, test, vi } from 'vitest'
import { handOver, type OrderRow } from '@/common/order-lists'
import { storedRights } from '@/core/session'
import { addGrowthOrder, orderRowsOf, type StudioOrderRow } from '@test/orders'
import { choose, dialog, field, press, pressInBox, rowOf, settled, toasts, type } from '@test/page'
import { openScreen, openStudio, type Studio } from '@test/screen'
import { orderScreens } from '../routes'
import { loadReceived } from './orderList.api'

const shownRows = () => document.querySelectorAll('.grid-row').length
const opened = () => vi.waitFor(() => expect(dialog()).toBeDefined(), 10_000).then(settled)

/** For services that can do so, and show how far all rounds are. */
const chargesBack = ['erpOrder/chargeBackOrder', 'erpOrder/getChargeBackOrderInfo data(orderArranges(*))']

/** The order list as somebody finds it who was sent to such an order. */
async function openAt(isMeant: (row: StudioOrderRow) => boolean, beyond?: string[]) {
  const studio = openStudio({ beyond })
  const rows = () => orderRowsOf(studio)
  const row = rows().find((one) => one.storeId === 1 && isMeant(one))!
  handOver(row)
  const screen = await openScreen(orderScreens, { route: `/orderManage?name=${row.serviceType === 4 ? 4 : 0}` })
  return { ...screen, row, now: () => rows().filter(({ orderId }) => orderId === row.orderId) }
}

test('a link chooses the tab once; afterwards the page stays as it was left, until another order is handed over', async () => {
  const { row, go, sent, records } = await openAt(({ serviceType }) => serviceType === 4)
  expect([field('关键字').value, shownRows()]).toEqual([row.orderNum, 1])

  await press('拍摄订单')
  await press('下一页')
  await go('/elsewhere')
  await go('/orderManage')
  expect(sent('erpOrder/list').at(-1)).toMatchObject({ pageNumber: 2, columnType: 10, step: 6, storeIds: [1] })

  const { orderNum } = records.collection('orders').find(1)!
  await go('/elsewhere')
  handOver(orderNum)
  await go('/orderManage')
  expect(sent('erpOrder/list').at(-1)).toMatchObject({ pageNumber: 1, queryParams: orderNum })

  await press('重置')
  await go('/elsewhere')
  await go('/orderManage')
  expect(field('关键字').value).toBe('')
})

test('a reshoot asks about open money, keeps the reason at a refusal, and is made once', async () => {
  const { row, now, refuse, loseAnswer, cutOff, sent, records } = await openAt(
    ({ status, arrears, allGrowNum }) => status > 5 && arrears > 0 && allGrowNum === 1,
  )
  const reconnect = cutOff(`verifyOrderReceive/${row.orderId}/1`)
  await press('重拍', rowOf(row.orderNum))
  expect(document.querySelector('.el-message-box')).toBeNull()
  reconnect()

  await press('重拍', rowOf(row.orderNum))
  expect(document.body.textContent).toContain(`订单号:${row.arrangeNum}；存在订单款项未结清`)
  await pressInBox('确定')
  await opened()
  await type('重拍原因', '闭眼')
  const allow = refuse('rephotograph', '服务维护中')
  await press('确定', dialog())
  expect(field('重拍原因').value).toBe('闭眼')
  allow()
  loseAnswer('rephotograph')
  dialog()!.querySelector<HTMLElement>('footer .el-button--primary')!.click()
  await press('确定', dialog())

  expect(dialog()).toBeUndefined()
  expect(sent('rephotograph').slice(1)).toEqual([{ orderId: row.orderId, growNum: 1, status: '7', reason: '闭眼' }])
  expect(now()).toMatchObject([
    { orderNum: `RE-${row.orderNum}`, arrangeNum: row.arrangeNum, orderStatus: '已订单待预约', received: row.received },
  ])
  const posts = records
    .collection('flows')
    .where({ orderId: row.orderId })
    .flatMap(({ achievements }) => achievements.map(({ clerkType }) => Number(clerkType)))
  expect(posts.filter((post) => post >= 3 && post <= 9)).toEqual([])
})

test("early money stands with the order's first shooting, whichever row it is taken at", async () => {
  const studio = openStudio()
  handOver(addGrowthOrder(studio).orderNum)
  const { sent } = await openScreen(orderScreens, { route: '/orderManage' })
  await press('前期收款', rowOf('2/'))
  await opened()
  await choose('收款类别', '订单尾款')
  await choose('支付方式', '现金')
  await press('确认收款')
  expect(sent('beforePayment')).toMatchObject([{ growNum: 1 }])
})

test('the menu of a row goes with its screen', async () => {
  const { row, go } = await openAt(({ serviceType }) => serviceType !== 4)
  const menu = () => document.querySelector('.row-menu')
  rowOf(row.orderNum)
    .querySelector('td')!
    .dispatchEvent(new MouseEvent('contextmenu', { bubbles: true }))
  await expect.poll(menu).not.toBeNull()
  await go('/elsewhere')
  await expect.poll(menu).toBeNull()
})

/** What was paid for one shooting alone. */
function forgetMoneyOf({ collection }: Studio['records'], orderId: number, growNum: number) {
  for (const status of [3, 15]) collection('flows').removeWhere({ orderId, growNum, status })
}

test('a charge-back takes one shooting, and the recycle bin gives it back', async () => {
  const { row, now, go, records } = await openAt(({ allGrowNum }) => allGrowNum > 1, chargesBack)
  forgetMoneyOf(records, row.orderId, 2)
  await press('退单', rowOf(`2/${row.allGrowNum}`))
  await opened()
  expect(dialog()!.querySelectorAll('.progress-lines li')).toHaveLength(row.allGrowNum)
  expect(dialog()!.textContent).not.toContain(`${row.openOrderTime}.`)
  await expect.poll(() => dialog()!.textContent).toContain('可退金额') // nobody charges back before that is known
  await type('退单原因', '搬家')
  await press('确定', dialog())
  await pressInBox('确定')
  expect(now().map(({ growNum }) => growNum)).not.toContain(2)
  expect(now()).toHaveLength(row.allGrowNum - 1)

  await go('/orderRecycle')
  await press('恢复', rowOf('搬家'))
  expect(now()).toHaveLength(row.allGrowNum)
})

test.each([
  ['under another name', { rounds: [1, 2, 3].map((growNum) => ({ growNum })) }, 3],
  ['not at all', {}, 1],
])('a charge-back of one round of many, which are told %s, keeps no money', async (_, told, lines) => {
  const { row, answer, records } = await openAt(
    ({ allGrowNum, beforeRreceived }) => allGrowNum === 3 && beforeRreceived > 0,
    chargesBack,
  )
  forgetMoneyOf(records, row.orderId, 2)
  answer('getChargeBackOrderInfo', { code: 1, data: { createTime: '2026-05-01 10:00:00.0', ...told } })
  await press('退单', rowOf(`2/${row.allGrowNum}`))
  await opened()
  expect(dialog()!.querySelectorAll('.progress-lines li')).toHaveLength(lines)
  await expect.poll(() => dialog()!.textContent).toContain('可退金额')
  await press('确定', dialog())
  const question = document.querySelector('.el-message-box')!.textContent
  expect([question.includes('的第2次拍摄退单吗'), question.includes('不退给客户')]).toEqual([true, false])
  await pressInBox('取消')
})

test('a charge-back drops no refund that was filled in, and keeps money only if that was agreed, also what came in since', async () => {
  const { row, now, sent, records } = await openAt(
    ({ allGrowNum, beforeRreceived, received }) =>
      allGrowNum === 1 && beforeRreceived > 0 && received === beforeRreceived,
    chargesBack,
  )
  await press('退单', rowOf(row.orderNum))
  await opened()
  await choose('退款方式', '现金')
  await press('确定', dialog())
  expect(toasts().at(-1)).toContain('填写的退款还没有退给客户')

  await type('退款金额', '')
  const [payment] = records.collection('flows').where({ orderId: row.orderId })
  records.collection('flows').insert({ ...payment!, id: undefined, received: 80 })
  const keptAmount = row.received + 80
  await press('确定', dialog())
  expect(document.querySelector('.el-message-box')!.textContent).toContain(
    `该订单已收的 ${keptAmount.toFixed(2)} 元将不退给客户`,
  )
  await pressInBox('确定')
  expect([now(), sent('chargeBackOrder')]).toEqual([[], [expect.objectContaining({ keptAmount })]])
})

test('a refunded order isn’t offered to be deleted while it is charged back with a reason', async () => {
  const { row, answer } = await openAt(
    ({ allGrowNum, beforeRreceived, received }) =>
      allGrowNum === 1 && beforeRreceived > 0 && received === beforeRreceived,
    chargesBack,
  )
  answer('refundOperation', { code: 1, data: { isRefundAll: true } })
  await press('退单', rowOf(row.orderNum))
  await opened()
  const question = () => document.querySelector('.el-message-box')?.textContent
  for (const [reason, asked] of [
    ['搬家', undefined],
    ['', expect.stringContaining('是否删除订单')],
  ] as const) {
    await type('退单原因', reason)
    await choose('退款方式', '现金')
    await press('确认退款')
    expect(question()).toEqual(asked)
  }
  await pressInBox('取消')
})

test('where services know no charge-back, a whole order goes all the same, and one of several rounds isn’t begun', async () => {
  const { row, now, go, records, sent } = await openAt(
    ({ allGrowNum, beforeRreceived, received }) =>
      allGrowNum === 1 && beforeRreceived > 0 && received === beforeRreceived,
  )
  await press('退单', rowOf(row.orderNum))
  await opened()
  await expect.poll(() => dialog()!.textContent).toContain('可退金额')
  await type('退单原因', '搬家')
  await press('确定', dialog())
  await pressInBox('确定')
  expect([now(), dialog()]).toEqual([[], undefined])
  expect(sent('insertRemark')).toMatchObject([{ content: '退单原因：搬家' }])

  await go('/elsewhere')
  handOver(addGrowthOrder({ records }).orderNum)
  await go('/orderManage')
  await press('退单', rowOf('2/'))
  expect([toasts().at(-1), dialog()]).toEqual(['系统不支持单独退其中一次拍摄', undefined])
})

test('a link shows its order whatever its kind, with the store; 重置 goes back to the stores that were chosen', async () => {
  const { go, sent } = await openAt(({ serviceType }) => serviceType === 4)
  await go('/elsewhere')
  await go('/orderManage?name=1&storeId=2')
  expect(sent('erpOrder/list').at(-1)).toMatchObject({ storeIds: [1, 2] })
  await press('重置')
  expect(sent('erpOrder/list').at(-1)).toMatchObject({ storeIds: [1] })
})

test('an order is deleted only when nothing is paid on it, and comes back with all its shootings', async () => {
  const { row, now, go, records } = await openAt(({ allGrowNum, received }) => allGrowNum > 1 && received > 0)
  async function remove() {
    await press('删除', rowOf(row.orderNum))
    const question = [...document.querySelectorAll('.el-message-box')].at(-1)!.textContent
    await pressInBox('确定')
    return question
  }
  expect(await remove()).toContain('已收款')
  expect(toasts()).toContain('该订单已有收款，请先退款或办理退单')
  records.collection('flows').removeWhere({ orderId: row.orderId })
  expect(await remove()).not.toContain('收款')
  expect([now(), shownRows()]).toEqual([[], 0])

  await go('/orderRecycle')
  expect(rowOf('BI-').textContent).not.toContain('恢复')
  await press('恢复', rowOf(row.orderNum))
  expect(now()).toHaveLength(row.allGrowNum)
})

test.each([
  [{ received: 500, beforeRreceived: 300 }, 700],
  [{ received: null, beforeRreceived: 0 }, undefined],
  [{ received: 0 }, undefined],
])('of an order whose rounds tell %o, %s was paid', async (told, paid) => {
  const content = [1, 2].map((growNum) => ({ orderId: 1, growNum, ...told }))
  openStudio().answer('erpOrder/list', { code: 1, data: { page: { content, totalElements: 2 } } })
  expect(await loadReceived({ orderId: 1, orderNum: '1', received: 0 } as OrderRow)).toBe(paid)
})

test('the row of a service order may tell little: what is done with it knows customer, staff and money', async () => {
  const { row, sent, records, user } = await openAt(({ serviceType, received }) => serviceType === 4 && received > 0)
  expect(rowOf(row.orderNum).textContent).not.toContain('0.00')
  await press('备注', rowOf(row.orderNum))
  await opened()
  expect(dialog()!.textContent).toContain(`备注：${row.customerName}`)
  await type('添加备注', '下午来取')
  await press('确定')
  expect(sent('insertRemark')).toMatchObject([{ customerId: row.customerId, growNum: 1 }])
  await press('关闭')

  await press('删除', rowOf(row.orderNum))
  expect(document.querySelector('.el-message-box')!.textContent).toContain(`已收款 ${row.received.toFixed(2)} 元`)
  await pressInBox('取消')

  storedRights.set({ orderManage_InfoEditMyOrder: 1 })
  const orderClerks = [{ clerkId: user.clerkId + 1, clerkName: '同事', storeId: 1 }]
  records.collection('orders').patch(row.orderId, { orderClerks })
  await press('详细', rowOf(row.orderNum))
  expect(toasts().at(-1)).toBe('无权限查看')
})

test('a remark needs a text, survives a refusal, and is listed with where it was written', async () => {
  const { row, refuse } = await openAt(() => true)
  await press('备注', rowOf(row.orderNum))
  await opened()
  await press('确定')
  expect(toasts()).toContain('备注信息不能为空')
  await type('添加备注', '下午来取')
  const allow = refuse('insertRemark', '服务维护中')
  await press('确定')
  allow()
  await press('确定')
  expect([field('添加备注').value, rowOf('下午来取').textContent]).toEqual(['', expect.stringContaining('订单管理')])
  await press('删除', rowOf('下午来取'))
  expect(() => rowOf('下午来取')).toThrow()
})

test('whoever may see only their own orders opens none that a colleague shares', async () => {
  const { row, records, user, go, at } = await openAt(({ orderClerks }) => orderClerks.length > 1)
  storedRights.set({ orderManage_InfoEditMyOrder: 1 })
  async function openTakenBy(...clerkIds: number[]) {
    const orderClerks = clerkIds.map((clerkId) => ({ clerkId, clerkName: '同事', storeId: 1 }))
    records.collection('orders').patch(row.orderId, { orderClerks })
    await go('/elsewhere')
    await go('/orderManage')
    await press('详细', rowOf(row.orderNum))
  }
  await openTakenBy(user.clerkId, user.clerkId + 1)
  expect([toasts().at(-1), at()]).toEqual(['无权限查看', '/orderManage'])
  await openTakenBy(user.clerkId)
  await vi.waitFor(
    () => expect(at()).toContain(`/detail-${row.arrangeNum}?beginnerStoreId=1&orderId=${row.orderId}`),
    20_000,
  )
})
