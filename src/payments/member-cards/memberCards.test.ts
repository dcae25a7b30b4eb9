import { expect, onTestFinished, test, vi } from 'vitest'
import { signedInUser } from '@/common/session'
import { storedRights } from '@/core/session'
import { cellsOf, choose, dialog, field, formErrors, press, pressInBox, rowOf, toasts, type } from '@test/page'
import { addFlow } from '@test/payments'
import { openScreen, openStudio } from '@test/screen'
import { exportedBy } from '@test/sheets'
import { paymentScreens } from '../routes'
import { openCard } from './cards.api'
import { arrearsOf, faultOf } from './charge/cardAmounts'

async function open(route = '/memberList') {
  const screen = await openScreen(paymentScreens, { route })
  // the first two are one customer's; the last is used up
  return { ...screen, cards: screen.records.collection('memberCards').where({ storeId: 1 }) }
}
async function openDialog(button: string, within?: Element) {
  await press(button, within)
  await expect.poll(dialog, { timeout: 10_000 }).toBeDefined()
}
async function fillCharge(total: string, received: string) {
  await choose('充值类型', '加挑充值', dialog())
  await choose('支付方式', '现金', dialog())
  await type('充值金额', total, dialog())
  await type('实收金额', received, dialog())
}

test.each([
  ['100', '60', '0', '40.00', undefined],
  ['100', '60', '30', '10.00', undefined],
  ['0.3', '0.1', '0.2', '0.00', undefined],
  ['100', '60', '50', '', '赠送金额不能高于40'],
  ['100', '120', '', '', '实收金额不能大于充值金额'],
  ['100', '1.234', '', '', '请正确输入金额格式（最多两位小数）'],
])(
  'a charge of %s with %s received and a gift of %s leaves "%s" owed',
  (totalAmount, received, giveAmount, owed, fault) => {
    const amounts = { totalAmount, received, giveAmount }
    expect([arrearsOf(amounts), faultOf(amounts, 'received') ?? faultOf(amounts, 'giveAmount')]).toEqual([owed, fault])
  },
)

test('a card is opened with its gift, debt and shares, and its form opens no second one', async () => {
  const { sent } = await open()
  await openDialog('开新卡')
  await type('姓名', '周小满', dialog())
  await type('手机号', '13800001111', dialog())
  await fillCharge('100', '60')
  await type('赠送金额', '30', dialog())
  await press('确定', dialog())
  await expect.poll(() => cellsOf('周小满')).toMatchObject({ 余额: '100.00', 赠送金额: '30.00', 欠款: '10.00' })
  const [body] = sent('membership/add')
  expect(body).toMatchObject({ achievements: [{ rate: 100, achievementAmount: '60', sort: 2 }] })

  expect(await openCard(body as object)).toMatchObject({ ok: false, msg: '该卡号已经开卡，请不要重复提交' })
})

test('the spreadsheet names who has opened the cards', async () => {
  await open()
  const { lines } = await exportedBy('导出')
  expect(lines).toContainEqual(expect.objectContaining({ 开卡人: expect.stringMatching(/./) }))
})

test('a recharge whose answer was lost is found, and its voucher offered', async () => {
  const { cards, loseAnswer, sent } = await open()
  const { id: memberId, cardNumber } = cards[1]!
  await openDialog('充值', rowOf(cardNumber))
  await fillCharge('500', '500')
  loseAnswer('membership/recharge')
  await press('确定', dialog())
  await pressInBox('取消')
  expect(sent('membership/recharge')).toMatchObject([{ id: memberId, achievements: [] }])
  expect(cellsOf(cardNumber).余额).toBe('1600.00')
})

