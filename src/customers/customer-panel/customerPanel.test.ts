import { expect, test } from 'vitest'
import { defineComponent, h, ref } from 'vue'
import { crmApi } from '@/common/apis'
import { hasUnsavedWork } from '@/core/unsavedWork'
import { customersNow, withStatus, type StandingCustomer } from '@test/customers'
import {
  cellsOf,
  choose,
  chooseFiles,
  click,
  dialog,
  field,
  press,
  pressInBox,
  settled,
  toasts,
  type,
} from '@test/page'
import { openScreen, openStudio, type Role, type Studio } from '@test/screen'
import type { Customer } from '../customer'
import CustomerPanel from './CustomerPanel.vue'
import CustomerCard from './history/CustomerCard.vue'

const customersOf = ({ records }: Pick<Studio, 'records'>) => records.collection('customers')
type Wanted = Partial<Pick<StandingCustomer, 'stage' | 'firstStatusCode'>>

const remarkBox = '请输入内容'

/** The panel on the first of two customers that fit, in a host that does what the list does. */
async function openPanel(
  which: Wanted = { firstStatusCode: 'FOLLOW', stage: 2 },
  as: Role = '前台',
  { statusCode = '', beyond = [] as string[], fields = {} as { mobile?: string }, keepsKeys = false } = {},
) {
  const { records } = openStudio({ as, beyond, keepsKeys })
  const customers = customersOf({ records })
  const [first, second] = customersNow(records).filter(
    (customer) =>
      customer.storeId === 1 &&
      !customer.seasTime &&
      customer.firstStatusCode === which.firstStatusCode &&
      customer.stage === (which.stage ?? customer.stage),
  )
  customers.patch(first!.id, fields)
  const rows = [first!, second!].map(({ id, name }) => ({ customerId: id, name }) as Customer)
  const shownId = ref<number | string | undefined>(first!.id)
  const events: unknown[] = []
  const Host = defineComponent(
    () => () =>
      h(CustomerPanel, {
        rows,
        statusCode,
        customerId: shownId.value,
        'onUpdate:customerId': (id) => (shownId.value = id),
        onNext: (index) => events.push(index),
        onClose: () => events.push('close'),
      }),
  )
  const screen = await openScreen(Host)
  const history = () => records.collection('followUps').where({ customerId: first!.id })
  return {
    ...screen,
    first: first!,
    second: second!,
    shownId,
    events,
    history,
    stored: () => withStatus(records, customers.find(first!.id)!),
  }
}

const shownText = (selector: string) => document.querySelector(selector)?.textContent ?? ''

test('a picture that fails while the panel saves holds it back, and is shown', async () => {
  const { requests, cutOff } = await openPanel()
  const tab = () => document.querySelector('.customer-panel .el-tabs__item.is-active')!.textContent
  cutOff(/upload/)
  await chooseFiles('图片', new File(['截图'], '截图.jpg', { type: 'image/jpeg' }))
  await press('客户资料')
  const before = requests.length
  await press('保存')
  expect([tab(), requests.length]).toEqual(['跟进', before])
})

test('a picture that doesn’t arrive can be taken out while the panel waits for it', async () => {
  const { requests, hold } = await openPanel()
  hold(/upload/)
  await chooseFiles('图片', new File(['截图'], '截图.jpg', { type: 'image/jpeg' }))
  await press('保存')
  const before = requests.length
  const stop = document.querySelector<HTMLElement>('.customer-panel [title=取消上传]')!
  expect(stop.closest('[inert]')).toBe(null)
  await click(stop)
  expect(requests.length).toBeGreaterThan(before)
})

