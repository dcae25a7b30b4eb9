import { expect, test } from 'vitest'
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
import { openOrderWithLines } from '@test/payments'
import { openScreen } from '@test/screen'
import type { StudioOptions } from '@test/studio'
import type { MiddlePaymentBody } from './middlePayment.api'
import MiddlePayment from './MiddlePayment.vue'

async function open(options?: StudioOptions) {
  const studio = openOrderWithLines('shooting', { 加拍: 1000, 跟妆: 200.1, 赠品: 0 }, options)
  await openScreen(MiddlePayment, { props: { orderId: studio.orderId } })
  return studio
}
const said = () => toasts().at(-1)

async function typeCell(line: string, placeholder: string, text: string) {
  const cell = () => rowOf(line).querySelector<HTMLInputElement>(`[placeholder=${placeholder}]`)!
  cell().value = text
  for (const event of ['input', 'change']) cell().dispatchEvent(new Event(event))
  await settled()
  return cell().value
}

test('an instalment is held at what its line owes, earns from what is paid, and is corrected', async () => {
  const { flows, sent, lineIds, user } = await open()
  await press('确认收款')
  expect(said()).toBe('请选择产品')
  await type('收款金额', '300')
  await tick('加拍')
  expect(field('收款金额').value).toBe('300')
  await type('收款金额', '1500')
  expect(field('收款金额').value).toBe('1000')
  await type('收款金额', '300')
  await choose('收款类别', '中期定金')
  await choose('支付方式', '微信')
  await press('确认收款')
  expect(sent<MiddlePaymentBody>('center/payment')[0]!.orderServices).toMatchObject([
    { id: lineIds[0], achievements: [{ amount: '300.00', achievementAmount: '1000.00' }] },
  ])
  expect(flows()).toMatchObject([{ saleId: user.clerkId, achievements: [{ amount: 300, achievementAmount: 300 }] }])
  expect(rowOf('微信').textContent).not.toContain('删除')

  await press('修改', rowOf('微信'))
  await type('收款金额', '2000')
  expect(field('收款金额').value).toBe('1000')
  await type('收款金额', '450.5')
  await press('保存修改')
  expect(cellsOf('加拍')).toMatchObject({ 已收: '450.50', 欠款: '549.50' })
  expect(sent<MiddlePaymentBody>('center/paymentEdit')[0]!.orderServices).toMatchObject([
    { id: lineIds[0], achievements: [{ serviceId: lineIds[0], serviceName: '加拍' }] },
  ])

  // a tick ends a correction
  await press('修改', rowOf('微信'))
  await tick('跟妆')
  await choose('支付方式', '现金')
  await press('确认收款')
  expect(flows().map(({ received }) => received)).toEqual([450.5, 200.1])
})

test('several lines are paid in full, each with shares of its own, also after a correction', async () => {
  const { flows, balance } = await open()
  await tick('加拍')
  await press('分配业绩')
  await press('平均分配')
  await press('确定', dialog())
  await tick('跟妆', '赠品')
  expect(field('收款金额')).toMatchObject({ value: '1200.1', disabled: true })
  await choose('支付方式', '微信')
  await press('确认收款')
  await press('修改', rowOf('微信'))
  await choose('支付方式', '现金')
  await press('保存修改')
  expect(flows()).toMatchObject([
    {
      payMethod: '现金',
      orderServices: [{ received: 1000 }, { received: 200.1 }],
      achievements: [{ achievementAmount: 500 }, { achievementAmount: 200.1 }],
    },
  ])
  await press('删除', rowOf('现金'))
  await pressInBox('确定')
  expect(balance().middle.arrears).toBe(1200.1)
})

test('a share that was typed stays to the cent when a gift is ticked, too', async () => {
  const { flows } = await open()
  await tick('加拍')
  await press('分配业绩')
  await type('请输入业绩金额', '333.33', dialog())
  await press('确定', dialog())
  await tick('赠品')
  await choose('支付方式', '微信')
  await press('确认收款')
  expect(flows()).toMatchObject([{ received: 1000, achievements: [{ achievementAmount: 333.33 }] }])
})

test('who was taken out of a line’s shares doesn’t come back when another payment of it is deleted', async () => {
  await open()
  await type('收款金额', '300')
  await tick('加拍')
  await choose('支付方式', '现金')
  await press('确认收款')
  await tick('加拍')
  await press('分配业绩')
  await click(dialog()!.querySelector('[aria-label^=删除]'))
  await press('确定', dialog())
  await press('删除', rowOf('现金'))
  await pressInBox('确定')
  expect(document.querySelector('.shares-field')!.textContent).toContain('未分配')
})

