import { expect, test } from 'vitest'
import { cellsOf, choose, click, dialog, field, press, pressInBox, rowOf, tick, toasts, type } from '@test/page'
import { openOrderWithLines } from '@test/payments'
import { openScreen } from '@test/screen'
import type { StudioOptions } from '@test/studio'
import type { ServicePaymentBody } from './servicePayment.api'
import ServicePayment from './ServicePayment.vue'

async function open(
  prices: Record<string, number> = { 跟拍: 300, 礼服: 200 },
  discountAmount = 0,
  options?: StudioOptions,
) {
  const studio = openOrderWithLines('service', prices, options)
  studio.records.collection('orders').patch(studio.orderId, { discountAmount })
  await openScreen(ServicePayment, { props: { orderId: studio.orderId } })
  return studio
}
const said = () => toasts().at(-1)
const showDeposit = () => click(document.querySelector('input[value=deposit]'))

async function takeDeposit(amount: string) {
  await showDeposit()
  await type('收款金额', amount)
  await press('确认收押金')
}

test('products are paid together less the discount, each with its shares, and corrected', async () => {
  const { flows, balance, sent } = await open(undefined, 50)
  await expect.poll(() => document.querySelector('.fact-strip')!.textContent).toMatch(/服务内容跟拍.礼服/)
  await press('确认收款')
  expect(said()).toBe('请选择需要收款的产品')
  await tick('跟拍', '礼服')
  expect(field('收款金额')).toMatchObject({ value: '450', disabled: true })
  await choose('支付方式', '微信')
  await press('确认收款')
  await press('修改', rowOf('微信'))
  await choose('支付方式', '现金')
  await press('保存修改')
  expect(flows()).toMatchObject([{ payMethod: '现金', collectionType: '订单全款' }])
  expect(flows()[0]!.achievements.map(({ achievementAmount }) => achievementAmount)).toEqual([180, 120, 90, 60])
  expect([balance().early.arrears, cellsOf('礼服').欠款]).toEqual([0, '0.00'])

  for (const row of ['现金', '跟拍', '礼服']) {
    await press('删除', rowOf(row))
    await pressInBox('确定')
  }
  expect(said()).toContain('请先修改优惠金额')
  await tick('礼服')
  await choose('收款类别', '订单全款')
  await choose('支付方式', '现金')
  await press('确认收款')
  const { id, tradeId, received } = sent<ServicePaymentBody>('servicePayProduct').at(-1)!
  expect([id, tradeId, received]).toEqual([undefined, undefined, 150])
})

test('a payment that was typed before its product was ticked is taken as it was typed', async () => {
  const { flows } = await open()
  await choose('收款类别', '订单定金')
  await type('收款金额', '100')
  await choose('支付方式', '微信')
  await press('确认收款')
  await tick('跟拍')
  await press('确认收款')
  expect(flows()).toMatchObject([{ collectionType: '订单定金', received: 100, payMethod: '微信' }])
})

test('a deposit that emptied a card becomes a payment of its own day, also after a refusal, and charges the card once', async () => {
  const { flows, cards, spentOnCards, balance, sent, refuse } = await open({ 跟拍: 300, 礼服: 2000 }, 0)
  await showDeposit()
  await choose('支付方式', '会员卡')
  await click(rowOf(cards[1]!.cardNumber))
  await press('确定', dialog())
  await takeDeposit('1100')

  const { paymentTime } = flows()[0]!
  await press('转前期')
  await tick('跟拍')
  await press('确认转前期')
  expect(said()).toBe('收款金额不能大于欠款金额！')
  await tick('礼服')
  await press('确认转前期')
  expect(said()).toBe('收款类别不能为空')
  await choose('收款类别', '订单定金')
  const allow = refuse('depositToBefore', '收款服务繁忙')
  await press('确认转前期')
  expect(said()).toBe('收款服务繁忙')
  allow()
  await press('确认转前期')
  expect(flows()).toMatchObject([
    { status: 10, closedTime: expect.stringMatching(/\d/) },
    {
      collectionType: '订单定金',
      paymentTime,
      remark: '押金转前期',
      orderServices: [{ received: 300 }, { received: 800 }],
    },
  ])
  expect(balance()).toMatchObject({ deposit: 0, early: { arrears: 1200 } })
  expect(spentOnCards()).toEqual([0, 1100])
  const { memberId, paymentTime: sentTime } = sent<ServicePaymentBody>('depositToBefore').at(-1)!
  expect([memberId, sentTime]).toEqual([undefined, paymentTime])
})

