import { expect, test } from 'vitest'
import { button, choose, click, field, press, pressInBox, rowOf, settled, tick, toasts, type } from '@test/page'
import { cardBalance, openOrderWithLines, openUnpaidOrder } from '@test/payments'
import { openScreen } from '@test/screen'
import EarlyPayment from './early-payment/EarlyPayment.vue'
import LatePayment from './late-payment/LatePayment.vue'
import CardRecords from './member-cards/CardRecords.vue'
import MiddlePayment from './middle-payment/MiddlePayment.vue'
import RefundForm from './refund/RefundForm.vue'
import ServicePayment from './service-payment/ServicePayment.vue'

// The service would do whatever is sent here. A colleague is always a little quicker.
const done = { code: 1, msg: '成功' }
const said = () => toasts().at(-1)

test('a payment that was audited or refunded meanwhile is corrected no more', async () => {
  const studio = openUnpaidOrder()
  studio.answer('beforePaymentEdit', done)
  const flow = studio.book(100)
  await openScreen(EarlyPayment, { props: { orderId: studio.orderId } })
  await press('修改', rowOf('100.00'))
  await type('收款金额', '90')
  studio.records.collection('flows').patch(flow.id, { auditStatus: 1 })
  await press('保存修改')
  expect([said(), studio.sent('beforePaymentEdit')]).toEqual([expect.stringContaining('不能再修改'), []])
})

test('an add-on sale keeps the money that was taken for it', async () => {
  const studio = openUnpaidOrder({
    beyond: ['payment/getTradeInfo data(tradeInfo(productName addProduct receivables))'],
  })
  const { records, orderId, answer, sent } = studio
  answer('delAddPick', done)
  const sales = records.collection('addOnSales')
  const { id } = sales.where({ orderId })[0]!
  sales.patch(id, { receivables: 500, addProduct: '加选三十张' })
  await openScreen(LatePayment, { props: { orderId } })
  await press('删除', rowOf('加选三十张'))
  studio.book(200, { status: 3, collectionTypeId: 3, tradeId: id })
  await pressInBox('确定')
  expect([said(), sent('delAddPick')]).toEqual(['该加挑记录已有收款，请先删除收款记录或退款', []])
})

test('products of a service order take no more than is owed; a deposit that went back pays nothing', async () => {
  const studio = openOrderWithLines('service', { 跟拍: 300 })
  const { records, orderId, answer, sent } = studio
  for (const path of ['servicePayProduct', 'depositToBefore', 'backDeposit']) answer(path, done)
  const deposit = studio.book(100, { status: 10, collectionTypeId: 10 })
  await openScreen(ServicePayment, { props: { orderId } })
  await tick('跟拍')
  await type('收款金额', '300.01')
  await choose('收款类别', '订单全款')
  await choose('支付方式', '现金')
  await press('确认收款')
  expect([said(), sent('servicePayProduct')]).toEqual(['收款金额不能大于欠款金额！', []])

  await press('转前期')
  await choose('收款类别', '订单定金')
  records.collection('flows').remove(deposit.id)
  await press('确认转前期') // the flows have changed: the user looks at them first
  await press('确认转前期')
  expect([said(), sent('depositToBefore')]).toEqual(['这笔押金刚刚已退回或已转前期', []])
})

/** A service order whose deposits are told apart from its payments. */
async function openWithDeposits() {
  const studio = openOrderWithLines('service', { 跟拍: 300 })
  const { orderId, customerId, answer } = studio
  const title = { orderId, customerId, arrears: 300 }
  const serviceInfos = [{ id: 1, serviceId: 1, productName: '跟拍', productNum: 1, productPrice: 300, arrears: 300 }]
  const tradeInfo: object[] = []
  answer('getTradeInfo', () => Response.json({ code: 1, data: { title, serviceInfos, tradeInfo, capitalFlows: [] } }))
  await openScreen(ServicePayment, { props: { orderId } })
  return { ...studio, addDeposit: (received: number) => tradeInfo.push({ id: 7, collectedTypeId: 10, received }) }
}

test('a deposit whose answer was lost is found among the deposits, which may not stand among the payments', async () => {
  const { addDeposit, answer, sent } = await openWithDeposits()
  answer('depositPayment', () => {
    addDeposit(200)
    throw new TypeError('fetch failed')
  })
  await click(document.querySelector('input[value=deposit]'))
  await type('收款金额', '200')
  await press('确认收押金')
  await press('确认收押金')
  expect(sent('depositPayment')).toHaveLength(1)
})

test('a payment that never arrived isn’t taken for a deposit that a colleague took since', async () => {
  const { addDeposit, cutOff, sent } = await openWithDeposits()
  const mend = cutOff('servicePayProduct')
  await tick('跟拍')
  await choose('收款类别', '订单全款')
  await choose('支付方式', '现金')
  await press('确认收款')
  mend()
  addDeposit(300)
  await press('确认收款')
  expect(sent('servicePayProduct')).toHaveLength(2)
})

test.each([
  ['order is cheaper', EarlyPayment, '订单全款', '收款金额不能大于欠款金额！'],
  ['add-on sale is gone', LatePayment, '选片二销', '请勾选订单并补全信息'],
])('a payment is held back whose %s by now', async (_, Payment, kind, words) => {
  const { records, orderId, answer, sent } = openUnpaidOrder()
  answer(/Payment$/, done)
  await openScreen(Payment, { props: { orderId } })
  await choose('收款类别', kind)
  await choose('支付方式', '现金')
  records.collection('orders').patch(orderId, { seryPrice: 700 })
  records.collection('addOnSales').removeWhere({ orderId })
  await press('确认收款')
  expect([said(), sent(/Payment$/)]).toEqual([words, []])
})

