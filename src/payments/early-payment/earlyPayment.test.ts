import { describe, expect, onTestFinished, test, vi } from 'vitest'
import { keptSettings } from '@/common/stores/storeSettings'
import { hasUnsavedWork } from '@/core/unsavedWork'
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
  tick,
  toasts,
  type,
} from '@test/page'
import { openUnpaidOrder } from '@test/payments'
import { openScreen, type Studio } from '@test/screen'
import type { StudioOptions } from '@test/studio'
import type { CollectionBody } from '../collection/useCollection'
import EarlyPayment from './EarlyPayment.vue'

function prepare(options?: StudioOptions) {
  const studio = openUnpaidOrder(options)
  return { ...studio, open: (props = {}) => openScreen(EarlyPayment, { props: { orderId: studio.orderId, ...props } }) }
}

async function fill(amount: string, method = '现金') {
  await choose('收款类别', '订单定金')
  await type('收款金额', amount)
  await choose('支付方式', method)
}
const said = () => toasts().at(-1)
const shown = () => document.body.textContent
const lastPayment = ({ sent }: Pick<Studio, 'sent'>) => sent<CollectionBody>(/beforePayment(Edit)?$/).at(-1)!
const ratesOf = (body: CollectionBody) =>
  body.achievements.map(({ percentage, result }) => [Number(percentage), result])

test('a payment is held at the arrears, booked to the cent with its shares, corrected and deleted', async () => {
  const studio = prepare()
  await studio.open()
  await press('确认收款')
  expect(said()).toBe('请补全信息')
  await type('收款金额', '0')
  await press('确认收款')
  expect(said()).toBe('收款金额为0时不产生支付记录')
  await type('收款金额', '1000.01')
  expect(field('收款金额').value).toBe('1000')

  await fill('100.059')
  await press('确认收款')
  expect(ratesOf(lastPayment(studio))).toEqual([
    [60, '60.03'],
    [40, '40.02'],
    [10, '10.01'],
    [5, '5.00'],
    [2, '2.00'],
  ])
  expect(cellsOf('100.05')).toMatchObject({ 收款类别: '订单定金', 支付方式: '现金', 审核状态: '未审核' })
  expect(field('收款金额').value).toBe('899.95')

  await press('修改', rowOf('100.05'))
  await type('收款金额', '2000')
  await press('保存修改')
  expect(studio.flows()).toMatchObject([
    { received: 1000, achievements: { 0: { id: 1, achievementAmount: 600 }, length: 5 } },
  ])
  expect(field('收款金额').disabled).toBe(true)

  await press('删除', rowOf('订单定金'))
  await pressInBox('确定')
  expect(studio.flows()).toEqual([])
  expect(field('收款金额').value).toBe('1000')
})

test('what was typed outlives the deletion of another payment, and a proposed amount goes with what is owed', async () => {
  const { book, open, flows } = prepare()
  for (const amount of [50, 100, 200, 300]) book(amount)
  await open()
  async function remove(amount: string) {
    await press('删除', rowOf(amount))
    await pressInBox('确定')
    return [field('收款金额').value, field('备注').value]
  }
  await press('分配业绩')
  while (dialog()!.querySelector('.share')) await click(dialog()!.querySelector('[aria-label^=删除]'))
  await press('确定', dialog())
  expect([...(await remove('50.00')), shown()]).toEqual(['400', '', expect.stringContaining('未分配')])
  await type('备注', '现场付清')
  expect([...(await remove('100.00')), shown()]).toEqual(['500', '现场付清', expect.stringContaining('未分配')])
  await type('收款金额', '25')
  expect(await remove('200.00')).toEqual(['25', '现场付清'])

  await press('修改', rowOf('300.00'))
  book(200)
  await type('收款金额', '30')
  await press('保存修改')
  expect(await remove('200.00')).toEqual(['30', ''])
  await press('保存修改')
  expect(flows()).toMatchObject([{ received: 30 }])
  await press('修改', rowOf('30.00'))
  expect(await remove('30.00')).toEqual(['1000', ''])
})

