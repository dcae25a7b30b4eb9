import { utils, write } from '@e965/xlsx'
import { expect, test } from 'vitest'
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
import { marketingScreens } from '../routes'
import BlockDialog from './BlockDialog.vue'
import { exportedFile } from './exportedFile'
import { importLeads, loadStaffTree } from './leads.api'
import { fromActivity } from './signUp'
import { exchangeGift } from './signUps.api'

type Studio = ReturnType<typeof openStudio>

const activityNamed = ({ records }: Studio, shareTitle: string) =>
  records.collection('activities').where({ storeId: 1, shareTitle })[0]!
const invitation = '呼朋唤友：三人成团送相框'

/** Opens the list of an activity; `state` finds one of its sign-ups. */
async function openSignUps(title: string, options?: StudioOptions) {
  const studio = openStudio(options)
  const { id, activityType } = activityNamed(studio, title)
  const query = new URLSearchParams({ activityId: `${id}`, activityType: `${activityType}`, shareTitle: title })
  const screen = await openScreen(marketingScreens, { route: `/applyList?${query.toString()}` })
  const signUps = () => studio.records.collection('signUps').where({ activityId: id })
  return { ...screen, signUps, activityId: id }
}
const buttonsOf = (text: string) =>
  [...rowOf(text).querySelectorAll('button')].map((button) => button.textContent!.trim())

test('a sign-up is audited and redeemed; refusals aren’t told as done, and each dialog begins empty', async () => {
  const { signUps, refuse, sent } = await openSignUps(invitation)
  const waiting = signUps().findLast(({ auditStatus }) => auditStatus === 0)!
  const current = () => signUps().find(({ id }) => id === waiting.id)!
  expect(buttonsOf(waiting.phone)).toEqual(expect.arrayContaining(['审核', '修改', '跟进']))
  expect(buttonsOf(waiting.phone)).not.toContain('核销')
  await press('审核', rowOf(waiting.phone))
  const allow = refuse(/auditStatus/, '稍后再试')
  await press('确定')
  expect(toasts()).toEqual(['稍后再试'])
  allow()
  await press('确定')
  expect(toasts()).toContain('审核成功')
  expect(current().auditStatus).toBe(1)

  await press('核销', rowOf(waiting.phone))
  await type('核销备注', '已到店')
  await press('确定')
  expect(current()).toMatchObject({ salesStatus: 1, note: '已到店' })
  expect(buttonsOf(waiting.phone)).not.toContain('核销')

  await press('跟进', rowOf(waiting.phone))
  await press('确定')
  await expect.poll(formErrors).toEqual(['请选择跟进方式', '请选择跟进结果'])
  await choose('跟进方式', '电话')
  await choose('跟进结果', '预约参观')
  await press('确定')
  expect(current().followUps).toMatchObject([{ returnMethodId: 259, returnResultId: 2247 }])
  await press('跟进', rowOf(waiting.phone))
  expect(sent('saveReturn')).toHaveLength(1)
  expect(dialog()!.textContent).not.toContain('预约参观')
})

test('a correction keeps what the name says and what a colleague has changed', async () => {
  const { signUps, sent, records } = await openSignUps(invitation)
  const signUp = signUps().findLast(({ auditStatus }) => auditStatus === 0)!
  const current = () => signUps().find(({ id }) => id === signUp.id)!
  await press('修改', rowOf(signUp.phone))
  await type('手机号', '1380000111')
  await press('确定')
  expect(toasts()).toEqual(['请输入正确的手机号或名称!'])
  expect(sent('updateOrderUser')).toEqual([])
  await type('手机号', signUp.phone)
  await type('姓名', 'x&auditStatus=2#<b>')
  records.collection('signUps').patch(signUp.id, { phone: '13800001119', auditStatus: 1 })
  await press('确定')
  expect(toasts().join()).toContain('修改成功!')
  expect(current()).toMatchObject({ name: 'x&auditStatus=2#<b>', phone: '13800001119', auditStatus: 1 })
  expect(cellsOf('13800001119')).toMatchObject({ 姓名: 'x&auditStatus=2#<b>' })
})

test('a sign-up that a colleague has deleted meanwhile isn’t corrected', async () => {
  const { signUps, sent, records } = await openSignUps(invitation)
  const signUp = signUps().findLast(({ auditStatus }) => auditStatus === 0)!
  await press('修改', rowOf(signUp.phone))
  await type('姓名', '苏小满', dialog())
  records.collection('signUps').remove(signUp.id)
  await press('确定')
  expect(sent('updateOrderUser')).toEqual([])
  expect(toasts().at(-1)).toContain('可能被同事移动或删除')
})

