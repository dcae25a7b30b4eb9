import { expect, test, vi } from 'vitest'
import {
  cellsOf,
  choose,
  click,
  dialog,
  field,
  formErrors,
  optionsOf,
  press,
  pressInBox,
  rowOf,
  settled,
  toasts,
  type,
} from '@test/page'
import { moneyKindOf, openUnpaidOrder } from '@test/payments'
import { openScreen } from '@test/screen'
import type { CollectionBody } from '../collection/useCollection'
import LatePayment from './LatePayment.vue'

/** With an add-on sale of 5000, of which the service tells what it is about. */
async function open(sale = {}, props = {}) {
  const told = 'payment/getTradeInfo data(tradeInfo(productName addProduct receivables))'
  const studio = openUnpaidOrder({ beyond: [told] })
  const sales = studio.records.collection('addOnSales')
  const { id, orderId, payeeClerks } = sales.where({ orderId: studio.orderId })[0]!
  sales.patch(id, { receivables: 5000, addProduct: '加选三十张', ...sale })
  await openScreen(LatePayment, { props: { orderId, ...props } })
  return { ...studio, seller: payeeClerks[0]! }
}
const said = () => toasts().at(-1)

test('a sale is paid by what is known of it, also where the order itself seems to owe nothing', async () => {
  const { answer, orderId, customerId, user } = openUnpaidOrder()
  const title = {
    orderId,
    customerId,
    orderNum: '1',
    customerName: '某人',
    afterArreas: 0,
    beforeArreas: 0,
    arrears: 0,
  }
  const seller = { payee: user.clerkName, payeeId: user.clerkId }
  const sale = { id: 1, collectedTypeId: 3, secondSaleType: '选片二销', arrears: 5000, ...seller }
  answer('getTradeInfo', { code: 1, data: { title, tradeInfo: [sale] } })
  await openScreen(LatePayment, { props: { orderId } })
  expect(Object.keys(cellsOf('5000.00'))).not.toContain('加挑内容')
  await click(rowOf('5000.00'))
  expect([field('收款金额').value, field('收款金额').disabled]).toEqual(['5000', false])
})

test.each([3, 15])('a sale that was paid stays, also where only its payment tells so (kind %s)', async (kind) => {
  const { answer, orderId, sent } = openUnpaidOrder()
  const title = { orderId, customerId: 1, orderNum: '1', customerName: '某人', arrears: 300 }
  const sale = { id: 7, collectedTypeId: kind, secondSaleType: '选片二销', arrears: 300 }
  const flow = { id: 1, status: kind, tradeId: 7, received: 200, payMethod: '现金', auditStatus: 0 }
  answer('delAddPick', { code: 1 })
  answer('getTradeInfo', { code: 1, data: { title, tradeInfo: [sale], capitalFlows: [flow] } })
  await openScreen(LatePayment, { props: { orderId } })
  await press('删除', rowOf('选片二销'))
  expect([said(), sent('delAddPick')]).toEqual(['该加挑记录已有收款，请先删除收款记录或退款', []])
})

test('a card that holds too little leaves the shares for a payment in cash', async () => {
  const { cards, flows, sent } = await open()
  expect(field('收款金额').value).toBe('5000') // the only sale is the one that is paid
  await choose('支付方式', '现金')
  await type('收款金额', '5000.01')
  await press('确认收款')
  expect(said()).toBe('收款金额不能大于欠款金额!')

  await type('收款金额', '2000')
  await press('分配业绩')
  await press('平均分配')
  await press('确定', dialog())
  await choose('支付方式', '会员卡')
  await click(rowOf(cards[1]!.cardNumber))
  await press('确定', dialog())
  await press('确认收款')
  expect(said()).toBe('会员卡余额不足')

  await choose('支付方式', '现金')
  await press('确认收款')
  const [refused, paid] = sent<CollectionBody>('afterPayment')
  expect(paid!.achievements).toEqual(refused!.achievements)
  expect(paid!.achievements.slice(0, 2)).toMatchObject([
    { isMaster: 0, sort: 1, result: '1000.00' },
    { isMaster: 1, sort: 2 },
  ])
  expect(flows()).toMatchObject([
    { received: 2000, memberId: 0, achievements: { 0: { isMaster: 1 }, 1: { isMaster: 0 } } },
  ])
  expect(cellsOf('加选三十张').欠款).toBe('3000.00')
  expect(field('收款金额').value).toBe('3000')
})

test('of several sales one is chosen, by its button too', async () => {
  const studio = openUnpaidOrder()
  const sales = studio.records.collection('addOnSales')
  const { id: first, ...sale } = sales.where({ orderId: studio.orderId })[0]!
  const { id } = sales.insert({ ...sale, receivables: 70 })
  await openScreen(LatePayment, { props: { orderId: studio.orderId } })
  expect(await optionsOf('收款类别')).toContain('选片二销')
  await type('收款金额', '10')
  await choose('支付方式', '现金')
  await press('确认收款')
  expect(said()).toBe('请勾选订单并补全信息')
  const choice = (sale: number) => document.querySelector(`.sales [type=radio][value="${sale}"]`)
  await click(choice(id))
  expect(field('收款金额').value).toBe('10')
  await click(choice(first))
  expect(field('收款金额').value).toBe('10')
  await type('收款金额', '100')
  await click(choice(id))
  expect(field('收款金额').value).toBe('70')
})

