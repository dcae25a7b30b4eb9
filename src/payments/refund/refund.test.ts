import { expect, test } from 'vitest'
import { flowStatus } from '@facts/money'
import {
  button,
  cellsOf,
  choose,
  chooseFiles,
  click,
  dialog,
  field,
  press,
  pressInBox,
  rowOf,
  toasts,
  type,
} from '@test/page'
import { openUnpaidOrder } from '@test/payments'
import { encodePictures } from '@test/pictures'
import { openScreen } from '@test/screen'
import type { StudioOptions } from '@test/studio'
import RefundForm from './RefundForm.vue'

/** 100 was paid in cash, on which two people earned, and 20 by the first of two cards, both in this store. */
async function open(storeId = 1, { refused, ...options }: StudioOptions & { refused?: RegExp } = {}) {
  const studio = openUnpaidOrder(options)
  if (refused) studio.refuse(refused, '暂无数据')
  const { orderId, customerId, cards, book } = studio
  const [seller, second] = studio.orderClerks
  const share = { scenicName: '', isMaster: 0, amount: 100, achievementType: 0, allocatedAt: '2026-01-01 10:00:00' }
  const achievements = [
    { ...share, ...seller!, id: 1, clerkType: 1, rate: 60, achievementAmount: 60 },
    { ...share, ...second!, id: 2, clerkType: 2, rate: 33.33, achievementAmount: 33.33 },
  ]
  book(100, { storeId, achievements })
  book(20, { storeId, payMethodId: '1092', memberId: cards[0]!.id })
  await openScreen(RefundForm, {
    props: { order: { orderId, growNum: 1, customerId, customerMobile: cards[0]!.mobile } },
  })
  /** From whom the last refund was taken. */
  const taken = () =>
    studio
      .flows()
      .at(-1)!
      .achievements.map(({ clerkId, achievementAmount }) => [clerkId, achievementAmount])
  return { ...studio, taken }
}
const amount = () => field('退款金额').value
const shown = () => document.body.textContent
const asRefund = { status: 17, collectionTypeId: 17 }

test('what a card paid goes back to a card only: the marked one; it is taken from whoever earned on the payments', async () => {
  const { cards, sent, spentOnCards, orderClerks, taken } = await open()
  await choose('退款方式', '现金')
  expect(amount()).toBe('100')
  await type('退款金额', '150')
  expect(amount()).toBe('100')
  expect(shown()).toContain('会员卡支付 20.00')

  await choose('退款方式', '会员卡')
  await click(rowOf(cards[1]!.cardNumber))
  await press('确定', dialog())
  expect(amount()).toBe('120')
  await type('退款金额', '50.129')
  await press('确认退款')
  expect(sent('refundOperation')).toMatchObject([
    { collectionTypeId: '17', received: 50.12, cardNumber: cards[1]!.cardNumber, achievements: [] },
  ])
  // the card's 20 go back first
  const [seller, second] = orderClerks
  expect(taken()).toEqual([
    [seller!.clerkId, 18.07],
    [second!.clerkId, 10.04],
  ])
  expect(spentOnCards()).toEqual([20, -50.12])
})

test('what a card paid has its way back when the card was used up and deleted, and its holder has another phone', async () => {
  const { cards, records, orderId, book } = await open()
  const [card, other] = cards
  const { collection } = records
  collection('flows').removeWhere({ memberId: card!.id, status: 4 })
  book(20, { status: 4, orderId: 0, memberId: card!.id, totalAmount: 20 })
  collection('memberCards').patch(card!.id, { isDel: 1, mobile: '13900005555' })
  collection('memberCards').remove(other!.id)
  await choose('退款方式', '会员卡')
  await click(rowOf(card!.cardNumber))
  await press('确定', dialog())
  await type('退款金额', '20')
  await press('确认退款')
  expect(collection('flows').where({ orderId, status: 17 })).toMatchObject([{ received: 20, memberId: card!.id }])
  expect(collection('memberCards').find(card!.id)!.isDel).toBe(0)
})

test('an amount that is typed stays through every method, as far as that can give it back', async () => {
  const { cards } = await open()
  async function chooseCard() {
    await choose('退款方式', '会员卡')
    await click(rowOf(cards[0]!.cardNumber))
    await press('确定', dialog())
  }
  await type('退款金额', '110')
  await chooseCard()
  expect(amount()).toBe('110')
  await choose('退款方式', '现金')
  expect(amount()).toBe('100')
  await chooseCard()
  expect(amount()).toBe('110')
})

