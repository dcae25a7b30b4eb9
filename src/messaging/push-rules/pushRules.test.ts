import { expect, test } from 'vitest'
import { erpApi } from '@/common/apis'
import {
  cellsOf,
  choose,
  dialog,
  field,
  formErrors,
  optionsOf,
  press,
  pressInBox,
  rowOf,
  toasts,
  type,
} from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import PushRulesPage from './PushRulesPage.vue'

test('a rule is a sentence; a step without a message is refused', async () => {
  const { sent } = await openScreen(PushRulesPage)
  await press('新增')
  await press('确定')
  await expect.poll(formErrors).toContain('请选择推送环节')
  await choose('推送环节：', '开单')
  await choose('步骤', '收款成功')
  await pressInBox('确定') // 请联系客服添加模板
  await choose('步骤', '开单成功')
  await choose('时机', '后')
  await type('数量', '3')
  await choose('选择时间', '10:00')
  for (const trigger of ['立即', '后']) await choose('时机', trigger) // what was typed is there again
  await type('开头', '欢迎您！')
  expect(dialog()!.querySelector('.preview')!.textContent).toContain('欢迎您！')
  await press('确定')
  expect(sent('savePushRule').at(-1)).toMatchObject({
    id: null,
    ruleName: '开单成功后3天10:00推送',
    time: '2021-01-01 10:00:00',
    triggerStatus: 2,
  })
  expect(cellsOf('开单成功后3天10:00推送')).toMatchObject({ 推送环节: '开单' })
  await press('删除', rowOf('开单成功后3天10:00推送'))
  await pressInBox('确定')
  expect(() => rowOf('开单成功后3天10:00推送')).toThrow()
})

test('an edited rule opens as it was stored; before something, texts go out days before it', async () => {
  const { page } = await openScreen(PushRulesPage)
  await press('编辑', rowOf('拍摄前1天09:00推送'))
  expect(dialog()!.textContent).toContain('09:00')
  const preview = () => dialog()!.querySelector('.preview')!.textContent
  await choose('步骤', '拍摄完成')
  expect(preview()).not.toContain('期待您的到来')
  await choose('步骤', '拍摄前') // the store's own words come back
  expect(preview()).toContain('期待您的到来')
  expect(dialog()!.textContent).toContain('09:00')
  await press('取消')
  await press('短信设置')
  await press('编辑', rowOf('选片前1天09:00推送'))
  expect(await optionsOf('单位')).toEqual(['天'])
  expect(page.exists()).toBe(true)
})

test('a rule that a colleague has changed meanwhile is replaced only on purpose', async () => {
  const { records, sent } = await openScreen(PushRulesPage)
  await press('编辑', rowOf('拍摄完成后2小时推送'))
  const [rule] = records.collection('pushRules').where({ ruleName: '拍摄完成后2小时推送' })
  records.collection('pushRules').patch(rule!.id, { timeCount: 5, ruleName: '拍摄完成后5小时推送' })
  await type('数量', '')
  await press('确定')
  await pressInBox('保存我的')
  expect(sent('savePushRule').at(-1)).toMatchObject({ ruleName: '拍摄完成后0小时推送', timeCount: 0 })
})

test('a rule isn’t saved without the step that it is named by', async () => {
  const { refuse, records } = openStudio()
  const rules = records.collection('pushRules')
  const edit = (name: string) => press('编辑', rowOf(name))
  const isBack = refuse('wxPush/getPushSteps', '服务维护中')
  const { sent } = await openScreen(PushRulesPage)
  await edit('拍摄完成后2小时推送')
  expect(dialog()).toBeUndefined()

  isBack()
  const [rule] = rules.where({ ruleName: '拍摄完成后2小时推送' })
  rules.patch(rule!.id, { stepId: 999 }) // the service offers it no more
  await edit('拍摄完成后2小时推送')
  await press('确定')
  await expect.poll(formErrors).toContain('请选择推送环节')
  expect(sent('savePushRule')).toEqual([])
})

test('who edits a rule that a colleague has deleted is told so', async () => {
  const { answer } = await openScreen(PushRulesPage)
  const nothing = { code: 1, data: null }
  await press('编辑', rowOf('拍摄完成后2小时推送'))
  answer('getPushRuleById', nothing)
  await press('确定')
  expect(toasts()).toEqual(['该内容不存在或已删除'])
})

test('what a rule doesn’t tell is as its step has it, or as a new rule begins', async () => {
  const { answer, records } = await openScreen(PushRulesPage)
  const [rule] = records.collection('pushRules').where({ ruleName: '拍摄完成后2小时推送' })
  const stored = await erpApi.post<object>('wxPush/getPushRuleById', { id: rule!.id })
  answer('getPushRuleById', { code: 1, data: { ...(stored.ok && stored.data), wxPushTemplate: null, timeCount: null } })
  await press('编辑', rowOf('拍摄完成后2小时推送'))
  expect(field('开头').value).not.toBe('')
  expect(field('数量').value).toBe('1')
})