test('the next payment may be typed before the flows are loaded anew, and is shared as any other', async () => {
  const { hold, cutOff, flows, open } = prepare()
  await open()
  await fill('100')
  const answer = hold('beforePayment')
  await press('确认收款')
  const mend = cutOff('getTradeInfo')
  await answer()
  await fill('25')
  mend()
  await press('重新加载')
  expect(field('收款金额').value).toBe('25')
  await press('确认收款')
  expect(flows()).toMatchObject([{ received: 100 }, { received: 25, achievements: { length: 5 } }])
})

test('each of several payments in one dialog has the time at which it was made', async () => {
  const studio = prepare()
  await studio.open()
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 10, 3, 18, 30) })
  onTestFinished(() => void vi.useRealTimers())
  for (const hour of [18, 33]) {
    vi.setSystemTime(new Date(2026, 10, 3, hour, 30))
    await fill('100')
    await press('确认收款')
  }
  const times = studio.sent<CollectionBody>('beforePayment').map(({ paymentTime }) => paymentTime.slice(0, 13))
  expect(times).toEqual(['2026-11-03 18', '2026-11-04 09'])
})

test.each([undefined, null])('an order whose arrears come as %s is not taken for paid', async (beforeArreas) => {
  const { answer, orderId, open, sent } = prepare()
  answer('beforePayment', { code: 1, msg: '成功' })
  answer('getTradeInfo', { code: 1, data: { title: { orderId, customerId: 1, orderNum: '1', beforeArreas } } })
  await open()
  await fill('100')
  await press('确认收款')
  expect(sent('beforePayment')).toMatchObject([{ received: 100 }])
})

test('a payment that was never audited has no state, and can be corrected', async () => {
  const { answer, orderId, open } = prepare()
  const title = { orderId, customerId: 1, orderNum: '1', customerName: '某人', beforeArreas: 300 }
  const flow = { id: 1, status: 1, collectionTypeId: 1, collectionType: '订单定金', received: 200 }
  const audited = { ...flow, id: 2, collectionType: '订单尾款', auditStatus: 2 }
  answer('getTradeInfo', { code: 1, data: { title, capitalFlows: [flow, audited] } })
  await open()
  const offers = ['订单定金', '订单尾款'].map((kind) => cellsOf(kind).操作!.includes('修改'))
  expect(offers).toEqual([true, false])
})

test.each([
  [
    'the order list splits by the two rates',
    { fromOrderList: true },
    1,
    [
      [60, '600.00'],
      [40, '400.00'],
    ],
  ],
  [
    'without a setting all takers earn in full',
    {},
    0,
    [
      [100, '1000.00'],
      [100, '1000.00'],
    ],
  ],
])('%s', async (_, props, status, expected) => {
  const studio = prepare()
  const settings = studio.records.collection('splitSettings')
  settings.patch(settings.where({ storeId: 1, type: 1 })[0]!.id, { status })
  await studio.open(props)
  await fill('1000')
  await press('确认收款')
  expect(ratesOf(lastPayment(studio))).toEqual(expected)
})

test('no money is booked unasked without the staff who earn on it, while the service that names them is away', async () => {
  const studio = prepare()
  const mend = studio.cutOff('getAchievementSettingByOrderNew')
  await studio.open()
  await fill('100')
  await press('确认收款')
  await pressInBox('取消')
  expect(studio.flows()).toEqual([])
  await press('确认收款')
  await pressInBox('确定')
  expect(studio.flows()).toMatchObject([{ received: 100, achievements: [] }])
  mend()
  await fill('200')
  await press('确认收款')
  expect(studio.flows()[1]).toMatchObject({ received: 200, achievements: { length: 5 } })
})

test('a refused split setting, a silent clock and a store without rules hold up no payment', async () => {
  const studio = prepare()
  studio.refuse('getAchievementSettingByOrderNew', '没有业绩设置')
  studio.hold('getSystemTime')
  studio.answer('getSettingInfo', { code: 1, data: {} })
  await studio.open()
  await fill('100', '储值余额')
  await press('确认收款')
  expect(studio.flows()).toMatchObject([{ received: 100, achievements: [] }])
})