test('a useless step meets all rules before anything is saved, waits for a manager, and can be taken back', async () => {
  const { sent, stored, events, records, history, signIn } = await openPanel(undefined, '前台', {
    beyond: ['customer/detail/: data(*)'],
  })
  const objection = async () => (await press('保存'), toasts().at(-1))
  await press('标记无用')
  expect(await objection()).toBe('无用类型为必填项')
  await press('无效客资')
  expect(await objection()).toBe('无用原因为必填项')
  await choose('无用原因', '空号错号')
  expect(await objection()).toBe('备注为必填项')
  await type('备注', '三次都是空号')
  signIn('店长')
  await crmApi.post('/setup/save', { wykztpbc: 1 })
  signIn('前台')
  expect(await objection()).toBe('图片为必填项')
  expect(sent('customer/update')).toEqual([])

  records.collection('crmSetups').patch(1, { wykztpbc: 0 })
  await press('保存')
  expect(sent('customer/operation')).toMatchObject([{ operator: 2, operationType: '1', uselessType: 1 }])
  expect([stored().firstStatusCode, events]).toEqual(['AUDIT', [0]])
  expect(history().filter(({ text }) => text === '三次都是空号')).toHaveLength(1)
  expect(history().map(({ action }) => action)).not.toContain('修改客资')
  expect(records.collection('reminders').where({ clerkId: 1 }).at(-1)).toMatchObject({
    remindType: '5',
    customerId: stored().id,
  })

  await press('撤销审核')
  expect([stored().firstStatusCode, events]).toEqual(['FOLLOW', [0, 'close']])
})

test.each([
  ['审核通过', 'AUDIT', 'USELESS', 0],
  ['审核打回', 'ALL', 'FOLLOW', 'close'],
])('%s from the tab %s', async (decision, tab, status, event) => {
  const { stored, events } = await openPanel({ firstStatusCode: 'AUDIT' }, '店长', { statusCode: tab })
  await press('保存')
  expect(toasts()).toContain('请选择审核结果')
  await press(decision)
  await press('保存')
  expect([stored().firstStatusCode, events]).toEqual([status, [event]])
})

test('of two staff on one customer the second learns what changed, and no text is lost', async () => {
  const { records, first, stored, sent, history } = await openPanel()
  await press('继续跟进')
  await type('备注', '周六再打')
  await press('客户资料')
  await type('职业', '教师')
  await type('微信号', 'mine')

  records
    .collection('customers')
    .patch(first.id, { address: '文一路 8 号', occupation: '医生', wechatNumber: 'theirs', stage: 3, clerkId: 1 })
  records
    .collection('followUps')
    .insert({ ...history()[0]!, id: undefined, clerkId: 1, action: '转门市', text: '客户明天到店' })
  await press('保存')
  expect(sent('customer/update')).toEqual([])
  for (const news of ['转门市', '状态已变为“门市跟进中”', '详细地址改为“文一路 8 号”', '职业改为“医生”']) {
    expect(shownText('.news')).toContain(news)
  }
  expect(shownText('.history-column')).toContain('客户明天到店')
  expect(shownText('.navigator')).toContain('门市跟进中')

  await click(document.querySelector('.news li button')) // their WeChat id
  await press('保存')
  expect(stored()).toMatchObject({
    address: '文一路 8 号',
    occupation: '教师',
    wechatNumber: 'theirs',
    firstStatusCode: 'FOLLOW',
  })
  // the outcome chosen for the earlier stage would have meant a booking in this one
  expect(sent('customer/operation')[0]).not.toHaveProperty('operationType')
  expect(history().slice(-2)).toMatchObject([{ details: '职业（原为“医生”）' }, { text: '周六再打' }])
})

test('a refused step keeps what was typed, and the second try tells no news and no remark twice', async () => {
  const { refuse, history, events } = await openPanel()
  await press('继续跟进')
  await click(document.querySelector('.follow-up .row .el-button')) // tomorrow
  await type('备注', '在开会')
  await press('客户资料')
  await type('预算', '100000000')
  await press('保存')
  expect(toasts()).toContain('预算最大为8位')
  await type('预算', '99999999')
  const allow = refuse('customer/operation', '系统繁忙')
  await press('保存')
  expect([toasts().at(-1), events, shownText('.news')]).toEqual(['系统繁忙', [], ''])
  allow()
  await press('保存')
  expect(history().filter(({ text }) => text === '在开会')).toMatchObject([{ action: '继续跟进' }])
  expect([events, hasUnsavedWork()]).toEqual([[0], false])
})

test('typed text is unsaved work, outlasts a refusal, and is left only when the user agrees', async () => {
  const { shownId, first, second, refuse } = await openPanel()
  await type(remarkBox, '想要外景')
  refuse('remark/save', '系统繁忙')
  await press('添加备注')
  await press('下一位')
  await pressInBox('取消')
  expect([shownId.value, field(remarkBox).value, hasUnsavedWork()]).toEqual([first.id, '想要外景', true])
  await press('下一位')
  await pressInBox('确定')
  expect([shownText('.summary h2'), field(remarkBox).value]).toEqual([second.name, ''])
})