test('a gift is handed over once, for its own code', async () => {
  const told = 'activity/signUpList data(list(exchangeStatus))'
  const { signUps, records } = await openSignUps(invitation, { beyond: [told] })
  const claims = records.collection('rewardClaims')
  const isWaiting = (signUpId: number) => claims.where({ signUpId, receiveTime: '' }).length === 1
  const customer = signUps().find(({ id }) => isWaiting(id) && claims.where({ signUpId: id }).length === 1)!
  const [claim] = claims.where({ signUpId: customer.id })
  await type('请输入姓名/手机号', customer.phone)
  await press('查询')
  await press('兑换', rowOf(customer.phone))
  await type('输入兑换码', '12a45')
  expect(field('输入兑换码').value).toBe('1245')
  await press('确定')
  expect(toasts()).toEqual(['请输入正确的兑换码!'])
  const another = claims.all().find(({ signUpId }) => signUpId !== customer.id)!
  await type('输入兑换码', another.code)
  expect(dialog()!.textContent).not.toContain('产品名称')
  await type('输入兑换码', claim!.code)
  expect(dialog()!.textContent).toContain('亲子帆布袋')
  await press('确定')
  expect(toasts()).toContain('兑换成功!')
  expect(claims.find(claim!.id)).toMatchObject({ clerkId: 1 })
  expect(await exchangeGift(customer.id, claim!.code)).toMatchObject({ ok: false })
  expect(toasts().join()).toMatch(/该好礼已于 .* 由周慧敏兑换/)
  expect(cellsOf(customer.phone)).toMatchObject({ 好礼兑换: '已兑换' })
})

test('orders are redeemed by the customer’s code, and their answers corrected', async () => {
  const { signUps, sent } = await openSignUps('周岁抓周体验日', {
    // the answers go back with whatever tells them apart
    beyond: ['app/activityinfo/list list(list(*))', 'app/activityinfo/detail/: detailList(*)'],
  })
  const order = signUps().find(({ salesStatus }) => !salesStatus)!
  const current = () => signUps().find(({ id }) => id === order.id)!
  expect(document.body.textContent).not.toContain('审核状态')
  await press('核销', rowOf(order.phone))
  await type('核销码', '000000')
  await press('确定')
  expect(toasts()).toEqual(['核销码不正确'])
  await type('核销码', order.salesNum)
  await press('确定')
  expect(current().salesStatus).toBe(1)
  await press('修改', rowOf(order.phone))
  await type('姓名', '苏小满', dialog())
  await press('确定')
  expect(toasts()).toContain('修改成功')
  expect(current()).toMatchObject({ name: '苏小满', entries: [{ columnText: '苏小满' }, {}, {}] })
  await type('请输入姓名', '小满&activityId=1')
  await press('查询')
  expect(sent('activityinfo/list')).not.toEqual([])
  expect(() => rowOf(order.phone)).toThrow()
})

test('orders that name nobody show whose they are by what was answered in the form', async () => {
  const { signUps } = await openSignUps('周岁抓周体验日')
  const { name, phone } = signUps().find(({ salesStatus }) => !salesStatus)!
  await expect.poll(() => cellsOf(phone)).toMatchObject({ 姓名: name, 手机号: phone })
  await press('核销', rowOf(phone))
  expect(dialog()!.textContent).toContain(`${name} ${phone}`)
})

test('without a link the activity of the last one is shown; the file is named by the kind', async () => {
  const { go, activityId, sent } = await openSignUps(invitation)
  await go('/home')
  await go('/applyList')
  expect(sent('signUpList').at(-1)).toMatchObject({ activityId: `${activityId}` })
  const names = ['3', '10', '11', '12', '14', '15', '21'].map((activityType) =>
    exportedFile({ activityType, shareTitle: '秋日' }),
  )
  expect(names.map((name) => name.replace('活动报名表.xlsx', ''))).toEqual([
    '秋日.xlsx',
    '先睹为快',
    '呼朋唤友免费版',
    '花絮抢先看',
    '一册两本',
    '花絮抢先看',
    '呼朋唤友付费版',
  ])
})

test.each([
  ['导出报名表', invitation, '请输入姓名/手机号', '客户'],
  ['导出订单', '周岁抓周体验日', '请输入姓名', '姓名'],
])('%s says before what it can’t be narrowed by', async (button, title, label, word) => {
  const { sent } = await openSignUps(title)
  await type(label, '苏')
  await press('查询')
  await press(button)
  expect(document.querySelector('.el-message-box')!.textContent).toContain(`不支持按${word}筛选`)
  await pressInBox('取消')
  expect(sent(/export/)).toEqual([])
})