test('where the trade information tells no more than it must, the order’s row and the customer have the rest', async () => {
  const studio = prepare()
  const { records, orderId, customerId } = studio
  records.collection('orders').patch(orderId, { discountAmount: 100 })
  keptSettings.set({ ...keptSettings.get(), isMobileCode: 0 })
  studio.answer('getSettingInfo', { code: 1, data: { isMobileCode: 0 } })
  await studio.open()
  expect(document.querySelector('.fact-strip')!.textContent).toMatch(/恐龙探险队.*优惠100\.00.*前期欠款900\.00/)
  expect(document.querySelector('.fact-strip')!.textContent).not.toContain('前期已收')
  await fill('100', '储值余额')
  await press('确认收款')
  expect(field('手机号码').value).toBe(records.collection('customers').find(customerId)!.mobile)
})

test('a corrected payment stays with its round and customer, and is deleted at the dialog’s', async () => {
  const studio = prepare()
  const { id } = studio.book(100, { growNum: 2 })
  studio.answer(/beforePaymentEdit$|delBeforeFlow$/, { code: 1 })
  await studio.open()
  await press('修改', rowOf('100.00'))
  await type('备注', '补录')
  await press('保存修改')
  expect(lastPayment(studio)).toMatchObject({ id, growNum: 2, customerId: studio.customerId })
  await press('删除', rowOf('100.00'))
  await pressInBox('确定')
  expect(studio.sent('delBeforeFlow')).toEqual([{ id, growNum: 1 }])
})

test('the editor checks the shares, 取消 undoes it, and a change is noted behind the remark', async () => {
  const studio = prepare()
  await studio.open({ fromOrderList: true })
  await fill('500')
  await type('备注', '周末补齐')
  await press('分配业绩')
  await press('添加业绩人')
  await press('确定', dialog())
  expect(said()).toBe('业绩人不能为空!')
  await press('取消', dialog())
  await pressInBox('确定')

  await press('分配业绩')
  const first = dialog()!.querySelector('.share')!
  await type('请输入业绩比例', '120', first)
  await press('确定', dialog())
  expect(said()).toBe('业绩金额不能超过收款金额')
  await type('请输入业绩金额', '125', first)
  await press('确定', dialog())
  await press('确认收款')
  expect(ratesOf(lastPayment(studio))).toEqual([
    [25, '125.00'],
    [40, '200.00'],
  ])
  expect(lastPayment(studio).remark).toBe(
    `周末补齐；${studio.user.clerkName}修改了${studio.orderClerks[0]!.clerkName}的业绩金额`,
  )
})

