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
import { openScreen, openStudio } from '@test/screen'
import type { StudioOptions } from '@test/studio'
import { financeScreens } from '../routes'

const open = (options?: StudioOptions) => openScreen(financeScreens, { route: '/otherexpenses', ...options })
const said = () => toasts().at(-1)

/** Opens the list of a cascader and takes the first path. */
async function chooseSubject(label: string) {
  field(label, dialog()).click()
  await settled()
  const menus = () =>
    document.querySelectorAll<HTMLElement>('.el-cascader__dropdown:not([style*="display: none"]) .el-cascader-menu')
  for (let level = 0; level < menus().length; level++) {
    menus()[level]!.querySelector<HTMLElement>('.el-cascader-node')!.click()
    await settled()
  }
}

async function fillIncome(storeName?: string) {
  await press('其他收入录入')
  if (storeName) await choose('录入门店', storeName, dialog())
  await type('付款人电话', '13912345678', dialog())
  await type('付款人', '周敏敏', dialog())
  await type('应收金额', '100', dialog())
  await type('实收金额', '40.5', dialog())
  await chooseSubject('科目')
  await choose('支付方式', '现金', dialog())
}

/** A dialog of its own is loaded first. */
async function pressAndWait(text: string, row?: Element) {
  await press(text, row)
  await vi.dynamicImportSettled()
  await settled()
}

test('an income is entered half paid; the rest is held at what is owed, and the form knows who earns', async () => {
  const studio = await open()
  await fillIncome()
  await type('实收金额', '140.5', dialog())
  expect(field('实收金额', dialog()).value).toBe('100')
  await type('实收金额', '40.5', dialog())
  await press('确定', dialog())
  expect(cellsOf('周敏敏')).toMatchObject({ 应收金额: '100.00', 实收金额: '40.50', 欠款金额: '59.50' })

  await pressAndWait('收款', rowOf('周敏敏'))
  await type('收款金额', '59.51')
  await press('确认收款')
  expect(said()).toBe('收款金额不能大于欠款金额！')
  await type('收款金额', '20.2')
  await press('确认收款')
  expect(studio.sent('otherPayment').at(-1)).toMatchObject({
    achievements: [{ clerkId: studio.user.clerkId, rate: 50, achievementAmount: '10.10' }],
  })
  expect(studio.sent('otherPayment').at(-1)).not.toHaveProperty('collectionTypeId')
  await press('确认收款') // impatient: the form proposes the rest by now
  expect(studio.sent('otherPayment')).toHaveLength(2)
  await press('修改', rowOf('20.20'))
  await type('收款金额', '20.3')
  await press('保存修改')
  expect(said()).toBe('修改金额不能大于收款金额！')
  // not every service gives other incomes a kind
  const flows = studio.records.collection('flows')
  flows.patch(flows.all().at(-1)!.id, { collectionTypeId: undefined })
  await type('收款金额', '20.1')
  await press('保存修改')
  expect(studio.sent('otherPaymentEdit')).toMatchObject([{ received: 20.1 }])
  expect(studio.sent('otherPaymentEdit')[0]).not.toHaveProperty('collectionTypeId')

  await press('删除', rowOf('20.10'))
  await pressInBox('确定')
  expect(field('收款金额').value).toBe('59.5')
})

test('an income that a colleague has just taken money for is looked at before it is deleted', async () => {
  const studio = await open()
  await fillIncome()
  await press('确定', dialog())
  const incomes = studio.records.collection('otherOrders')
  const { id } = incomes.where({ customerName: '周敏敏' })[0]!
  const { id: _, ...payment } = studio.records.collection('flows').where({ otherOrderId: id })[0]!
  studio.records.collection('flows').insert({ ...payment, received: 20 })
  await press('删除', rowOf('周敏敏'))
  await pressInBox('确定')
  expect([said(), cellsOf('周敏敏').实收金额, incomes.find(id)?.id]).toEqual([
    expect.stringContaining('有了变动'),
    '60.50',
    id,
  ])
  await press('删除', rowOf('周敏敏'))
  await pressInBox('确定')
  expect(incomes.find(id)).toBeUndefined()
})