test('what is proposed only when the button is pressed goes back after a look at it', async () => {
  const { sent } = await open()
  async function confirm(detail = 1) {
    button('确认退款').dispatchEvent(new MouseEvent('mousedown', { bubbles: true, detail }))
    await press('确认退款')
  }
  await type('退款方式', '现金')
  await confirm()
  await confirm(2)
  expect([amount(), toasts().at(-1), sent('refundOperation')]).toEqual(['100', '金额刚刚有了变动，请核对后再保存', []])
  await confirm()
  expect(sent('refundOperation')).toMatchObject([{ received: 100 }])
})

/** Two add-on sales were paid with 58 each, and the second is chosen. */
async function openItems(options?: StudioOptions, early = 0) {
  const { records, book, ...studio } = openUnpaidOrder({
    beyond: ['payment/refundInfo/:/: data(items(*))'],
    ...options,
  })
  const sales = records.collection('addOnSales')
  const { id, ...sale } = sales.where({ orderId: studio.orderId })[0]!
  const another = sales.insert({ ...sale, addProduct: '放大一幅' })
  for (const tradeId of [id, another.id]) book(58, { status: flowStatus.late, tradeId })
  if (early) book(early)
  await openScreen(RefundForm, { props: { order: { ...studio, growNum: 1, customerMobile: '' }, firstKind: 'late' } })
  await choose('退款方式', '现金')
  await choose('退款项目', '放大一幅可退 58.00')
  return studio
}

test('an amount that is typed before its item stays, also with another kind', async () => {
  await openItems({}, 100)
  expect(amount()).toBe('58')
  await type('退款金额', '30')
  await choose('退款项目', '全部')
  expect(amount()).toBe('30')
  await choose('退款项目', '放大一幅可退 58.00')
  await choose('退款类别', '前期退款可退 100.00')
  expect(amount()).toBe('30')
})

test('money goes back once, with the picture that was on its way', async () => {
  encodePictures()
  const { hold, sent } = await open()
  await choose('退款方式', '现金')
  await type('退款金额', '20')
  const arrive = hold(/cloudStorage/)
  await chooseFiles('退款凭证', new File(['收据'], '收据.jpg', { type: 'image/jpeg' }))
  await press('确认退款')
  await press('确认退款')
  expect(sent('refundOperation')).toEqual([])
  await arrive()
  await expect
    .poll(() => sent('refundOperation'))
    .toMatchObject([{ received: 20, imgUrl: expect.stringContaining('.jpg') as string }])
})

test('another kind wants its method anew, and one without money is refused', async () => {
  const { sent } = await open()
  await press('确认退款')
  expect(toasts().at(-1)).toBe('请输入退款金额')
  await choose('退款方式', '现金')
  await choose('退款类别', '选片二销退款可退 0.00')
  await press('确认退款')
  expect(toasts().at(-1)).toBe('可退金额为0，不可进行退款操作')
  await choose('退款类别', '前期退款可退 120.00')
  await choose('退款方式', '现金')
  expect(amount()).toBe('100')
  expect(sent('refundOperation')).toEqual([])
})

test('whoever changes one share has decided on all', async () => {
  const { orderClerks, taken } = await open(1, { beyond: ['payment/refundInfo/:/: data(earners(*))'] })
  await choose('退款方式', '现金')
  expect(shown()).toContain('按原收款的业绩扣除')
  await press('分配业绩')
  await press('删除主接单人', dialog())
  await press('确定', dialog())
  await press('确认退款')
  await expect.poll(taken).toEqual([[orderClerks[1]!.clerkId, 27.78]])
})

test('where the service tells no more than it must, it alone decides who loses a share, unless the editor was used', async () => {
  const { sent, user } = await open(1)
  for (const opensEditor of [false, true]) {
    await choose('退款方式', '现金')
    await type('退款金额', '30')
    if (opensEditor) {
      await press('分配业绩')
      await press('确定', dialog())
    }
    await press('确认退款')
  }
  const share = { clerkId: user.clerkId, rate: 100, result: '30', achievementType: 2 }
  expect(sent('refundOperation')).toMatchObject([
    { achievements: [], paymentTime: expect.any(Number) },
    { achievements: [share] },
  ])
})

test('no refund leaves before the store that took the money is known, which has its own methods; the typed amount stays', async () => {
  const { sent, cutOff, hold, records } = await open(2)
  const mend = cutOff('getRefundStore')
  await choose('退款类别', '选片二销退款可退 0.00')
  await choose('退款类别', '前期退款可退 120.00')
  await choose('退款方式', '现金')
  await type('退款金额', '30')
  await press('确认退款')
  expect([toasts().at(-1), sent('refundOperation')]).toEqual(['退款门店加载失败，请稍后重试', []])
  mend()
  const tellStore = hold('getRefundStore')
  await press('确认退款')
  await tellStore()
  expect([toasts().at(-1), sent('refundOperation')]).toEqual(['请选择退款方式', []])
  await choose('退款方式', '现金')
  await press('确认退款')
  expect(sent('refundOperation')).toMatchObject([{ storeId: 2, received: 30, payMethodId: '1001' }])
  expect(field('退款门店').value).toBe(records.collection('stores').find(2)!.name)
})

