import { expect, test, vi } from 'vitest'
import { demoOrder, orderRowsOf, type DemoOrderName } from '@test/orders'
import {
  cellsOf,
  choose,
  click,
  dialog,
  field,
  press,
  pressInBox,
  rowOf,
  settled,
  tick,
  toasts,
  type,
} from '@test/page'
import { openScreen, openStudio, type Role } from '@test/screen'
import ProductProgress from './ProductProgress.vue'

/** The products of the order that is designed. */
const [album, lamp, stand] = ['彩虹水晶册', '月亮水晶灯', '原木字母摆台']

async function open(place: 'panel' | 'pickup', name: DemoOrderName = 'designed', as?: Role, keepsKeys?: boolean) {
  const studio = openStudio({ as, keepsKeys })
  const { collection } = studio.records
  const { id: orderId, seryPrice } = demoOrder(studio.records, name)
  if (name === 'arrived') collection('orders').patch(orderId, { seryPrice: seryPrice + 100 }) // so it owes money
  const row = orderRowsOf(studio).find((one) => one.orderId === orderId)!
  const idOf = (productName: string) => collection('orderProducts').where({ orderId, productName })[0]!.id
  return { ...(await openScreen(ProductProgress, { props: { row, place } })), row, idOf }
}

const opened = (text: string) => vi.waitFor(() => expect(dialog()?.textContent).toContain(text), 10_000).then(settled)
const states = () => [album, lamp, stand].map((name) => cellsOf(name).产品状态)
const isDisabled = (text: string) =>
  [...document.querySelectorAll<HTMLButtonElement>('header button')].find((one) => one.textContent?.trim() === text)!
    .disabled

async function pick(product: string, field: string, entry?: string) {
  await click(rowOf(product).querySelector(`[data-field=${field}] button`))
  if (!entry) return
  const items = () => [...document.querySelectorAll('.mx-context-menu-item')]
  await click(await vi.waitUntil(() => items().findLast((item) => item.textContent?.trim() === entry)))
}

test('the panel sends without a factory and asks before it hands out with open money, but opens no mail or rework then', async () => {
  const { sent, page, row, records } = await open('panel', 'arrived')
  await tick('星空圣经册')
  for (const button of ['已邮寄', '返工']) {
    await press(button)
    expect([toasts().at(-1), dialog()]).toEqual([`存在未结清的订单:${row.arrangeNum}`, undefined])
  }
  for (const button of ['发出', '客户取件']) {
    await press(button)
    await pressInBox('确定')
  }
  expect([...document.querySelectorAll('.el-message-box')].at(-1)!.textContent).toContain('「旋转木马摆台」已发出')
  await pressInBox('确定')
  const products = records.collection('orderProducts').where({ orderId: row.orderId })
  // all but the one whose tick is gone
  const detailIds = products.filter(({ productName }) => productName !== '星空圣经册').map(({ id }) => id)
  const identity = { orderId: row.orderId, growNum: 1, mobile: row.customerMobile, detailIds }
  expect(sent('updateProductStatus')).toMatchObject([
    { ...identity, isSend: '1', isBack: '0', isTaked: '0', isReturnd: '0' },
    { ...identity, isSend: '0', isBack: '0', isTaked: '1', isReturnd: '0' },
  ])
  expect(sent('updateProductStatus')[0]).not.toHaveProperty('factoryId')
  expect([cellsOf('旋转木马摆台').产品状态, page.emitted('changed')?.length]).toEqual(['已取件', 2])
})

test('on the pickup screen nothing goes out before the factory is confirmed, and a menu sends only its own product', async () => {
  const { sent, records } = await open('pickup')
  const { factoryName } = records.collection('factories').where({ storeId: 1 })[1]!
  await pick(lamp, 'isSended', '已发出')
  await opened('选择厂家')
  await press('取消')
  expect(states()).toEqual(['未发出', '未发出', '未发出'])

  await pick(lamp, 'isSended', '已发出')
  await opened('选择厂家')
  await press(factoryName, dialog())
  await press('确定')
  expect([states(), cellsOf(lamp).厂家]).toEqual([['未发出', '已发出', '未发出'], factoryName])

  await press('发出')
  await opened('选择厂家')
  await press('确定')
  await pressInBox('取消')
  expect([toasts().at(-1), sent('updateProductStatus')]).toEqual(['已取消', []])
})

test('on the pickup screen a cell hands out with open money only when the user knows of it, and puts right what has left the store', async () => {
  const { sent, records, row, idOf } = await open('pickup', 'mailed')
  const { seryPrice } = records.collection('orders').find(row.orderId)!
  records.collection('orders').patch(row.orderId, { seryPrice: seryPrice + 100 })
  const [mailed, reworked] = ['照片墙九件套', '简约黑框画']
  const moved = () => sent('updateProductStatus2').map(({ detailIds }) => detailIds)
  await press('客户取件')
  expect([toasts().at(-1), moved()]).toEqual([`存在未结清的订单:${row.arrangeNum}`, []])
  for (const answer of ['取消', '确定']) {
    await pick(reworked, 'isTaked', '已取走')
    await pressInBox(answer)
  }
  await pick(mailed, 'isTaked', '已取走')
  expect(moved()).toEqual([[idOf(reworked)], [idOf(mailed)]])
})