test.each([
  ['recharge', '充值', { 充值金额: '20' }, 'recharge', -20],
  ['refunded gift', '退款', { 赠送金额退款金额: '20', 退款说明: '活动结束' }, 'payMomey2', -88],
])(
  'a %s without an answer is found wherever and however it is listed, and isn’t taken for what the card paid since',
  async (_, button, fields, path, paid) => {
    const { cards, answer, cutOff, sent } = await open(button === '充值' ? '/memberCards' : '/memberList')
    const records: object[] = Array.from({ length: 10 }, (__, id) => ({ id }))
    answer('getRecordList', ({ data }) =>
      Response.json({ code: 1, data: { content: records.slice(0, Number(data.pageSize)) } }),
    )
    await openDialog(button, rowOf(cards[1]!.cardNumber))
    if (button === '充值') await choose('支付方式', '微信', dialog())
    else await press('赠送金额退款')
    for (const [label, text] of Object.entries(fields)) await type(label, text, dialog())
    const save = () => press(button === '充值' ? '确定' : '确认退款', dialog())
    const mend = cutOff(path)
    await save()
    mend()
    records.push({ id: 10, status: 5, received: paid })
    answer(path, () => {
      records.push({ id: 11, received: 20 })
      throw new TypeError('fetch failed')
    })
    await save()
    await expect.poll(dialog).toBeUndefined()
    expect(sent(path)).toHaveLength(2)
  },
)

test('a charge whose time nobody has chosen took place when it was first sent, also when that was refused', async () => {
  const { cards, sent, refuse } = await open()
  await openDialog('充值', rowOf(cards[1]!.cardNumber))
  await fillCharge('500', '500')
  const start = new Date('2031-03-05T08:00:00').getTime()
  vi.useFakeTimers({ toFake: ['Date'], now: start })
  onTestFinished(() => void vi.useRealTimers())
  const allow = refuse('membership/recharge', '暂时不能充值')
  await press('确定', dialog())
  allow()
  vi.setSystemTime(start + 60_000)
  await press('确定', dialog())
  const times = sent('membership/recharge').map(({ createTime }) => createTime as string)
  expect(times).toEqual([expect.stringMatching(/^2031-03-05 0[78]:/), times[0]])
})

test('a card’s number that doesn’t come with the answer can be fetched again', async () => {
  const { answer } = await open()
  const undo = answer('createNumber', { code: 1, data: null })
  await openDialog('开新卡')
  await press('重新获取', dialog())
  expect(field('卡号').value).toBe('')
  undo()
  await press('重新获取', dialog())
  expect(field('卡号').value).not.toBe('')
})

test('whoever recharges a card earns once somebody has looked at the shares', async () => {
  const { cards, sent } = await open()
  await openDialog('充值', rowOf(cards[1]!.cardNumber))
  await fillCharge('500', '500')
  await press('分配业绩', dialog())
  await press('确定', dialog())
  await press('确定', dialog())
  await pressInBox('取消')
  expect(sent('membership/recharge')).toMatchObject([{ achievements: [{ rate: 80, achievementAmount: '400' }] }])
})

test('refunds come off the card of the row, though its holder has two, and never exceed it', async () => {
  const { cards } = await open()
  const { cardNumber } = cards[1]!
  await openDialog('退款', rowOf(cardNumber))
  await choose('退款方式', '现金')
  await type('退款金额', '1100.01')
  await press('确认退款')
  expect(toasts().at(-1)).toBe('会员卡余额不足')

  await press('赠送金额退款')
  await type('赠送金额退款金额', '100')
  await press('确认退款')
  expect(toasts().at(-1)).toBe('请输入退款说明')
  await type('退款说明', '活动结束')
  await press('确认退款')
  await expect.poll(dialog).toBeUndefined()
  await expect
    .poll(() => [cards[0]!.cardNumber, cardNumber].map((number) => cellsOf(number).余额))
    .toEqual(['3500.00', '1000.00'])
})

test('only an empty card can be deleted; deleting what it paid fills it again', async () => {
  const { cards, records } = await open()
  const [full, empty] = [cards[0]!, cards[4]!]
  for (const { id } of records.collection('flows').where({ memberId: empty.id }))
    records.collection('flows').patch(id, { auditStatus: 0 })
  expect([full, empty].map(({ cardNumber }) => cellsOf(cardNumber).操作!.includes('删除'))).toEqual([false, true])

  await openDialog('详情', rowOf(empty.cardNumber))
  await press('会员卡记录')
  await press('删除', rowOf('实收 500.00'))
  await expect.poll(() => toasts().at(-1)).toBe('该充值已被消费，不能删除')
  await press('删除', rowOf('会员卡扣'))
  await pressInBox('确定')
  await expect.poll(() => rowOf(empty.cardNumber).querySelector('[data-field=balance]')?.textContent).toBe('500.00')
})