test('a payment that is being filled in outlives a changed line, a new one and another tick', async () => {
  const { sent } = await open()
  await type('备注', '先付定金')
  await press('添加产品')
  const product = dialog()!.querySelector('tbody td:nth-child(3)')!
  product.dispatchEvent(new MouseEvent('dblclick', { bubbles: true }))
  await press('确定', dialog())
  expect([said(), field('备注').value]).toEqual(['添加成功', '先付定金'])
  await tick('加拍')
  await click(field('销售人员').closest('.el-input')!.querySelector('[aria-label=清空人员]'))
  await choose('支付方式', '微信')
  await type('收款金额', '300')
  await typeCell('加拍', '产品备注', '外景')
  expect(field('收款金额').value).toBe('300')
  await tick('跟妆')
  await press('确认收款')
  expect([said(), sent('center/payment')]).toEqual(['请选择销售人员！', []])
})

test('a payment waits for the price that is being saved, and takes that; a refused one holds it back', async () => {
  const { flows, hold, refuse, sent } = await open()
  await tick('跟妆')
  await choose('支付方式', '微信')
  const allow = refuse('update/orderService', '不能修改')
  let answer = hold('update/orderService')
  await typeCell('跟妆', '产品价格', '99')
  await press('确认收款')
  await answer()
  expect([said(), sent('center/payment'), field('收款金额').value]).toEqual(['不能修改', [], '200.1'])

  allow()
  answer = hold('update/orderService')
  await typeCell('跟妆', '产品价格', '1300.25')
  await typeCell('跟妆', '产品数量', '2')
  await press('确认收款')
  expect(sent('center/payment')).toEqual([])
  await answer()
  await expect.poll(flows).toMatchObject([{ received: 2600.5, orderServices: [{ received: 2600.5 }] }])
  expect(cellsOf('跟妆').欠款).toBe('0.00')
})

test('no more is taken for a line than it costs by now', async () => {
  const { sent } = await open()
  await tick('跟妆')
  await choose('支付方式', '微信')
  await type('收款金额', '150')
  await typeCell('跟妆', '产品价格', '99')
  await press('确认收款')
  expect([said(), sent('center/payment')]).toEqual(['收款金额不能大于欠款金额！', []])
})

test("the order's sheet waits for the price that is being saved", async () => {
  const { hold, sent } = await open()
  const answer = hold('update/orderService')
  await typeCell('跟妆', '产品价格', '99')
  await press('打印订单')
  expect(sent('newPrintOrders')).toEqual([])
  await answer()
  expect(sent('newPrintOrders')).toHaveLength(1)
})

test('a changed cell leaves the others as a colleague has made them meanwhile', async () => {
  const { lineIds, records } = await open()
  const lines = records.collection('orderServices')
  lines.patch(lineIds[0]!, { productPrice: 1200 })
  await typeCell('加拍', '产品数量', '2')
  expect(lines.find(lineIds[0])).toMatchObject({ productPrice: 1200, productNum: 2 })
  expect([cellsOf('加拍').欠款, toasts().join()]).toEqual(['2400.00', expect.stringContaining('产品价格')])
  await typeCell('加拍', '产品价格', '900')
  expect([cellsOf('加拍').欠款, said()]).toEqual(['1800.00', '修改成功'])
})

test('lines are changed and deleted only while nothing is paid on them, and a refused figure is put back', async () => {
  const { book, lineIds, refuse, sent, balance } = await open()
  expect([await typeCell('跟妆', '产品数量', '0'), said()]).toEqual(['1', '产品数量不能为空'])
  expect(sent('update/orderService')).toEqual([])
  const allow = refuse('update/orderService', '不能修改')
  expect(await typeCell('跟妆', '产品价格', '99')).toBe('200.1')
  allow()
  book(100, { status: 15, collectionTypeId: 20, orderServices: [{ serviceId: lineIds[0]!, received: 100 }] })
  await typeCell('跟妆', '产品数量', '3')
  expect(cellsOf('跟妆').欠款).toBe('600.30')
  expect(rowOf('加拍').querySelector('[placeholder]')).toBeNull()

  await tick('加拍')
  await press('删除产品')
  expect(said()).toBe('存在收款，不可删除！')
  await tick('加拍', '跟妆')
  await press('删除产品')
  await pressInBox('确定')
  expect(balance().middle).toMatchObject({ due: 1000, arrears: 900 })
})