test('nobody loses their share to a late answer or a broken connection', async () => {
  const studio = await open()
  const share = { clerkId: studio.user.clerkId, rate: 50, achievementAmount: '20.25' }
  const release = studio.hold('getAchievementSetting')
  await fillIncome()
  await press('确定', dialog())
  expect(studio.sent('otherPayment')).toEqual([])
  await release()
  expect(studio.sent('otherPayment')).toMatchObject([{ achievements: [share] }])

  const mend = studio.cutOff('getAchievementSetting')
  await fillIncome()
  mend()
  await press('确定', dialog())
  expect(studio.sent('otherPayment')[1]).toMatchObject({ achievements: [share] })
})

test('whoever is the payee in the end earns: picked before the rates have come, corrected later', async () => {
  const studio = await open()
  await fillIncome()
  await press('确定', dialog())
  const clerks = studio.records.collection('clerks')
  async function pick(name: string) {
    const { id } = clerks.where({ name, storeId: 1 })[0]!
    await click(field('收款人'))
    await type('搜索', name)
    const picker = field('搜索').closest('.picker')!
    await vi.waitFor(() => expect(picker.querySelector('.result')).not.toBeNull())
    await press('清空', picker)
    await click(picker.querySelector('.result'))
    await press('确定', picker)
    return { achievements: [{ clerkId: id, clerkName: name }], payeeId: id }
  }
  const release = studio.hold('getAchievementSetting')
  await pressAndWait('收款', rowOf('周敏敏'))
  const first = await pick('陈雨桐')
  await release()
  await type('收款金额', '20')
  await press('确认收款')
  expect(studio.sent('otherPayment').at(-1)).toMatchObject(first)

  const releaseStored = studio.hold('getAchievementsByFlowId')
  await press('修改', rowOf('20.00'))
  const second = await pick('许佳宁')
  await releaseStored()
  await press('保存修改')
  expect(studio.sent('otherPaymentEdit').at(-1)).toMatchObject(second)
  // all of it is the payee's, whoever has earned beside the former one
  const flow = studio.records.collection('flows').all().at(-1)!
  const [share] = flow.achievements
  const beside = { ...share!, clerkId: clerks.where({ name: '陈雨桐', storeId: 1 })[0]!.id }
  studio.records.collection('flows').patch(flow.id, { achievements: [share!, beside] })
  await press('修改', rowOf('20.00'))
  const third = await pick('林晓棠')
  await press('保存修改')
  const { achievements } = studio.sent('otherPaymentEdit').at(-1)!
  expect(achievements).toMatchObject([...third.achievements, ...third.achievements])
})

test('a card is on offer to a payer who has one, and pays what is entered', async () => {
  const studio = openStudio()
  const card = studio.records.collection('memberCards').where({ storeId: 1 })[2]!
  await open()
  await fillIncome()
  expect(await optionsOf('支付方式', dialog())).not.toContain('会员卡')
  await type('付款人电话', card.mobile, dialog())
  await choose('支付方式', '会员卡', dialog())
  await press('确定', dialog())
  await press('确定', dialog())
  expect(studio.records.collection('flows').all().at(-1)).toMatchObject({ memberId: card.id, received: 40.5 })
})

test('the card of one payer pays for no other', async () => {
  const studio = openStudio()
  const [card, other] = studio.records.collection('memberCards').where({ storeId: 1 }).slice(1)
  await open()
  await fillIncome()
  await type('付款人电话', card!.mobile, dialog())
  await choose('支付方式', '会员卡', dialog())
  await click(rowOf(card!.cardNumber))
  await press('确定', dialog())
  await type('付款人电话', other!.mobile, dialog())
  await press('确定', dialog())
  await expect.poll(formErrors).toEqual(['请选择支付方式'])
  expect(studio.sent('otherPayment')).toEqual([])
})

