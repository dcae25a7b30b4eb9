import { expect, test } from 'vitest'
import { choose, field, flip, optionsOf, press, pressInBox, settled, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import type { Plan, Rule } from './processSettings.api'
import ProcessSettings from './ProcessSettings.vue'
import { rulesOf } from './rules'

const plans = () => [...document.querySelectorAll('.plan')].map(({ textContent }) => textContent!.trim())
const shownPlan = () => document.querySelector('.plan.shown')!.textContent!.trim()
const lastRule = () => [...document.querySelectorAll('.rule')].at(-1)!
async function name(text: string) {
  await type('方案名称', text)
  for (const _ of [1, 2]) field('方案名称').dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter' }))
  await settled()
}

test('plans are added, renamed and deleted, but not the default one, and one that may not go stays', async () => {
  const { records, refuse, sent } = await openScreen(ProcessSettings)
  for (const [button, words] of [
    ['重命名默认方案', '默认方案禁止修改!'],
    ['删除默认方案', '默认方案禁止删除!'],
  ] as const) {
    await press(button)
    expect(toasts().at(-1)).toBe(words)
  }
  await press('添加方案')
  await name('  ')
  expect(toasts().at(-1)).toBe('请输入方案名称！')
  await press('添加方案')
  await name(' 旅拍 ')
  expect([shownPlan(), sent('addProcessPlan')]).toEqual(['旅拍', [{ storeId: 1, planName: '旅拍' }]])

  await press('重命名旅拍')
  await name('默认方案')
  expect([toasts().at(-1), field('方案名称').value]).toEqual(['已有同名的方案', '默认方案'])
  await name('外景')
  expect(shownPlan()).toBe('外景')

  const plan = records.collection('processPlans').where({ planName: '外景' })[0]!
  records.collection('processPlans').patch(plan.id, { planName: '外景加急' })
  await press('重命名外景')
  await name('夜景')
  await pressInBox('保留同事的')
  expect(shownPlan()).toBe('外景加急')

  const allow = refuse('deleteProcessPlan', '服务维护中')
  await press('删除外景加急')
  expect(plans()).toContain('外景加急')
  allow()
  await press('删除外景加急')
  expect([plans(), shownPlan()]).toEqual([['默认方案', '孕妇照快出件'], '孕妇照快出件'])
})

test('a plan whose answer got lost is there once, also where the service keeps no keys', async () => {
  const { loseAnswer } = openStudio()
  await openScreen(ProcessSettings)
  await press('添加方案')
  loseAnswer('addProcessPlan')
  await name('旅拍')
  expect([plans(), shownPlan()]).toEqual([['默认方案', '孕妇照快出件', '旅拍'], '旅拍'])
})

test('a new rule is added once, however it is changed and whatever is late or lost', async () => {
  const { records, hold, cutOff } = await openScreen(ProcessSettings)
  const rules = records.collection('processRules')
  const before = rules.all().length
  await press('添加规则')
  await choose('阶段1', '精修看版', lastRule())
  expect(await optionsOf('阶段2', lastRule())).toEqual(['拍摄', '初修', '选片', '精修'])
  await choose('阶段1', '选片', lastRule())
  expect([toasts().at(-1), await optionsOf('阶段2', lastRule())]).toEqual(['阶段2不能为空', ['拍摄', '初修']])
  await choose('时间类型', '后', lastRule())

  const arrive = hold('saveProcessRule')
  const reconnect = cutOff('getNewProcessControlRules')
  await choose('阶段2', '精修看版', lastRule())
  await type('天数', '8a', lastRule())
  await arrive()
  expect(lastRule().textContent).toContain('未保存')
  reconnect()
  await press('保存', lastRule())
  expect(rules.all().slice(before)).toMatchObject([{ planId: -1, stepId1: 4, timeType: 1, day: 8, stepId2: 6 }])

  await choose('阶段2', '精修', lastRule())
  expect([toasts().at(-1), rules.all().at(-1)!.stepId2]).toEqual(['精修已经选过了', 6])
})

test('a rule whose stages no longer follow each other waits for another stage, and another plan for the answer', async () => {
  const { sent } = await openScreen(ProcessSettings)
  await choose('阶段1', '选片', lastRule())
  expect([toasts().at(-1), sent('saveProcessRule')]).toEqual(['阶段1改变后，请重新选择阶段2', []])

  await press('孕妇照快出件')
  await pressInBox('取消')
  expect([shownPlan(), lastRule().textContent]).toEqual(['默认方案', expect.stringContaining('未保存')])
})

test('a rule that is changed keeps what a colleague has made of it since, and is asked about where both changed it', async () => {
  const { records } = await openScreen(ProcessSettings)
  const rules = records.collection('processRules')
  const rule = rules.where({ planId: -1 }).at(-1)!
  rules.patch(rule.id, { stepId1: 9 })
  await type('天数', '12', lastRule())
  expect(rules.find(rule.id)).toMatchObject({ stepId1: 9, day: 12 })
  expect(lastRule().textContent).toContain('发厂家')

  rules.patch(rule.id, { day: 20 })
  await type('天数', '15', lastRule())
  await pressInBox('保留同事的')
  expect([rules.find(rule.id)!.day, field('天数', lastRule()).value]).toEqual([20, '20'])
})

test('rules that name no plan belong to the default one, also where its id comes as text; they keep what only the service knows', () => {
  const rule = { stepId1: '2', timeType: 1, day: 1, stepId2: '3', storeId: 5 }
  const sent = [null, -1, 3].map((planId, id) => ({ ...rule, id, planId }))
  const idsIn = (id: Plan['id']) =>
    rulesOf({ id } as Plan, sent as object as Rule[]).map((rule) => [rule.id, rule.stepId2])
  expect([idsIn('-1').join(' '), idsIn(3)]).toEqual(['0,3 1,3', [[2, 3]]])
  expect(rulesOf({ id: 3 } as Plan, sent as object as Rule[])).toMatchObject([{ storeId: 5 }])
})

test('a service type moves to the plan that takes it', async () => {
  const { records } = await openScreen(ProcessSettings)
  const [{ serviceId }] = records.collection('planBindings').all() as [{ serviceId: number }] & object[]
  await choose('服务类型', records.collection('serviceTypes').find(serviceId)!.serviceName)
  await press('保存', document.querySelector('.service-types')!)
  expect(records.collection('planBindings').where({ serviceId })).toMatchObject([{ planId: -1 }])
})

test('a choice that names nothing holds the save of its own rule, or of the service types, and no other', async () => {
  const { sent } = await openScreen(ProcessSettings)
  const [types, first, second] = document.querySelectorAll('.service-types, .rule[role=group]')
  const saves = async () => {
    for (const part of [types, first, second]) await press('保存', part)
    return [sent('updateServiceTypePlan').length, sent('saveProcessRule').length]
  }
  await type('阶段2', '婚车', first)
  expect(await saves()).toEqual([1, 1])
  await type('服务类型', '婚车', types)
  expect(await saves()).toEqual([1, 2])
})

test('a service type that is gone doesn’t stand there as a number', async () => {
  const { records } = openStudio()
  const [{ serviceId }] = records.collection('planBindings').all() as [{ serviceId: number }] & object[]
  records.collection('planBindings').patch(records.collection('planBindings').all()[0]!.id, { planId: -1 })
  records.collection('serviceTypes').remove(serviceId)
  await openScreen(ProcessSettings)
  expect(document.querySelector('.service-types .el-tag')!.textContent).toBe('已停用')
})

test('a warning that is switched off while its days are being saved keeps both changes', async () => {
  const { records, hold } = await openScreen(ProcessSettings)
  await press('预警设置')
  const arrive = hold('updateWarnSetting')
  await type('拍摄完成后几天未初修', '12')
  await flip(field('拍摄完成后几天未初修').closest('.warning')!)
  await arrive()
  expect(records.collection('processWarnings').where({ kind: 2 })).toMatchObject([{ day: 12, status: 0 }])
})