test('what got no answer, a remark or a follow-up, goes out again only when the user wants it', async () => {
  const { loseAnswer, sent, events } = await openPanel()
  const again = async (name: string, wanted: '再次保存' | '取消') => (await press(name), await pressInBox(wanted))
  await type(remarkBox, '想要外景')
  loseAnswer('remark/save')
  await press('添加备注')
  await press('继续跟进')
  await type('备注', '在开会')
  loseAnswer('customer/operation')
  await press('保存')
  await again('保存', '取消')
  expect([sent('customer/update').length, sent('customer/operation').length, events]).toEqual([1, 1, []])
  await again('保存', '再次保存')
  expect([sent('customer/operation').length, field(remarkBox).value]).toEqual([2, '想要外景'])
  await again('添加备注', '取消')
  expect(sent('remark/save')).toHaveLength(1)
})

test('a step that the user has given up after no answer came isn’t done after all', async () => {
  const { cutOff, stored, history } = await openPanel(undefined, '前台', { keepsKeys: true })
  await press('标记无用')
  await press('无效客资')
  await choose('无用原因', '空号错号')
  await type('备注', '三次都是空号')
  const reconnect = cutOff('customer/operation')
  await press('保存')
  reconnect()
  await press('继续跟进')
  await press('保存')
  expect([stored().firstStatusCode, history().at(-1)?.action]).toEqual(['FOLLOW', '继续跟进'])
})

test.each([true, false])(
  'a remark without an answer is nothing to the next customer (keys are kept: %s)',
  async (keepsKeys) => {
    const { hold, loseAnswer, sent, first, second } = await openPanel(undefined, '前台', { keepsKeys })
    await type(remarkBox, '未接电话')
    const release = hold('remark/save')
    loseAnswer('remark/save', 2)
    await press('添加备注')
    await press('下一位')
    await pressInBox('确定')
    await release()
    await type(remarkBox, '未接电话')
    await press('添加备注')
    expect(sent('remark/save').map(({ customerId }) => customerId)).toEqual([first.id, second.id])
  },
)

test('a remark that is stored while the customer is shown afresh leaves its field', async () => {
  const { hold } = await openPanel()
  await type(remarkBox, '未接电话')
  const release = hold('remark/save')
  await press('添加备注')
  await press('继续跟进')
  await press('保存')
  await release()
  expect(field(remarkBox).value).toBe('')
})

test('what a colleague changes while the user is asked about the last step stays', async () => {
  const { loseAnswer, records, first, stored } = await openPanel()
  await press('继续跟进')
  loseAnswer('customer/operation')
  await press('保存')
  await press('保存')
  customersOf({ records }).patch(first.id, { address: '文一路 8 号' })
  await pressInBox('再次保存')
  expect([stored().address, shownText('.news')]).toEqual(['文一路 8 号', expect.stringContaining('文一路 8 号')])
})

test('a late answer about another customer is dropped', async () => {
  const { hold, shownId, first, second } = await openPanel()
  const release = hold(`customer/detail/${second.id}`)
  await press('下一位')
  shownId.value = first.id
  await settled()
  await release()
  await settled()
  expect(shownText('.summary h2')).toBe(first.name)
})

test('opening an order saves the customer and hands phone and kind of service to the billing form', async () => {
  const { router, at, stored, shownId, first } = await openPanel()
  router.addRoute('main', { path: '/billing', component: { render: () => null } })
  await press('客户资料')
  await choose('服务类型', '孕妇')
  expect(stored().isPregnancy).toBe(0)
  await press('是', document.querySelector('[aria-label=是否怀孕]')!)
  await press('开单')
  expect(at()).toBe(`/billing?orderType=2&mobile=${first.mobile}&firstStatusCode=FOLLOW`)
  expect([stored().isPregnancy, shownId.value]).toEqual([1, first.id])
})

test('an order is opened for a landline too, which passes no rule of the form', async () => {
  const { router, at } = await openPanel(undefined, undefined, { fields: { mobile: '0571-88001' } })
  router.addRoute('main', { path: '/billing', component: { render: () => null } })
  await press('开单')
  expect(at()).toContain('mobile=0571-88001&')
})