test('an order without products takes one deposit at a time, and is paid as a whole', async () => {
  const { flows, balance } = await open({})
  await takeDeposit('0')
  expect(said()).toBe('收款金额不能小于等于0')
  await takeDeposit('1000.01')
  expect(field('收款金额').disabled).toBe(true)
  await press('转前期')
  expect(said()).toBe('押金不能大于收款金额!')
  await press('退回')
  await pressInBox('确定')
  await takeDeposit('200')
  await press('转前期')
  await choose('收款类别', '订单定金')
  await press('退回')
  await pressInBox('确定')
  expect(field('收款金额')).toMatchObject({ value: '1000', disabled: false })
  await takeDeposit('400')
  await press('转前期')
  await choose('收款类别', '订单定金')
  await press('确认转前期')
  expect(said()).toBe('支付方式不能为空')
  await choose('支付方式', '现金')
  await press('确认转前期')

  expect(field('收款金额').value).toBe('600')
  await choose('收款类别', '订单尾款')
  await choose('支付方式', '微信')
  await press('确认收款')
  expect(balance()).toMatchObject({ deposit: 0, early: { received: 1000 } })
  expect(flows().at(-1)!.achievements.slice(0, 2)).toMatchObject([
    { achievementAmount: 360 },
    { achievementAmount: 240 },
  ])
})

test('a deposit that a colleague has just taken is shown before another is sent', async () => {
  const { flows, book } = await open()
  book(200, { status: 10, collectionTypeId: 10 })
  await takeDeposit('200')
  expect(document.body.textContent).toContain('收款记录刚刚有了变动')
  expect(flows()).toHaveLength(1)
})

test('ticked products ask for what they owe by now when a payment for them is deleted', async () => {
  const { orderId, lineIds, book, flows } = openOrderWithLines('service', { 跟拍: 300, 礼服: 700 })
  book(200, { status: 1, collectionTypeId: 1, orderServices: [{ serviceId: lineIds[0]!, received: 200 }] })
  await openScreen(ServicePayment, { props: { orderId } })
  await tick('跟拍', '礼服')
  await choose('支付方式', '微信')
  expect(field('收款金额').value).toBe('800')
  await press('删除', rowOf('订单定金'))
  await pressInBox('确定')
  expect(field('收款金额').value).toBe('1000')
  await press('确认收款')
  await expect.poll(flows).toMatchObject([{ payMethod: '微信', orderServices: [{ received: 300 }, { received: 700 }] }])
})

test('a payment that nobody earns from keeps its product when it is corrected', async () => {
  const { orderId, lineIds, book, sent } = openOrderWithLines('service', { 跟拍: 300 })
  const [serviceId] = lineIds as [number]
  book(200, { status: 1, collectionTypeId: 1, orderServices: [{ serviceId, received: 200 }] })
  await openScreen(ServicePayment, { props: { orderId } })
  await press('修改', rowOf('订单定金'))
  await type('收款金额', '150')
  await press('保存修改')
  expect(sent<ServicePaymentBody>('servicePayProductEdit')).toMatchObject([
    { orderServices: [{ id: serviceId, tradeId: expect.any(Number), achievements: [] }] },
  ])
})