describe('money is never taken twice', () => {
  test('by further clicks while it is on its way', async () => {
    const studio = prepare()
    await studio.open()
    await fill('100')
    const release = studio.hold('beforePayment')
    const button = [...document.querySelectorAll('button')].find((one) => one.textContent.includes('确认收款'))!
    button.click()
    button.click()
    await settled()
    button.click()
    await release()
    expect(studio.flows()).toHaveLength(1)
  })

  test.each([
    ['at once', false],
    ['only at the next try', true],
  ])('when its answer is lost by a service that knows no keys, and the flow shows %s', async (_, staysDown) => {
    const studio = prepare()
    await studio.open()
    await fill('100')
    let reconnect = () => {}
    const mend = studio.answer('beforePayment', () => {
      studio.book(100, { paymentTime: new Date(lastPayment(studio).paymentTime).toISOString() })
      if (staysDown) reconnect = studio.cutOff()
      throw new TypeError('fetch failed')
    })
    await press('确认收款')
    mend()
    if (staysDown) {
      expect(shown()).toContain('可能已经入账')
      await press('确认收款')
      reconnect()
      await press('确认收款')
    }
    expect(studio.sent('beforePayment')).toHaveLength(1)
    expect(cellsOf('100.00').支付方式).toBe('现金')
    expect(field('收款金额').value).toBe('900')
  })

  test('one that never arrived stays in the form and can be sent again', async () => {
    const studio = prepare()
    await studio.open()
    await fill('100')
    const mend = studio.cutOff('beforePayment')
    await press('确认收款')
    expect(shown()).toContain('可能已经入账')
    mend()
    await press('确认收款')
    expect(studio.flows()).toMatchObject([{ received: 100 }])
    expect(shown()).not.toContain('可能已经入账')
  })

  /** 100 has arrived, but nobody knows. */
  async function loseAnswer() {
    const studio = prepare({ keepsKeys: true })
    await studio.open()
    await fill('100')
    studio.loseAnswer('beforePayment', 2)
    await press('确认收款')
    return studio
  }
  /** Nor is it booked once more with a remark. */
  async function declineRepeat() {
    const studio = await loseAnswer()
    await type('备注', '尾号 8812')
    await press('确认收款')
    await pressInBox('取消')
    return studio
  }

  test.each([
    ['the same is sent again', {}, false, [100]],
    ['the same is sent with a remark', { 备注: '尾号 8812' }, true, [100]],
    ['the same is sent with another time', { 收款时间: '2026-11-18 09:30:00' }, true, [100]],
    ['another payment is typed', { 收款金额: '60' }, false, [100, 60]],
  ])('when its answer gets lost again and again, and then %s', async (_, typed, asks, received) => {
    const studio = await loseAnswer()
    for (const [label, text] of Object.entries(typed)) await type(label, text)
    for (let time = 0; time < 2; time++) {
      await press('确认收款')
      if (asks) await pressInBox('取消')
    }
    expect(studio.flows().map((flow) => flow.received)).toEqual(received)
  })

  test('unless that is meant, and what another cashier took meanwhile was seen', async () => {
    const studio = await declineRepeat()
    studio.book(100)
    await press('确认收款')
    expect(shown()).toContain('收款记录刚刚有了变动')
    await press('确认收款')
    await pressInBox('再次保存')
    expect(studio.flows()).toHaveLength(3)
  })

  test('when it was declined to book it once more, and the next one is typed, which is asked nothing', async () => {
    const studio = await declineRepeat()
    await type('收款金额', '60')
    for (let time = 0; time < 2; time++) await press('确认收款')
    expect(studio.flows()).toMatchObject([{ received: 100 }, { received: 60 }])
  })

  test('by two cashiers: the second sees the first one’s flow before anything is sent', async () => {
    const studio = prepare()
    await studio.open()
    await fill('600')
    studio.book(600, { payee: '另一位' })
    await press('确认收款')
    expect(shown()).toContain('收款记录刚刚有了变动')
    expect(cellsOf('另一位').金额).toBe('600.00')
    await press('确认收款')
    expect(said()).toBe('收款金额不能大于欠款金额！')
    expect(studio.sent('beforePayment')).toEqual([])
  })

  test('by two cashiers in the same instant: the service refuses, and both flows are its own', async () => {
    const studio = prepare()
    await studio.open()
    await fill('600')
    const release = studio.hold('getTradeInfo')
    await press('确认收款')
    studio.book(600, { payee: '另一位' })
    await release()
    expect(said()).toBe('收款金额不能大于欠款金额')
    expect(cellsOf('另一位').金额).toBe('600.00')
    expect(studio.balance().early.arrears).toBe(400)
  })
})

/** Shares of an amount as they are stored, in percent. */
const storedShares = ({ orderClerks }: ReturnType<typeof prepare>, amount: number, rates: number[]) =>
  rates.map((rate, place) => ({
    id: place + 1,
    clerkId: orderClerks[place]!.clerkId,
    clerkName: '同事',
    clerkType: 2,
    isMaster: 1,
    scenicName: '',
    amount,
    rate,
    achievementAmount: (amount * rate) / 100,
    achievementType: 2,
    allocatedAt: '',
  }))

test('a correction takes back nothing that a colleague has corrected meanwhile', async () => {
  const studio = prepare()
  const { id } = studio.book(100, { remark: '定金' })
  const flows = studio.records.collection('flows')
  await studio.open()
  await press('修改', rowOf('100.00'))
  const others = { payMethodId: '1002', payMethod: '微信', payeeId: studio.orderClerks[0]!.clerkId, payee: '同事' }
  flows.patch(id, { ...others, achievements: storedShares(studio, 100, [30]) })
  await type('备注', '周末补齐')
  await press('保存修改')
  expect(said()).toContain('修改')
  expect(studio.flows()).toMatchObject([{ ...others, remark: '周末补齐', achievements: [{ rate: 30 }] }])

  await press('修改', rowOf('100.00'))
  const byCard = { payMethodId: '1092', payMethod: '会员卡', memberId: studio.cards[1]!.id }
  flows.patch(id, { remark: '周日补齐', ...byCard })
  await type('备注', '下周补齐')
  await press('保存修改')
  expect(shown()).toContain('备注（您：下周补齐，同事：周日补齐）')
  await pressInBox('保留同事的')
  expect(studio.flows()).toMatchObject([{ ...byCard, remark: '周日补齐' }])
})