test('who goes on pressing, without a look at what a colleague has just taken, takes nothing', async () => {
  const { orderId, book, sent } = openUnpaidOrder()
  await openScreen(EarlyPayment, { props: { orderId } })
  await choose('收款类别', '订单定金')
  await choose('支付方式', '现金')
  await type('收款金额', '300')
  book(300)
  for (let presses = 0; presses < 3; presses++) {
    button('确认收款').dispatchEvent(new MouseEvent('mousedown', { bubbles: true }))
    await press('确认收款')
  }
  expect(sent('beforePayment')).toEqual([])
})

test('no more goes back than the payments that are left', async () => {
  const { records, orderId, customerId, book, answer, sent } = openUnpaidOrder()
  answer('refundOperation', done)
  book(300)
  const { id } = book(500)
  await openScreen(RefundForm, { props: { order: { orderId, growNum: 1, customerId, customerMobile: '' } } })
  await choose('退款方式', '现金')
  records.collection('flows').remove(id)
  await press('确认退款')
  expect([said(), sent('refundOperation')]).toEqual(['最多可退300元', []])
  await press('确认退款')
  expect(sent('refundOperation')).toMatchObject([{ received: 300 }])
})

test('a refund whose answer was lost is found, also where it is listed below 0', async () => {
  const { orderId, customerId, book, answer, sent } = openUnpaidOrder()
  const refunds: object[] = []
  answer(/refundList/, () => Response.json({ code: 1, data: refunds }))
  answer('refundOperation', () => {
    refunds.push({ id: 7, received: -300 })
    throw new TypeError('fetch failed')
  })
  book(300)
  await openScreen(RefundForm, { props: { order: { orderId, growNum: 1, customerId, customerMobile: '' } } })
  await choose('退款方式', '现金')
  await press('确认退款')
  expect([field('退款金额').value, sent('refundOperation')]).toEqual(['', [expect.anything()]])
})

test('a line that was paid meanwhile stays', async () => {
  const studio = openOrderWithLines('shooting', { 相框: 300 })
  studio.answer('delete/orderService', done)
  await openScreen(MiddlePayment, { props: { orderId: studio.orderId, growNum: 1 } })
  await tick('相框')
  await press('删除产品')
  studio.book(100, {
    status: 15,
    collectionTypeId: 20,
    orderServices: [{ serviceId: studio.lineIds[0]!, received: 100 }],
  })
  await pressInBox('确定')
  expect([said(), studio.sent('delete/orderService')]).toEqual(['存在收款，不可删除！', []])
})

test('an audited refund isn’t voided, and none whose money was paid anew without a question', async () => {
  const studio = openUnpaidOrder({ seryPrice: 100 })
  const { orderId, customerId, sent, records } = studio
  studio.answer(/refund\/cancel/, done)
  const asRefund = { status: 17, collectionTypeId: 17 }
  studio.book(100)
  const refund = studio.book(100, asRefund)
  studio.book(100)
  await openScreen(RefundForm, { props: { order: { orderId, growNum: 1, customerId, customerMobile: '' } } })
  await press('作废')
  await expect.poll(() => document.body.textContent).toContain('超过应收金额')
  await pressInBox('取消')
  records.collection('flows').patch(refund.id, { auditStatus: 1 })
  await press('作废')
  await pressInBox('确定')
  expect([said(), sent(/refund\/cancel/)]).toEqual([expect.stringContaining('刚刚有了变动'), []])
  await press('作废')
  expect([said(), sent(/refund\/cancel/)]).toEqual(['该退款已审核，不能作废', []])
})

test('a recharge that was spent stays on its card', async () => {
  const studio = openUnpaidOrder()
  studio.answer('deleteMemberRecharge', done)
  const memberId = studio.cards[0]!.id
  const recharge = studio.book(500, { status: 4, orderId: 0, memberId, totalAmount: 500 })
  await openScreen(CardRecords, { props: { memberId, height: 300 } })
  await press('删除', rowOf('实收 500.00'))
  const { balance } = cardBalance(studio.records, memberId)
  studio.book(balance - recharge.received + 0.01, { payMethodId: '1092', memberId })
  await pressInBox('确定')
  await settled()
  expect([said(), studio.sent('deleteMemberRecharge')]).toEqual(['该充值已被消费，不能删除', []])
})

test('whoever may not see a card takes a recharge back, once they know that it may have been spent', async () => {
  const studio = openUnpaidOrder()
  const memberId = studio.cards[0]!.id
  const recharge = studio.book(500, { status: 4, orderId: 0, memberId, totalAmount: 500 })
  await openScreen(CardRecords, { props: { memberId, height: 300 } })
  studio.refuse('selectMember', '您没有查看权限')
  const isThere = () => studio.records.collection('flows').find(recharge.id) !== undefined
  await press('删除', rowOf('实收 500.00'))
  expect([document.body.textContent, isThere()]).toEqual([expect.stringContaining('暂时查不到'), true])
  await pressInBox('确定')
  expect(isThere()).toBe(false)
})