test.each(['/memberList', '/memberCards'])(
  '%s deletes a card that is used up, and none with money on it',
  async (route) => {
    const { cards, records, sent } = await open(route)
    const [full, usedUp] = [cards[0]!, cards[4]!]
    if (route === '/memberCards') {
      await press('删除', rowOf(full.cardNumber))
      expect(toasts().at(-1)).toBe('卡内还有余额不能删除！')
    } else expect(cellsOf(full.cardNumber).操作).not.toContain('删除')
    expect(sent(/membership\/del/)).toEqual([])
    await press('删除', rowOf(usedUp.cardNumber))
    await pressInBox('确定')
    expect(records.collection('memberCards').find(usedUp.id)).toMatchObject({ isDel: 1 })
  },
)

test('audited money of a card stays in the books, unless the store lets it go', async () => {
  const studio = openStudio()
  const [card] = studio.records.collection('memberCards').where({ storeId: 1 })
  const flows = studio.records.collection('flows').where({ memberId: card!.id })
  for (const { id } of flows) studio.records.collection('flows').patch(id, { auditStatus: 1 })
  studio.accept('membership/update')
  await open()
  const deletions = async () => {
    await openDialog('退款', rowOf(card!.cardNumber))
    const isOffered = dialog()!.textContent!.includes('删除')
    await press('关闭此对话框', dialog())
    return isOffered
  }
  expect(await deletions()).toBe(false)
  studio.answer('getSettingInfo', { code: 1, data: { allowDelAuditPass: 1 } })
  expect(await deletions()).toBe(true)

  await openDialog('编辑', rowOf(card!.cardNumber))
  await choose('支付方式', '银行卡', dialog())
  await press('确定', dialog())
  expect(toasts().at(-1)).toBe('开卡收款已审核，不能修改支付方式')
  studio.refuse('getRecordList', '您没有查看权限')
  await press('确定', dialog())
  expect(document.querySelector('.el-message-box')!.textContent).toContain('暂时查不到')
  expect(studio.sent('membership/update')).toEqual([])
  expect(studio.sent('membership/update')).toEqual([])
})

test('an empty card that still owes money is deleted after a question that says so', async () => {
  const { cards, records } = await open()
  const { id: memberId, storeId, customerId, cardNumber } = cards[4]!
  const usual = { storeId, customerId, memberId }
  addFlow(records, { ...usual, status: 4, collectionTypeId: 4, received: 60, totalAmount: 100, payMethodId: '1001' })
  addFlow(records, { ...usual, status: 11, collectionTypeId: 11, received: 100, payMethodId: '1092', otherOrderId: 99 })
  await press('查询')
  expect(cellsOf(cardNumber)).toMatchObject({ 余额: '0.00', 欠款: '40.00' })
  await press('删除', rowOf(cardNumber))
  expect(document.querySelector('.el-message-box')!.textContent).toContain('还欠款 40.00 元')
  await pressInBox('确定')
  expect(records.collection('memberCards').find(memberId)).toMatchObject({ isDel: 1 })
})

test('money that was given back to a card stands there as such, and can be paid out', async () => {
  const { cards, records } = await open()
  const { id: memberId, storeId, customerId, cardNumber } = cards[4]!
  const cash = { storeId, customerId, payMethodId: '1001', otherOrderId: 99 }
  addFlow(records, { ...cash, status: 11, collectionTypeId: 11, received: 80 })
  addFlow(records, { ...cash, status: 19, collectionTypeId: 19, received: 80, payMethodId: '1092', memberId })
  await press('查询')
  await openDialog('退款', rowOf(cardNumber))
  expect(cellsOf('其他收入退款')).toMatchObject({ 余额变动: '+80.00', 操作: '' })
  await type('退款金额', '80')
  await choose('退款方式', '现金')
  await press('确认退款')
  await expect.poll(() => cellsOf(cardNumber).余额).toBe('0.00')
})