test('a correction of a payment that a colleague has lowered meanwhile shares what is paid now', async () => {
  const studio = prepare()
  const { id } = studio.book(1000, { achievements: storedShares(studio, 1000, [60, 40]) })
  await studio.open()
  await press('修改', rowOf('1000.00'))
  studio.records.collection('flows').patch(id, { received: 800, achievements: storedShares(studio, 800, [60, 40]) })
  await type('备注', '周末补齐')
  await press('保存修改')
  expect(shown()).toContain('有了变动')
  await press('保存修改')
  expect(studio.flows()).toMatchObject([{ received: 800, remark: '周末补齐' }])
  expect(ratesOf(lastPayment(studio))).toEqual([
    [60, '480.00'],
    [40, '320.00'],
  ])
})

test('a payment that a colleague has just corrected is looked at before it is deleted', async () => {
  const studio = prepare()
  const { id } = studio.book(100)
  await studio.open()
  studio.records.collection('flows').patch(id, { received: 900 })
  await press('删除', rowOf('100.00'))
  await pressInBox('确定')
  expect([said(), studio.flows()]).toEqual([expect.stringContaining('有了变动'), [expect.objectContaining({ id })]])
  await press('删除', rowOf('900.00'))
  await pressInBox('确定')
  expect(studio.flows()).toEqual([])
})

test('a correction whose answer got lost can be sent again', async () => {
  const studio = prepare()
  studio.book(100)
  await studio.open()
  await press('修改', rowOf('100.00'))
  await type('收款金额', '120')
  const mend = studio.cutOff('beforePaymentEdit')
  await press('保存修改')
  expect(shown()).toContain('修改可能已经生效')
  // it says nothing of the next payment
  await press('取消修改')
  expect(shown()).not.toContain('修改可能已经生效')
  await press('修改', rowOf('100.00'))
  await type('收款金额', '120')
  await press('保存修改')
  mend()
  await press('保存修改')
  expect(shown()).not.toContain('修改可能已经生效')
  expect(studio.flows()).toMatchObject([{ received: 120 }])
})

test('nobody loses their share to a broken connection', async () => {
  const studio = prepare()
  const mend = studio.cutOff('getAchievementSettingByOrderNew')
  await studio.open()
  expect(shown()).toContain('加载失败')
  mend()
  await fill('100')
  await press('确认收款')
  expect(studio.flows()[0]!.achievements).not.toHaveLength(0)
})

test('a half-typed payment isn’t lost with its window or session; one that was only looked at holds up nobody', async () => {
  const studio = prepare()
  await studio.open()
  expect(hasUnsavedWork()).toBe(false)
  await type('备注', '周末补齐')
  expect(hasUnsavedWork()).toBe(true)
  await press('重置')
  expect(hasUnsavedWork()).toBe(false)
})

test('the marked one of two cards pays, after its holder’s code', async () => {
  const studio = prepare()
  const { records } = studio
  records.collection('storeSettings').insert({ ...records.collection('storeSettings').find(2)!, id: 1, storeId: 1 })
  await studio.open()
  await fill('100', '会员卡')
  await press('确定', dialog())
  expect(said()).toBe('请选择会员卡信息')
  await press('取消', dialog())
  await press('确认收款')
  expect(said()).toBe('请补全信息')

  await choose('支付方式', '会员卡')
  await click(dialog()!.querySelectorAll('.grid-row')[1])
  await press('确定', dialog())
  await press('获取验证码')
  await type('短信验证码：', '1')
  await press('确定')
  expect(said()).toBe('验证码错误或已过期')
  await type('短信验证码：', records.collection('textCodes').all().at(-1)!.code)
  await press('确定')
  await press('确认收款')
  expect(studio.spentOnCards()).toEqual([0, 100])

  await fill('100', '储值余额')
  await press('确认收款')
  expect(dialog()!.textContent).toContain('会员卡消费短信验证')
  expect(studio.flows()).toHaveLength(1)
})