test('a phone that came with stars locks nobody out, stays as it is, and gives way to the whole one', async () => {
  const { sent, stored, at, shownId, first } = await openPanel(undefined, undefined, {
    fields: { mobile: '138****1234' },
  })
  const save = async (occupation: string) => {
    await press('客户资料')
    await type('职业', occupation)
    await press('保存')
  }
  await press('开单')
  await pressInBox('确定')
  expect(at()).not.toContain('billing')
  await save('教师')
  expect(sent('customer/update')[0]).not.toHaveProperty('mobile')
  expect(stored()).toMatchObject({ occupation: '教师', mobile: '138****1234' })
  shownId.value = undefined
  await settled()
  shownId.value = first.id
  await settled()
  await press('客户资料')
  await type('手机号', '13800001234')
  await save('医生')
  expect(stored()).toMatchObject({ occupation: '医生', mobile: '13800001234' })
})

test('a service that sends ids alone: their names come from the choices, and a state that was set stays', async () => {
  const { records, first } = await openPanel(undefined, '店长')
  const levels = records.collection('crmDicts').where({ type: 5, storeId: 1 })
  const level = levels.find(({ id }) => id !== first.level)!
  records.collection('customers').patch(first.id, { level: level.id })
  await press('继续跟进')
  await press('保存')
  expect(shownText('.news')).toContain(`客户等级改为“${level.dictName}”`)
  expect(shownText('.summary')).toContain(level.dictName)
  await choose('电话状态', '已接通')
  expect(shownText('.summary')).toContain('已接通')
})

test('a reserved order is offered for payment, and stands among the orders', async () => {
  const { stored, records } = await openPanel({ firstStatusCode: 'ARRIVAL' })
  await press('保留订单')
  await press('客户资料')
  await type('预算', '2600')
  await press('保存')
  await expect.poll(() => dialog()?.textContent, { timeout: 20_000 }).toContain('前期欠款2600.00')
  expect(stored()).toMatchObject({ firstStatusCode: 'ORDER', isOrderReserved: 1 })
  await click(dialog()!.querySelector('.el-dialog__headerbtn'))
  await settled()
  await press('订单信息')
  const [order] = records.collection('orders').where({ customerId: stored().id })
  expect(cellsOf(order!.orderNum)).toMatchObject({ 订单状态: '已订单待预约' })
})

test('a refused history is an empty one, and takes away nothing that is shown', async () => {
  const { refuse } = await openPanel()
  await type(remarkBox, '想要外景')
  await press('添加备注')
  refuse(/customer.(remark|label|operation|dynamic).list/, '暂无数据')
  for (const tab of ['客户标签', '操作记录', '客户动态', '备注列表']) {
    await press(tab)
    expect(shownText('.history-column')).not.toContain('加载失败')
  }
  expect(shownText('.history-column')).toContain('想要外景')
  await press('下一位')
  expect(shownText('.history-column')).toContain('暂无备注')
  expect(toasts()).not.toContain('暂无数据')
})

test('a member whose card is refused isn’t said to have none', async () => {
  openStudio().refuse('member/Info/7', '服务正忙')
  await openScreen(CustomerCard, { props: { customer: { customerId: 7 } } })
  expect(document.body.textContent).toMatch(/加载失败/)
  expect(document.body.textContent).not.toContain('没有充值信息')
})

test('tags are made, put on the customer and taken off', async () => {
  const { records, first } = await openPanel()
  const tags = () => records.collection('customerTags').where({ customerId: first.id }).length
  const before = tags()
  await press('客户标签')
  await press('选择标签')
  await press('关注点')
  await press('+添加标签', [...document.querySelectorAll('.level')][1])
  await type('标签名称', '一二三四五六七')
  await press('确定')
  expect(toasts()).toContain('标签最长六位')
  await type('标签名称', '停车方便')
  await press('确定')
  await press('添加停车方便')
  expect([tags(), document.querySelector('[aria-label=添加停车方便]')]).toEqual([before + 1, null])
  await click(document.querySelector('.history-column .el-tag__close'))
  expect(tags()).toBe(before)
})

test('who saves a customer that a colleague has deleted is told so', async () => {
  const { answer, sent } = await openPanel()
  await press('继续跟进')
  await type('备注', '周六再打')
  answer(/customer.detail/, { code: 1, data: null }) // not every service refuses
  await press('保存')
  expect([toasts(), sent('customer/update')]).toEqual([['该内容不存在或已删除'], []])
  expect(field('备注').value).toBe('周六再打')
})