test('what stayed unpaid at a charge is paid later, and not beyond', async () => {
  openStudio({ beyond: ['membership/selectMember data(member(payableDebt))'] })
  const { cards, records } = await open()
  const [card] = cards
  const { received } = records.collection('flows').where({ memberId: card!.id, status: 4 })[0]!
  await openDialog('充值', rowOf(card!.cardNumber))
  await fillCharge('100', '60')
  await press('确定', dialog())
  await pressInBox('取消')
  expect(cellsOf(card!.cardNumber).欠款).toBe('40.00')

  await openDialog('充值', rowOf(card!.cardNumber))
  await type('实收金额', '25', dialog())
  await press('补交欠款 40.00')
  expect(field('实收金额', dialog()).value).toBe('25')
  await choose('充值类型', '加挑充值', dialog())
  await choose('支付方式', '现金', dialog())
  await type('实收金额', '40.01', dialog())
  await press('确定', dialog())
  await expect.poll(formErrors).toEqual(['补交金额不能大于欠款40'])
  await type('实收金额', '40', dialog())
  await press('确定', dialog())
  await pressInBox('取消')
  expect(cellsOf(card!.cardNumber)).toMatchObject({ 欠款: '0.00', 实收金额: (received + 100).toFixed(2) })
})

test('whoever edits a card takes back nothing that a colleague has changed meanwhile', async () => {
  const { cards, records } = await open()
  const { id, cardNumber } = cards[0]!
  const stored = () => records.collection('memberCards').find(id)
  await openDialog('编辑', rowOf(cardNumber))
  await expect.poll(() => field('姓名').value).toBe(cards[0]!.name)
  records.collection('memberCards').patch(id, { mobile: '13800002222' })
  await type('备注', '喜欢外景', dialog())
  await press('确定', dialog())
  await expect.poll(stored).toMatchObject({ mobile: '13800002222', remark: '喜欢外景' })

  await openDialog('详情', rowOf(cardNumber))
  await expect.poll(() => field('手机号').value).toBe('13800002222')
  records.collection('memberCards').patch(id, { mobile: '13800003333' })
  for (const name of ['周小满', '周大满']) {
    await type('姓名', name, dialog())
    await press('保存', dialog())
    await expect.poll(stored).toMatchObject({ mobile: '13800003333', name })
  }
})

test('whoever may not read phones corrects a name without losing one', async () => {
  const { cards, records, sent } = await open()
  const { id, cardNumber, mobile } = cards[0]!
  records.collection('clerks').patch(signedInUser().clerkId, { isRead: 0 })
  await openDialog('详情', rowOf(cardNumber))
  await expect.poll(() => field('手机号').value).toContain('****')
  await type('姓名', '周小满', dialog())
  await press('保存', dialog())
  await expect.poll(() => records.collection('memberCards').find(id)).toMatchObject({ mobile, name: '周小满' })
  // a service that keeps what it gets would keep the stars
  expect(JSON.stringify(sent('updateMemberInfo'))).not.toContain('****')
})

test('a card without classes and labels has its facts, and takes a visit', async () => {
  const { cards, answer } = await open()
  answer(/(find|select)ClassAndLabel/, { code: 1, data: null })
  await openDialog('详情', rowOf(cards[3]!.cardNumber))
  await expect.poll(() => field('手机号').value).toBe(cards[3]!.mobile)
  await press('回访记录')
  await press('添加回访')
  await type('回访内容', '下月再来')
  expect(field('回访内容').value).toBe('下月再来')
})

test('a return visit needs class, label and text, and joins the history', async () => {
  const { cards } = await open()
  await openDialog('详情', rowOf(cards[3]!.cardNumber))
  await press('回访记录')
  await press('添加回访')
  await press('保存', dialog())
  await expect.poll(formErrors).toEqual(['请选择', '请选择', '请填写回访信息'])
  await choose('客户分类', '重点客户')
  await choose('客户标签', '看重价格')
  await type('回访内容', '下月再来')
  await press('保存', dialog())
  expect(cellsOf('下月再来')).toMatchObject({ 客户分类: '重点客户', 客户标签: '看重价格' })
})