test('who has agreed to a payment whose answer got lost is asked again for the next one', async () => {
  const studio = prepare({ keepsKeys: true })
  const { records } = studio
  records.collection('storeSettings').insert({ ...records.collection('storeSettings').find(2)!, id: 1, storeId: 1 })
  await studio.open()
  await fill('100', '储值余额')
  await press('确认收款')
  await press('获取验证码')
  await type('短信验证码：', records.collection('textCodes').all().at(-1)!.code)
  await press('确定')
  studio.loseAnswer('beforePayment', 2)
  await press('确认收款')
  await type('收款金额', '60')
  for (let time = 0; time < 2; time++) await press('确认收款')
  expect(dialog()!.textContent).toContain('会员卡消费短信验证')
  expect(studio.flows()).toHaveLength(1)
})

test('staff who may not read phones type the one that the customer reads out', async () => {
  const studio = prepare()
  const { records } = studio
  records.collection('storeSettings').insert({ ...records.collection('storeSettings').find(2)!, id: 1, storeId: 1 })
  records.collection('clerks').patch(studio.user!.clerkId, { isRead: 0 })
  const { mobile } = records.collection('customers').find(studio.customerId)!
  await studio.open()
  await fill('100', '储值余额')
  await press('确认收款')
  await press('获取验证码')
  await expect.poll(formErrors).toEqual(['请输入手机号码'])
  await type('手机号码：', `139${mobile.slice(3)}`)
  await press('获取验证码')
  await expect.poll(formErrors).toEqual([`与顾客的手机号 ${mobile.slice(0, 3)}****${mobile.slice(-4)} 不符`])
  expect(studio.sent(/openOrderSendSms/)).toEqual([])

  await type('手机号码：', mobile)
  await press('获取验证码')
  await type('短信验证码：', records.collection('textCodes').all().at(-1)!.code)
  await press('确定')
  await press('确认收款')
  expect(studio.flows()).toMatchObject([{ received: 100, payMethodId: '1010' }])
})

test('the cards of one phone pay nothing once another phone is typed', async () => {
  const studio = prepare()
  studio.records.collection('memberCards').patch(studio.cards[1]!.id, { mobile: '13900001234' })
  await studio.open()
  await fill('100', '会员卡')
  await type('会员手机号', '13900001234', dialog())
  await press('确定', dialog())
  expect(dialog()!.textContent).not.toContain(studio.cards[0]!.cardNumber)
  await press('确定', dialog())
  await press('确认收款')
  expect(studio.flows()).toMatchObject([{ memberId: studio.cards[1]!.id }])
})

test('flows offer what their state allows, and vouchers take those of one store', async () => {
  const studio = prepare()
  studio.book(11, { auditStatus: 1 })
  studio.book(12, { storeId: 2 })
  studio.book(13, { status: 15, collectionTypeId: 20 })
  studio.book(1, { status: 17, collectionTypeId: 17 })
  studio.book(14)
  await studio.open()
  const actions = ['11.00', '12.00', '13.00', '-1.00', '14.00'].map((amount) =>
    cellsOf(amount).操作!.replaceAll(' ', ''),
  )
  expect(actions).toEqual(['', '', '删除', '', '修改删除'])
  // a part of it went back
  expect(cellsOf('12.00').收款类别).toContain('已退 1.00')
  await press('打印凭证')
  expect(said()).toBe('请勾选要打印的凭证')
  await tick('11.00', '12.00')
  expect(said()).toBe('非相同门店不能同时打印!')
})

test('staff keep the methods of their own store only', async () => {
  const studio = prepare()
  await studio.open()
  await press('添加支付方式')
  const box = document.querySelector<HTMLInputElement>('.el-message-box input')!
  box.value = '团购券'
  box.dispatchEvent(new Event('input'))
  await pressInBox('确定')
  await choose('支付方式', '团购券')
  await choose('收款门店', studio.records.collection('stores').find(2)!.name)
  expect(await optionsOf('支付方式')).not.toContain('团购券')
  expect(document.querySelector('[aria-label=添加支付方式]')).toBeNull()
})