test('an income has its payer, however late the service knows them', async () => {
  const studio = openStudio()
  const { mobile, customerId } = studio.records.collection('memberCards').where({ storeId: 1 })[2]!
  await open()
  await fillIncome()
  const release = studio.hold('checkMobile')
  await type('付款人电话', mobile, dialog())
  await press('确定', dialog())
  expect(studio.sent('otherPayment')).toEqual([])
  await release()
  expect(studio.sent('otherPayment')).toMatchObject([{ mobile, customerId }])
})

test('the front desk enters money for another store of its group', async () => {
  const studio = openStudio({ as: '前台' })
  const { id: storeId, name } = studio.records.collection('stores').find(2)!
  await open()
  await fillIncome(name)
  expect(toasts()).toEqual([])
  await press('确定', dialog())
  expect(studio.records.collection('otherOrders').where({ customerName: '周敏敏' })).toMatchObject([{ storeId }])
})

// what nothing was paid of yet has no payment to be known by
test.each(['40.50', ''])(
  'an entry of %o whose answer was lost is there once; a refusal leaves the form',
  async (paid) => {
    const studio = await open({ keepsKeys: true })
    await type('关键字', '何佳')
    await press('查询')
    const entered = () => studio.records.collection('otherOrders').where({ customerName: '周敏敏' })
    await fillIncome()
    await type('实收金额', paid, dialog())
    const allow = studio.refuse('otherPayment', '门店已打烊')
    await press('确定', dialog())
    expect([said(), field('付款人', dialog()).value]).toEqual(['门店已打烊', '周敏敏'])
    allow()
    studio.loseAnswer('otherPayment')
    await press('确定', dialog())
    expect([entered().length, dialog()]).toEqual([1, undefined])
  },
)

test('money whose answer was lost stands in the list behind its form', async () => {
  const studio = await open()
  await fillIncome()
  studio.loseAnswer('otherPayment')
  await press('确定', dialog())
  expect([said(), cellsOf('周敏敏').实收金额]).toEqual([expect.stringContaining('可能已经保存'), '40.50'])
})

test('what was typed after an income whose answer was lost corrects nothing else', async () => {
  const studio = await open({ keepsKeys: true })
  await fillIncome()
  studio.loseAnswer('otherPayment', 2)
  await press('确定', dialog())
  await type('付款人', '周敏', dialog())
  await press('确定', dialog())
  expect(document.querySelector('.el-message-box')?.textContent).toContain('刚才填写的内容已经保存')
  expect(studio.sent('otherPaymentEdit')).toEqual([])
})

test('whoever earns from an income is named with a plain amount; further people begin at the main rate', async () => {
  const studio = await open()
  await fillIncome()
  await type('实收金额', '40', dialog())
  await press('分配业绩', dialog())
  await press('添加业绩人', dialog())
  expect(field('业绩比例(%)', dialog()).value).toBe('50')
  await press('删除业绩人2', dialog())
  await press('确定', dialog())
  await press('确定', dialog())
  expect(studio.sent('otherPayment')).toMatchObject([
    { achievements: [{ achievementAmount: '20.00', achievementInfo: expect.stringMatching(/[^:;]+:20$/) }] },
  ])
})

test('a refund wants its method first, then an amount within what that method can give back, which outlives another method', async () => {
  const studio = await open()
  await pressAndWait('退款', rowOf('周敏'))
  await press('确认退款')
  expect(said()).toBe('请选择退款方式')
  await choose('退款方式', '现金')
  await type('退款金额', '')
  await press('确认退款')
  expect(said()).toBe('请输入退款金额')
  await type('退款金额', '220.01')
  await press('确认退款')
  expect(said()).toBe('最多可退220元')
  await type('退款金额', '20')
  await choose('退款方式', '微信')
  await press('确认退款')
  expect(said()).toBe('成功')
  expect(studio.sent('otherRefund')).toMatchObject([{ received: 20, storeName: expect.any(String) }])
})

test('no more goes back than a colleague has left of an income', async () => {
  const { answer, sent } = await open()
  await pressAndWait('退款', rowOf('周敏'))
  await choose('退款方式', '现金')
  answer('otherRefundInfo', { code: 1, data: { totalRefundable: 100, memberRefundAble: 0 } })
  await press('确认退款')
  expect([said(), sent('otherRefund')]).toEqual(['最多可退100元', []])
})