test('arrival and mail exclude each other; a refused number stays; taking back asks, but not for the pickup', async () => {
  const { refuse, sent, row, idOf } = await open('panel')
  await pick(album, 'isBack', '已到店')
  await pick(album, 'isPost')
  expect([toasts().at(-1), isDisabled('已邮寄'), isDisabled('已到店')]).toEqual(['产品已到店', true, false])

  await tick(album)
  await press('已邮寄')
  await opened('添加邮寄单号')
  await press('确定')
  expect(toasts().at(-1)).toBe('请填写邮寄单号')
  const allow = refuse('postProduct', '服务维护中')
  await type('添加邮寄单号', 'SF100')
  await press('确定')
  expect(field('添加邮寄单号').value).toBe('SF100')
  allow()
  await press('确定')
  expect([states(), isDisabled('已到店')]).toEqual([['已到店', '已邮寄', '已邮寄'], true])

  await pick(lamp, 'isPost', '未邮寄')
  await pressInBox('取消')
  await pick(stand, 'isPost', '未邮寄')
  await pressInBox('确定')
  expect(sent('postProduct').at(-1)).toEqual({
    orderId: row.orderId,
    growNum: 1,
    isPost: 0,
    postNumber: 0,
    orderDetailIdList: [idOf(stand)],
  })
  await pick(album, 'isTaked', '已取走')
  await pick(album, 'isTaked', '未取走')
  expect(states()).toEqual(['已到店', '已邮寄', '未发出'])

  await tick(lamp, stand)
  await press('客户取件')
  expect(toasts().at(-1)).toBe('请勾选相应产品')
})

test('a rework whose marking fails is recorded once; a new category is chosen at once', async () => {
  const { cutOff, refuse, records, user, row, idOf } = await open('pickup')
  await pick(lamp, 'isReturned', '已返工')
  await opened('返工类别')
  await press('设置')
  await opened('添加返工类别')
  await type('添加返工类别', '灯不亮')
  await press('确定')
  await type('返工备注', '换灯座')
  await press('厂家', dialog())
  const { id, factoryName } = records.collection('factories').where({ storeId: 1 })[0]!
  await choose('责任厂家', factoryName)

  const allow = refuse('record/save', '服务维护中')
  await press('确定')
  expect([field('返工备注').value, states()[1]]).toEqual(['换灯座', '未发出'])
  allow()
  const reconnect = cutOff('updateProductStatus')
  await press('确定')
  await press('取消', dialog())
  await pressInBox('确定')
  reconnect()
  await pick(lamp, 'isReturned', '已返工')

  expect([states(), dialog()]).toEqual([['未发出', '已返工', '未发出'], undefined])
  expect(records.collection('reworks').where({ orderId: row.orderId })).toMatchObject([
    {
      categoryId: records.collection('reworkCategories').where({ categoryName: '灯不亮' })[0]!.id,
      clerkId: user.clerkId,
      orderDetailIdList: [idOf(lamp)],
      remark: '换灯座',
      dutyType: '厂家',
      dutyClerks: [{ clerkId: id, clerkName: factoryName }],
    },
  ])
})

test('a rework whose answer got lost is recorded once', async () => {
  const { records, loseAnswer } = await open('pickup', 'designed', undefined, true)
  const before = records.collection('reworks').all().length
  await press('返工')
  await opened('返工类别')
  await type('返工备注', '边角破损')
  loseAnswer('rework/record/save')
  await press('确定', dialog())
  await expect.poll(states).toEqual(['已返工', '已返工', '已返工'])
  expect(records.collection('reworks').all()).toHaveLength(before + 1)
})

test.each([
  ['panel', 'orderNum'],
  ['pickup', 'arrangeNum'],
] as const)('a change of factory in the %s is logged under the %s', async (place, number) => {
  const { records, row } = await open(place)
  const { factoryName } = records.collection('factories').where({ storeId: 1 })[0]!
  await pick(album, 'factoryId', factoryName)
  expect(cellsOf(album).厂家).toBe(factoryName)
  expect(records.collection('operationLog').all().at(-1)).toMatchObject({
    moduleId: 8,
    actionId: 151,
    orderNum: row[number],
    content: `${album}产品厂家由变更为${factoryName}`,
  })
})

test('without the right the factory offers nothing; a second step waits for the answer to the first', async () => {
  const { hold, sent } = await open('panel', 'designed', '前台')
  expect(rowOf(album).querySelector('[data-field=factoryId] button')).toBeNull()
  const release = hold('updateProductStatus')
  await press('发出')
  await press('客户取件')
  await release()
  expect([sent('updateProductStatus').length, states()[0]]).toEqual([1, '已发出'])
})

test('what a colleague has sent out meanwhile stands so beside the question', async () => {
  const { records, idOf } = await open('panel')
  records.collection('orderProducts').patch(idOf(lamp), { sendedTime: '2027-01-04 10:00:00' })
  await press('发出')
  expect(states()).toEqual(['未发出', '已发出', '未发出'])
  await pressInBox('取消')
})

test('a product that a colleague has deleted leaves the list when the service says so; the others keep their ticks', async () => {
  const { sent, records, idOf } = await open('panel')
  const gone = idOf(lamp)
  records.collection('orderProducts').remove(gone)
  await press('已到店')
  expect(toasts().at(-1)).toBe('产品不存在或已删除，请刷新后重试')
  await press('已到店')
  expect(document.body.textContent).not.toContain(lamp)
  const [refused, done] = sent<{ detailIds: number[] }>('updateProductStatus').map(({ detailIds }) => detailIds)
  expect(done).toEqual(refused!.filter((id) => id !== gone))
})