test('money goes back in the one store that took it, and counts as paid again when the refund is voided', async () => {
  const { flows, balance } = await open(2)
  await choose('退款方式', '现金')
  await press('确认退款')
  expect(flows().at(-1)).toMatchObject({ storeId: 2, received: 100 })
  await press('作废')
  await pressInBox('确定')
  await expect.poll(() => cellsOf('100.00').操作).toContain('已作废')
  expect(balance().early.received).toBe(120)
})

test('nothing goes back twice: not after another cashier, nor after an answer was lost', async () => {
  const { book, answer, sent, balance } = await open(1)
  await choose('退款方式', '现金')
  await type('退款金额', '30')
  book(10, asRefund)
  await press('确认退款')
  expect(shown()).toContain('退款记录刚刚有了变动')
  expect(sent('refundOperation')).toEqual([])

  answer('refundOperation', () => {
    book(30, { ...asRefund, paymentTime: field('退款时间').value })
    throw new TypeError('fetch failed')
  })
  await press('确认退款')
  await press('确认退款')
  expect(sent('refundOperation')).toHaveLength(1)
  expect(balance().early.received).toBe(80)
})

/** 70 of 100 have gone back, and the answer got lost. */
async function loseRefund(options?: Parameters<typeof open>[1]) {
  const studio = await open(1, { keepsKeys: true, ...options })
  await choose('退款方式', '现金')
  await type('退款金额', '70')
  studio.loseAnswer('refundOperation', 2)
  await press('确认退款')
  return studio
}

test('the first refund needs no list of them, and keeps its amount until it is known to have arrived', async () => {
  const { flows } = await loseRefund({ refused: /refundList/ })
  expect(amount()).toBe('70')
  await press('确认退款')
  expect(flows().slice(2)).toMatchObject([{ received: 70 }])
  expect([amount(), toasts().at(-1)]).toEqual(['', '退款成功'])
})

test('an item that went back without an answer takes no money from the others', async () => {
  const { loseAnswer, flows } = await openItems({ keepsKeys: true })
  loseAnswer('refundOperation', 2)
  for (let time = 0; time < 3; time++) await press('确认退款')
  expect(flows().slice(2)).toMatchObject([{ received: 58 }])
})

test('a refund without an answer is known again though a share of it was typed in yuan, which no percentage gives exactly', async () => {
  const { flows, loseAnswer } = await open(1, { keepsKeys: true })
  await choose('退款方式', '现金')
  await type('退款金额', '30')
  await press('分配业绩')
  await type('请输入业绩金额', '10', dialog())
  await press('确定', dialog())
  loseAnswer('refundOperation', 2)
  for (let time = 0; time < 2; time++) await press('确认退款')
  expect([flows().length, toasts().at(-1)]).toEqual([3, '退款成功'])
})

test.each([
  ['is proposed', '', '58', '100'],
  ['was typed', '40', '40', '40'],
  ['was typed and held', '150', '58', '100'],
])('after a refund without an answer whose amount %s, its stage shows it again', async (_, typed, other, sent) => {
  const { book, loseAnswer, flows } = await open(1, { keepsKeys: true })
  book(58, { status: flowStatus.late })
  async function chooseStage(stage: string) {
    await choose('退款类别', stage)
    await choose('退款方式', '现金')
    return amount()
  }
  await choose('退款方式', '现金')
  if (typed) await type('退款金额', typed)
  loseAnswer('refundOperation', 2)
  await press('确认退款')
  expect(await chooseStage('选片二销退款可退 58.00')).toBe(other)
  expect(await chooseStage(`前期退款可退 ${120 - Number(sent)}.00`)).toBe(sent)
  await press('确认退款')
  expect([flows().length, toasts().at(-1)]).toEqual([4, '退款成功'])
})

test.each([
  ['remark', () => type('备注', '现场退')],
  ['method', () => choose('退款方式', '微信')],
])(
  'a refund that has arrived without an answer and is sent with another %s gives nothing more back',
  async (_, change) => {
    const { flows } = await loseRefund()
    await change()
    for (let time = 0; time < 3; time++) {
      await press('确认退款')
      if (document.querySelector('.el-message-box')) await pressInBox('取消')
    }
    expect([amount(), flows().length]).toEqual(['70', 3])
  },
)