test('what was given back stands among the flows, and can be voided there', async () => {
  const studio = openStudio()
  await open()
  await pressAndWait('退款', rowOf('周敏'))
  await choose('退款方式', '现金')
  await type('退款金额', '20')
  await press('确认退款')
  await press('作废', rowOf('其他收入退款'))
  await pressInBox('确定')
  expect(cellsOf('其他收入退款').操作).toContain('已作废')
  expect(studio.sent('otherRefund')).toMatchObject([{ achievements: [] }])
})

test('an expense goes back whole, also where the search doesn’t know its number', async () => {
  const studio = openStudio()
  await open()
  await press('其他支出')
  const { id, payeeId } = studio.records.collection('flows').where({ storeId: 1, categoryName3: '道具' })[0]!
  const row = {
    id,
    storeId: 1,
    categoryName3: '道具',
    payeeId,
    status: 12,
    recorder: '录单人',
    isArrears: 1,
    auditStatus: 0,
  }
  const filled = { payee: '某人', customerName: '某人', received: 80, payMethodId: '1001', payMethod: '现金' }
  const expense = { ...row, ...filled, categoryId2: 1, categoryName2: '采购支出', paymentTime: '2026-01-01 10:00:00' }
  const page = (content: object[]) => Response.json({ code: 1, data: { page: { content, totalElements: 1 } } })
  studio.answer('getOtherPaymentList', ({ data }) => page(data.queryText === undefined ? [expense] : []))
  studio.answer('otherPaymentEdit', { code: 1 })
  await press('查询')
  await press('修改', rowOf('道具'))
  await type('支出金额', '200', dialog())
  await press('确定', dialog())
  expect(studio.sent('otherPaymentEdit')).toMatchObject([{ id, received: '200', recorder: '录单人', isArrears: 1 }])
  expect(studio.sent('otherPaymentEdit')[0]).not.toHaveProperty('auditStatus')
})

test('an expense is corrected with its subject and people, and the tabs search for themselves', async () => {
  const studio = await open()
  await type('关键字', '周敏')
  await press('查询')
  await press('其他支出')
  expect(studio.sent('getOtherPaymentList')[0]).not.toHaveProperty('queryText')
  const { 取款人: withdrawer } = cellsOf('道具')
  await press('修改', rowOf('道具'))
  const flows = studio.records.collection('flows')
  const { id } = flows.where({ storeId: 1, categoryName3: '道具' })[0]!
  flows.patch(id, { remark: '同事补的备注' })
  await type('支出金额', '200', dialog())
  await press('确定', dialog())
  expect(flows.find(id)).toMatchObject({ received: 200, remark: '同事补的备注' })
  await press('导出')
  expect(said()).toBe('导出成功')
  expect(cellsOf('道具')).toMatchObject({ 支出金额: '200.00', 取款人: withdrawer, 二级科目: '采购支出' })
})

test('what was audited is neither corrected nor deleted, whatever the service would do', async () => {
  const studio = openStudio()
  for (const path of ['otherPaymentEdit', 'deleteOtherPayment']) studio.answer(path, { code: 1, msg: '成功' })
  const { records, sent, close } = await open()
  await press('其他支出')
  const flows = records.collection('flows')
  const [expense] = flows.where({ storeId: 1, categoryName3: '道具' })
  const row = () => rowOf('道具')
  await press('修改', row())
  await type('备注', '补充说明', dialog())
  flows.patch(expense!.id, { auditStatus: 1 })
  await press('确定', dialog())
  expect([said(), sent('otherPaymentEdit')]).toEqual(['这笔支出刚刚已审核，不能再修改', []])
  close()
  await open()
  await press('其他支出')
  expect(row().textContent).not.toContain('修改')
  await press('删除', row())
  expect([said(), sent('deleteOtherPayment')]).toEqual(['该记录已审核，不能删除', []])
})