test('a visit whose answer was lost is noted again only for whoever wants so', async () => {
  const { loseAnswer, records } = openStudio()
  const { cards } = await open()
  await openDialog('详情', rowOf(cards[3]!.cardNumber))
  await press('回访记录')
  await press('添加回访')
  await choose('客户分类', '重点客户')
  await choose('客户标签', '看重价格')
  await type('回访内容', '下月再来')
  loseAnswer('insertReturn')
  await press('保存', dialog())
  expect(cellsOf('下月再来')).toMatchObject({ 客户分类: '重点客户' })
  await press('保存', dialog())
  await pressInBox('取消')
  expect(records.collection('returnVisits').where({ returnVisit: '下月再来' })).toHaveLength(1)
})

test('the second page opens and recharges cards with its shorter forms', async () => {
  const { sent, records } = await open('/memberCards')
  await openDialog('开新卡')
  await type('姓名', '周小满', dialog())
  await type('手机号', '0912345678', dialog())
  await type('宝宝姓名', '豆豆', dialog())
  await choose('支付方式', '现金', dialog())
  await press('确定', dialog())
  await expect.poll(dialog).toBeUndefined()
  expect(records.collection('customers').all().at(-1)).toMatchObject({ customerBabyList: [{ babyName: '豆豆' }] })

  await openDialog('充值', rowOf('周小满'))
  await type('充值金额', '0.01', dialog())
  await choose('支付方式', '微信', dialog())
  await press('确定', dialog())
  await expect.poll(dialog).toBeUndefined()
  expect(Object.keys(sent('membership/recharge')[0] as object)).toEqual(['id', 'amount', 'payMethodId'])
  await press('删除', rowOf('周小满'))
  expect(toasts().at(-1)).toBe('卡内还有余额不能删除！')
})

test('who may not see a card’s records recharges it all the same, and is asked before it might be done twice', async () => {
  const studio = openStudio()
  studio.refuse('getRecordList', '您没有查看记录的权限')
  const { records, sent } = await open('/memberCards')
  const { cardNumber, id } = records.collection('memberCards').where({ storeId: 1 })[0]!
  const recharges = () => records.collection('flows').where({ memberId: id, received: 0.37 }).length
  await openDialog('充值', rowOf(cardNumber))
  await type('充值金额', '0.37', dialog())
  await choose('支付方式', '微信', dialog())
  studio.loseAnswer('membership/recharge')
  await press('确定', dialog())
  await press('确定', dialog())
  await pressInBox('取消')
  expect([recharges(), sent('getRecordList').length]).toEqual([1, 1])
  await press('确定', dialog())
  await pressInBox('再次保存')
  await expect.poll(recharges).toBe(2)
})

test('an equal refund goes out after one without an answer that was followed by another, also where no records are seen', async () => {
  const studio = openStudio({ keepsKeys: true })
  studio.refuse('getRecordList', '您没有查看记录的权限')
  const { cards, records } = await open()
  const { id: memberId, cardNumber } = cards[1]!
  const count = () => records.collection('flows').where({ memberId }).length
  const before = count()
  async function refund(remark: string) {
    if (!dialog()) {
      await openDialog('退款', rowOf(cardNumber))
      await press('赠送金额退款')
      await type('赠送金额退款金额', '20')
    }
    await type('退款说明', remark)
    await press('确认退款')
  }
  await refund('积分兑换')
  studio.loseAnswer('payMomey2', 2)
  await refund('活动结束')
  await refund('换礼品')
  await pressInBox('再次保存')
  await refund('活动结束')
  expect(count()).toBe(before + 4)
})

test('a charged card whose method isn’t told is edited without it by whoever may not change one', async () => {
  const studio = openStudio()
  storedRights.set({})
  const { records } = studio
  const cards = records.collection('memberCards')
  const card = cards.where({ storeId: 1 })[0]!
  studio.answer(/membership\/detail/, {
    code: 1,
    data: { member: { ...card, totalAmount: 100, payMethodId: undefined }, customer: {}, babyList: [] },
  })
  await open('/memberCards')
  await openDialog('编辑', rowOf(card.cardNumber))
  await type('姓名', '周小满', dialog())
  await press('确定', dialog())
  expect(cards.find(card.id)!.name).toBe('周小满')
})