test('a lead entered by hand joins list and sums once, and follows the rights', async () => {
  const { sent, loseAnswer, records } = await openScreen(marketingScreens, { route: '/entryForm' })
  const before = records.collection('signUps').all().length
  await press('录入客资')
  await type('姓名', '钱 <i>')
  await type('手机号', '12345')
  await press('确定')
  await expect.poll(formErrors).toEqual(['请输入正确姓名', '请输入正确手机号码'])
  await type('姓名', '钱多多')
  await type('手机号', '16600001234')
  loseAnswer('singleOrderImport')
  await press('确定')
  await settled()
  expect(records.collection('signUps').all()).toHaveLength(before + 1)
  expect(cellsOf('16600001234')).toMatchObject({ 姓名: '钱多多', 审核状态: '待审核' })

  await press('修改', rowOf('16600001234'))
  await type('姓名', '钱小多', dialog())
  await press('确定')
  expect(sent('updateOrderUser')).not.toEqual([])
  expect(cellsOf('16600001234')).toMatchObject({ 姓名: '钱小多', 审核状态: '待审核' })
  await choose('审核状态', '有效')
  await press('查询')
  expect(() => rowOf('16600001234')).toThrow()
})

test('the reception audits nobody whom only the manager may change', async () => {
  await openScreen(marketingScreens, { route: '/entryForm', as: '前台' })
  await choose('审核状态', '待审核')
  await press('查询')
  const texts = [...document.querySelectorAll('tbody button')].map((button) => button.textContent!.trim())
  expect(texts).toContain('审核')
  expect(texts).not.toContain('修改')
})

test('the exchange list hands gifts over and narrows by their state', async () => {
  const { records } = await openScreen(marketingScreens, { route: '/exchangeList' })
  expect(await optionsOf('兑换状态')).toEqual(['未兑换', '已兑换'])
  await choose('兑换状态', '未兑换')
  await press('查询')
  const claim = records
    .collection('rewardClaims')
    .all()
    .findLast(({ receiveTime }) => !receiveTime)!
  const { phone } = records.collection('signUps').find(claim.signUpId)!
  await press('兑换', rowOf(phone))
  await type('输入兑换码', claim.code)
  await press('确定')
  expect(records.collection('rewardClaims').find(claim.id)!.receiveTime).not.toBe('')
  await press('重置')
  expect(cellsOf(phone)['操作']).not.toBe('')
})

test('activities come back from the recycle bin, or go for good', async () => {
  const { records } = await openScreen(marketingScreens, { route: '/recycle' })
  await click(document.querySelector('button.entry_form'))
  expect(toasts()).toContain('您没有选择任何数据')
  await press('恢复数据', rowOf('双十一预热'))
  expect(toasts()).toContain('恢复活动成功')
  expect(records.collection('activities').where({ shareTitle: '双十一预热' })[0]!.deletedAt).toBe('')
  await press('删除', rowOf('测试活动'))
  await click(document.querySelector('.el-message-box .el-button--primary'))
  expect(toasts()).toContain('删除活动成功')
  expect(records.collection('activities').where({ shareTitle: '测试活动' })).toEqual([])
})

test('an import takes the sound lines and gives the others back; an unreadable file is a refusal', async () => {
  const { records } = openStudio({ beyond: ['market/leads/import data(*)'] })
  const lines = [
    ['姓名', '手机号', '推广人手机号', '活动标题'],
    ['孟初夏', '13900005001', '', invitation],
    ['孟初夏', '13900005001', '', invitation],
    ['白露', '139', '', ''],
    ['白露', '13900005002', '', ''],
  ]
  const sheet = write(utils.book_new(utils.aoa_to_sheet(lines), 'Sheet1'), { type: 'buffer' }) as BlobPart
  const result = await importLeads(new File([sheet], '客资.xlsx'))
  expect(result).toMatchObject({ ok: true, data: { successNum: 2, failNum: 2 } })
  expect(result.ok && result.data.url).toMatch(/xlsx$/)
  expect(records.collection('signUps').where({ phone: '13900005001' })).toHaveLength(1)
  const refused = await importLeads(new File(['随便写写'], '客资.xlsx'))
  expect(refused).toMatchObject({ ok: false, why: 'refused', msg: expect.stringContaining('请下载模板') as string })
})

test('a department without staff isn’t offered, since its number is another person’s', async () => {
  const { answer } = openStudio()
  const groups = [
    { id: 5, value: '客服部', clerks: [] },
    { id: 6, value: '门市部', clerks: [{ id: 5, value: '林悦' }] },
  ]
  answer(/getClerkInfo/, { code: 0, data: groups })
  expect(await loadStaffTree()).toMatchObject({ data: [{ label: '门市部', children: [{ value: 5 }] }] })
})

test('whoever has left no phone is kept out by the one that the user knows', async () => {
  const signUp = fromActivity({ id: 1, auditStatus: 1, activityType: 10, detailName: '白露', detailPhone: null })
  const { sent } = await openScreen(BlockDialog, { props: { signUp } })
  await type('手机号', '13800001111')
  await press('确定')
  expect(sent('addCustomer')).toMatchObject([{ name: '白露', phone: '13800001111' }])
})