test('an income isn’t deleted with a payment that was audited, though the next one is still open', async () => {
  const { records, sent, accept, refuse } = await open()
  accept(/delOtherOrder/)
  await fillIncome()
  await press('确定', dialog())
  const flows = records.collection('flows')
  const { id, ...paid } = flows.all().at(-1)!
  flows.insert(paid)
  flows.patch(id, { auditStatus: 1 })
  await press('查询')
  expect(cellsOf('周敏敏').审核状态).toBe('未审核')
  await press('删除', rowOf('周敏敏'))
  expect([said(), sent(/delOtherOrder/)]).toEqual(['该记录已审核，不能删除', []])

  // whoever isn't told of its payments decides by themselves
  refuse('getOtherEnterList', '您没有查看权限')
  await press('删除', rowOf('周敏敏'))
  expect(document.querySelector('.el-message-box')!.textContent).toContain('暂时查不到')
  expect(sent(/delOtherOrder/)).toEqual([])
})

test('an expense that the auditor rejected is put right, and audited anew', async () => {
  const { records, sent } = await open()
  const flows = records.collection('flows')
  const { id } = flows.where({ storeId: 1, categoryName3: '道具' })[0]!
  flows.patch(id, { auditStatus: 2 })
  await press('其他支出')
  await press('修改', rowOf('道具'))
  await type('支出金额', '200', dialog())
  const looks = sent('getOtherPaymentList').length
  await press('确定', dialog())
  expect(flows.find(id)).toMatchObject({ received: 200, auditStatus: 0 })
  expect(sent('getOtherPaymentList')).toHaveLength(looks + 3) // before it is saved, and both lists after it
})

test.each([true, false])('an expense that moved to another store’s books meanwhile stays there: %s', async (isKept) => {
  const { records, sent } = await open()
  const flows = records.collection('flows')
  const { id } = flows.where({ storeId: 1, categoryName3: '道具' })[0]!
  await press('其他支出')
  await press('修改', rowOf('道具'))
  await type('备注', '已报销', dialog())
  if (isKept) flows.patch(id, { storeId: 2 })
  else flows.remove(id)
  await press('确定', dialog())
  if (isKept) expect(flows.find(id)).toMatchObject({ storeId: 2, remark: '已报销' })
  else expect([sent('otherPaymentEdit'), toasts().at(-1)]).toEqual([[], '该内容不存在或已删除'])
})

test('subjects are added below the chosen one, moved within their tree, and deleted from the leaves', async () => {
  const studio = await open()
  await pressAndWait('科目设置')
  const subject = (name: string) =>
    [...dialog()!.querySelectorAll('.el-tree-node__content')].find(({ textContent }) => textContent === name)
  async function tryTo(action: string, name?: string) {
    if (name !== undefined) await type('科目名称', name, dialog())
    await press(action, dialog())
    return said()
  }
  expect(await tryTo('保存', '赔偿')).toBe('请选择父级名称')
  await click(subject('礼服租赁'))
  expect(await tryTo('保存', '婚纱')).toBe('最多添加三级类目!')
  await click(subject('零售收入'))
  expect(await tryTo('保存', '零售收入')).toBe('科目表名称不能相同!')
  expect(await tryTo('保存', '相框')).toBe('添加成功')
  expect(studio.sent('addCategory').at(-1)).toMatchObject({ categoryName: '相框', type: 2 })
  expect(await tryTo('删除')).toBe('请先删除该类别下的子分类后再来删除此类别!')

  await press('修改', dialog())
  await click(subject('相框'))
  await choose('父级名称', '租赁收入', dialog())
  expect(await tryTo('保存', '相框租赁')).toBe('修改成功')
  const { parentId } = studio.records.collection('flowCategories').where({ categoryName: '相框租赁' })[0]!
  expect(studio.records.collection('flowCategories').find(parentId)).toMatchObject({ categoryName: '租赁收入' })
  expect(await tryTo('删除')).toBe('删除成功')
  await click(subject('其他收入'))
  expect(await tryTo('保存')).toBe('一级分类不可修改!')
})