test('once a sale is paid up, the only other one that is owed for is next; of several none, so that an amount may come first', async () => {
  const { records, orderId } = openUnpaidOrder()
  const sales = records.collection('addOnSales')
  const { id: _, ...sale } = sales.where({ orderId })[0]!
  for (const receivables of [70, 800]) sales.insert({ ...sale, receivables })
  await openScreen(LatePayment, { props: { orderId } })
  await click(rowOf('70.00'))
  await choose('支付方式', '现金')
  await press('确认收款')
  await type('收款金额', '300')
  await click(rowOf('800.00'))
  expect(field('收款金额').value).toBe('300')
  await type('收款金额', '800')
  await choose('支付方式', '现金')
  await press('确认收款')
  expect(Number(field('收款金额').value)).toBe(sale.receivables)
})

test('the amount of a sale that is gone is proposed for no other', async () => {
  const { records, orderId, loseAnswer } = openUnpaidOrder()
  const sales = records.collection('addOnSales')
  const { id: _, ...sale } = sales.where({ orderId })[0]!
  for (const receivables of [70, 800]) sales.insert({ ...sale, receivables })
  await openScreen(LatePayment, { props: { orderId } })
  await click(rowOf('70.00'))
  loseAnswer('delAddPick')
  await press('删除', rowOf('70.00'))
  await pressInBox('确定')
  await click(rowOf('800.00'))
  expect(field('收款金额').value).toBe('800')
})

test.each([
  ['a shooting service', { collectedTypeId: 15, secondSaleType: '拍摄服务' }, {}, '拍摄服务'],
  ['a sale paid in the order list', {}, { fromOrderList: true }, '选片二销'],
])('the seller alone earns from %s', async (_, sale, props, collectionType) => {
  const { flows, seller } = await open(sale, props)
  await click(rowOf('加选三十张'))
  await choose('支付方式', '微信')
  await press('确认收款')
  expect(flows()).toMatchObject([
    { collectionType, achievements: [{ clerkId: seller.clerkId, achievementAmount: 5000 }] },
  ])
})

test('a sale is added, paid and corrected, and can be deleted only without its payment', async () => {
  const { records, seller, sent } = await open()
  await press('添加加挑记录')
  await vi.waitFor(() => expect(field('销售人员').value).toBe(seller.clerkName), 10_000)
  await settled()
  await press('确定', dialog())
  await expect.poll(formErrors).toEqual(expect.arrayContaining(['请选择', '请输入', '请输入产品金额']))
  const [product, another] = records.collection('products').where({ storeId: 1, status: 0 })
  await type('产品金额', '50')
  await choose('产品', product!.productName, dialog())
  expect(field('产品金额').value).toBe('50')
  await choose('产品', another!.productName, dialog())
  expect(field('产品金额').value).toBe(another!.productPrice)
  await type('产品金额', '12')
  await choose('产品', product!.productName, dialog())
  expect(field('产品金额').value).toBe(product!.productPrice)
  await type('产品金额', '300')
  await type('加挑内容', '放大一幅')
  await press('确定', dialog())

  expect(field('收款金额').value).toBe('300')
  await choose('支付方式', '支付宝')
  await press('确认收款')
  await press('修改', rowOf('支付宝'))
  await click(rowOf('加选三十张'))
  expect(said()).toBe('请取消修改')
  await type('收款金额', '300.01')
  await press('保存修改')
  // how much a correction may say is for the service to judge
  expect(sent('afterPaymentEdit')).toMatchObject([{ received: 300.01 }])
  await type('收款金额', '120')
  await press('保存修改')
  expect(cellsOf('放大一幅')).toMatchObject({ 已收: '120.00', 欠款: '180.00' })

  await press('删除', rowOf('放大一幅'))
  expect(said()).toBe('该加挑记录已有收款，请先删除收款记录或退款')
  for (const row of ['支付宝', '放大一幅']) {
    await press('删除', rowOf(row))
    await pressInBox('确定')
  }
  expect(document.body.textContent).not.toContain('放大一幅')
})

test("money of a store's own kind is paid on the sale and counts as add-on money; a correction keeps the kind", async () => {
  const { flows } = await open()
  await press('添加收款类型')
  const box = document.querySelector<HTMLInputElement>('.el-message-box input')!
  box.value = '加急费'
  box.dispatchEvent(new Event('input'))
  await pressInBox('确定')
  await click(rowOf('加选三十张'))
  await choose('收款类别', '加急费')
  await type('收款金额', '200')
  await choose('支付方式', '现金')
  await press('确认收款')
  await press('修改', rowOf('加急费'))
  await type('收款金额', '150')
  await press('保存修改')
  expect(flows()).toMatchObject([{ collectionType: '加急费', received: 150 }])
  expect(moneyKindOf(flows()[0]!, undefined)).toBe('addOn')
  expect(cellsOf('加选三十张')).toMatchObject({ 已收: '150.00', 欠款: '4850.00' })
})

test("the customer's other orders are found from the desk", async () => {
  const { records, orderId } = await open()
  await press('查找订单')
  const { orderNum } = records.collection('orders').find(orderId)!
  await vi.waitFor(() => expect(cellsOf(orderNum)).toHaveProperty('欠款'), 10_000)
})