test('a service that an order has several times keeps its lines apart, each with its own people and money', async () => {
  const { orderId, answer, accept, sent } = openOrderWithLines('service', { 跟拍: 300 })
  const serviceId = 7
  const line = { serviceId, productName: '跟拍', productNum: 1, productPrice: 300 }
  const serviceInfos = [100, 200, 300].map((arrears, place) => ({ ...line, id: place + 1, arrears }))
  const flow = { id: 5, received: 300, payMethodId: '1001', paymentTime: '2027-01-01 10:00:00' }
  const capitalFlows = [{ ...flow, collectionTypeId: 7, collectionType: '订单全款' }]
  answer('getTradeInfo', { code: 1, data: { title: { orderId, arrears: 600 }, capitalFlows, serviceInfos } })
  const shares = [
    { clerkId: 1, rate: 100, tradeId: 1, collectionReceived: 100 },
    { clerkId: 2, rate: 50, tradeId: 2, collectionReceived: 200 },
  ]
  const paid = shares.map((share) => ({ serviceId, achievements: [{ ...share, serviceId }] }))
  answer('getAchievementsByFlowId/service', { code: 1, data: [...paid, { serviceId, achievements: null }] })
  for (const path of ['servicePayProduct', 'servicePayProductEdit']) accept(path)
  await openScreen(ServicePayment, { props: { orderId } })

  await press('修改', rowOf('订单全款'))
  await type('备注', '已核对')
  await press('保存修改')
  const orderServices = [
    { tradeId: 1, achievements: [{ clerkId: 1, result: '100.00' }] },
    { tradeId: 2, achievements: [{ clerkId: 2, result: '100.00' }] },
    { tradeId: 3, achievements: [] },
  ]
  expect(sent('servicePayProductEdit')).toMatchObject([{ orderServices }])

  await click(document.querySelector('th .tick'))
  await choose('支付方式', '微信')
  await press('确认收款')
  const [payment] = sent<ServicePaymentBody>('servicePayProduct')
  const amounts = payment!.orderServices!.map(({ tradeId, achievements }) => [tradeId, achievements[0]!.amount])
  expect(amounts).toEqual([
    [1, '100.00'],
    [2, '200.00'],
    [3, '300.00'],
  ])
})

test('a ticked product takes no more than it owes, and is ticked no longer once a colleague has been paid for it', async () => {
  const { book, lineIds, sent } = await open()
  await tick('跟拍')
  await choose('收款类别', '订单定金')
  await choose('支付方式', '微信')
  await type('收款金额', '400')
  await press('确认收款')
  expect([said(), sent('servicePayProduct')]).toEqual(['收款金额不能大于欠款金额！', []])

  await type('收款金额', '300')
  book(300, { status: 1, collectionTypeId: 1, orderServices: [{ serviceId: lineIds[0]!, received: 300 }] })
  await press('确认收款')
  expect(document.body.textContent).toContain('收款记录刚刚有了变动')
  await tick('礼服')
  await choose('收款类别', '订单尾款')
  await choose('支付方式', '微信')
  await press('确认收款')
  expect(sent('servicePayProduct')).toMatchObject([{ received: 200, orderServices: [{ productName: '礼服' }] }])
})

test('several products ask for what they owe by now once a colleague has been paid for a part', async () => {
  const { book, lineIds, sent } = await open({ 跟拍: 300, 礼服: 700, 化妆: 500 })
  await tick('跟拍', '礼服')
  await choose('支付方式', '微信')
  book(200, { status: 1, collectionTypeId: 1, orderServices: [{ serviceId: lineIds[0]!, received: 200 }] })
  await press('确认收款')
  expect([field('收款金额').value, sent('servicePayProduct')]).toEqual(['800', []])
  await press('确认收款')
  expect(sent('servicePayProduct')).toMatchObject([{ received: 800 }])
})

test('the next product is paid, too, though it costs the same as the last one, whose answer got lost', async () => {
  const { loseAnswer, flows, balance } = await open({ 跟拍: 300, 礼服: 300 }, 0, { keepsKeys: true })
  loseAnswer('servicePayProduct', 2)
  for (const product of ['跟拍', '礼服']) {
    await tick(product)
    await choose('收款类别', '订单全款')
    await choose('支付方式', '微信')
    await press('确认收款')
  }
  expect(flows()).toHaveLength(1)
  await press('确认收款')
  expect([flows().length, balance().early.arrears]).toEqual([2, 0])
})
