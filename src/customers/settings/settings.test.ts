import { expect, onTestFinished, test } from 'vitest'
import { channelTree } from '@/common/channels'
import { useOptions } from '@/core/blocks'
import { settings } from '@/core/settings'
import {
  cellsOf,
  choose,
  click,
  dialog,
  field,
  flip,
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
import { openScreen, openStudio } from '@test/screen'
import { dictEntries, dictTypes } from '../choices'
import CustomerSettings from './CustomerSettings.vue'

async function openTab(label: string) {
  const screen = await openScreen(CustomerSettings)
  await press(label)
  return screen
}
const isFlipped = (label: string) => field(label).getAttribute('aria-checked') === 'true'
const text = () => document.body.textContent

test('a switch goes back on a refusal and counts in the other tabs', async () => {
  const { sent, refuse } = await openTab('一般设置')
  await flip('增加客资提纯环节')
  expect(toasts()).toContain('保存设置成功')
  refuse('setup/save', '设置已锁定')
  await flip('编辑开发人')
  expect(sent('setup/save')).toEqual([{ zjkztchj: 1 }, { zjkztchj: 1, bjkfr: 0 }])
  expect([isFlipped('增加客资提纯环节'), isFlipped('编辑开发人')]).toEqual([true, true])
  await press('分配规则')
  expect(text()).toContain('开发到提纯')
})

test('a setting that was turned back stays so when the next one follows at once', async () => {
  const { sent, hold } = await openTab('一般设置')
  await flip('增加客资提纯环节')
  const answerFirst = hold('setup/info')
  await flip('增加客资提纯环节')
  const answerSecond = hold('setup/info')
  await flip('编辑开发人')
  await answerFirst()
  await answerSecond()
  expect(sent('setup/save').at(-1)).toEqual({ zjkztchj: 0, bjkfr: 0 })
})

test('changed classes are saved before another shot type comes, and stay while that is refused', async () => {
  const { sent, refuse } = await openTab('一般设置')
  await press('爱婴')
  expect(sent('setup/save')).toEqual([])
  await press('添加意向度')
  await type('E类说明', '预算1.5万')
  await type('A类周期单位', '婚车')
  await press('孕妇')
  expect([field('E类说明').value, sent('setup/save')]).toEqual(['预算1.5万', []])
  await type('A类周期单位', '周')
  const allow = refuse('setup/save', '稍后再试')
  await press('孕妇')
  expect(field('E类说明').value).toBe('预算1.5万')
  allow()
  await press('孕妇')
  expect(text()).toContain('距离预产期')
  expect(() => field('E类说明')).toThrow()
  await press('爱婴')
  expect(field('E类说明').value).toBe('预算1.5万')
  await press('删除E类')
  await type('无出生日期跟进次数', '2')
  await press('保存意向度')
  expect(() => field('E类说明')).toThrow()
  expect(field('无出生日期跟进次数').value).toBe('2')
})

test.each([
  ['一般设置', 'A类周期单位', '保存意向度'],
  ['分配规则', '规则', '保存'],
])('under %s, nothing is saved while a choice names nothing', async (tab, choice, button) => {
  const { sent } = await openTab(tab)
  await type(choice, '婚车')
  await press(button)
  expect([toasts().at(-1), sent('/save')]).toEqual(['没有找到“婚车”，请重新选择', []])
})

test('a new class goes out once, though an answer was lost or something typed on; two of one letter are refused', async () => {
  const { hold, loseAnswer, records, sent } = await openTab('一般设置')
  const sentClasses = (letter: string) =>
    sent<{ crmIntentionList: { id?: number; intentionDescribe: string }[] }>('setup/save')
      .at(-1)!
      .crmIntentionList.filter(({ intentionDescribe }) => intentionDescribe.startsWith(letter))
  const stored = { id: expect.any(Number) as number }
  await press('添加意向度')
  loseAnswer('setup/save', 2)
  await press('保存意向度')
  await press('保存意向度')
  expect(sentClasses('E')).toEqual([expect.objectContaining(stored)])

  await press('添加意向度')
  const answerSave = hold('setup/save')
  await press('保存意向度')
  await type('F类说明', '半年后')
  await answerSave()
  await press('保存意向度')
  expect(sentClasses('F')).toEqual([expect.objectContaining({ ...stored, intentionDescribe: 'F.半年后' })])

  await press('添加意向度')
  const intentions = records.collection('intentions')
  const { id: _, ...another } = intentions.find(sentClasses('F')[0]!.id!)!
  intentions.insert({ ...another, intentionDescribe: 'G.一年后' })
  await press('保存意向度')
  expect([toasts().at(-1), sentClasses('G')]).toEqual(['有两个G类，请删除其中一个', []])
  await click(document.querySelector('[aria-label=删除G类]'))
  await press('保存意向度')
  expect(sentClasses('G')).toMatchObject([{ intentionDescribe: 'G.一年后' }])
})

test.each([
  ['looked at again', /intention.info/],
  ['on their way to the service', /setup.save/],
])('what is typed while classes are %s stays, and is no colleague’s', async (_, request) => {
  const { hold, sent } = await openTab('一般设置')
  await type('A类说明', '三个月内')
  const answerRequest = hold(request)
  await press('保存意向度')
  await type('B类说明', '半年内')
  await answerRequest()
  expect([field('A类说明').value, field('B类说明').value]).toEqual(['三个月内', '半年内'])
  await press('保存意向度')
  expect(sent('setup/save')).toHaveLength(2)
  expect(toasts().join()).not.toContain('同事')
})

test('what is typed beside a new class while others are looked at takes back nothing of a colleague', async () => {
  const { hold, records } = await openTab('一般设置')
  const intentions = records.collection('intentions')
  const shown = field('A类说明').value
  const changed = intentions.all().find(({ intentionDescribe }) => intentionDescribe === `A.${shown}`)!
  for (const { id } of intentions.where({ intentionDescribe: changed.intentionDescribe }))
    intentions.patch(id, { intentionDescribe: 'A.同事改的' })
  await press('添加意向度')
  const answer = hold(/intention.info/)
  await press('保存意向度')
  await type('B类说明', '半年内')
  await answer()
  await press('保存意向度')
  expect([field('A类说明').value, field('B类说明').value]).toEqual(['同事改的', '半年内'])
  expect(intentions.find(changed.id)!.intentionDescribe).toBe('A.同事改的')
})

test('given classes that were never stored are saved with the one that was changed', async () => {
  const { answer, sent } = openStudio()
  const unsaved = { id: '', changePeriod: 1, unit: 3, followDay: 0, noDateIntention: 0, canBeDelete: 0 }
  const given = ['A.A', 'B.B'].map((intentionDescribe) => ({ ...unsaved, intentionDescribe }))
  answer(/intention\/info/, { code: 1, data: given })
  await openTab('一般设置')
  await type('B类说明', '半年内')
  await press('保存意向度')
  expect(sent('setup/save')).toMatchObject([
    { crmIntentionList: [{ intentionDescribe: 'A.A' }, { intentionDescribe: 'B.半年内' }] },
  ])
})

test('a reminder goes out with those that were switched before, and takes back no colleague’s change', async () => {
  const { sent, records } = await openTab('提醒设置')
  const wasOn = isFlipped('客资待分配提醒')
  await flip('客资待分配提醒')
  records.collection('crmSetups').patch(1, { kzdfptx: Number(wasOn) })
  await flip('客资转移提醒')
  expect(sent('setup/save')).toEqual([
    { kzdfptx: Number(!wasOn) },
    { kzdfptx: Number(wasOn), kzzytx: expect.any(Number) },
  ])
})

test('emptied days are sent as null; the robot secret never comes back; templates keep their id', async () => {
  openStudio({ beyond: ['robot/webhook/setting/info data(*)'] })
  const { sent } = await openTab('提醒设置')
  await type('请输入数字', '3')
  await type('请输入数字', '')
  expect(sent('setup/save')).toEqual([{ kzjjyqqjttx: '3' }, { kzjjyqqjttx: null }])

  await type('钉钉机器人地址', 'https://robot.example/send')
  await type('钉钉加签密钥', 'SEC123')
  await press('保存机器人')
  expect(field('钉钉加签密钥').value).toMatch(/^\*+$/)

  await press('编辑', rowOf('新订单推送'))
  await press('确定')
  await press('添加模板')
  await choose('推送类型', '充值收款推送')
  await type('模板内容', '有会员充值')
  await press('确定')
  expect(sent('template/save')).toMatchObject([{ id: 1 }, { id: null, pushType: 6 }])
})

test('six rules by intention at most; an unfinished rule is refused and stays, also over another tab', async () => {
  const { sent } = await openTab('分配规则')
  const [first, second] = document.querySelectorAll('.settings-section')
  expect(first!.textContent).not.toContain('按意向度分配')
  await press('按意向度分配', second)
  for (let count = 0; count < 7; count++) await press('添加新的分配规则', second)
  expect(toasts()).toContain('意向度最多添加六个规则')
  await press('保存')
  expect(toasts().at(-1)).toContain('都要选择条件和规则')
  await press('渠道')
  await press('分配规则')
  expect(second!.querySelectorAll('.rule')).toHaveLength(6)
  expect(sent('rule/save')).toMatchObject([
    { allotRuleList: [{ ruleList: [[], [{ allotRule: 'DEPARTMEMTROTATION' }]] }, { setupRuleType: 1 }, {}] },
  ])
})

test('where departments come without their staff, people can be chosen all the same', async () => {
  const { answer, records } = await openScreen(CustomerSettings)
  const { id, departmentName } = records.collection('departments').where({ storeId: 1 })[0]!
  answer('customer/department/list', { code: 1, data: [{ id, name: departmentName, type: 1, subList: [] }] })
  await press('分配规则')
  const [first] = document.querySelectorAll('.settings-section')
  await click(first!.querySelector('.rule .el-cascader'))
  const offered = [...document.querySelectorAll('.el-cascader-node__label')].map(({ textContent }) =>
    textContent!.trim(),
  )
  expect(offered).toContain(departmentName)
})

test('a new channel is offered at once and can be shared; nothing in use is deleted', async () => {
  const { records, sent } = await openTab('渠道')
  const offered = useOptions(channelTree, 'open')
  expect(rowOf('美团').textContent).not.toContain('渠道二维码') // no phone could open it
  await press('新增渠道')
  await type('渠道名称', '视频号')
  await press('确定')
  expect(offered.items[0]!.subList!.map(({ name }) => name)).toContain('视频号')

  await tick('视频号', '美团')
  await press('渠道共享')
  await choose('共享门店', '晨光婚纱摄影城西店')
  await press('确定')
  await pressInBox('确定')
  expect(text()).toContain('渠道“美团”已存在')
  expect(records.collection('channels').where({ channelName: '视频号' })).toMatchObject([
    { storeId: 1 },
    { storeId: 2, status: 0 },
  ])
  await click(dialog()!.querySelector('.el-dialog__headerbtn'))

  await press('编辑大类')
  await press('删除大类')
  expect(toasts()).toContain('该大类渠道下存在二级渠道，请先删除二级渠道!')
  expect(sent('channel/delete')).toEqual([])
  await press('取消')
  await press('系统渠道')
  expect(rowOf('微官网').textContent).not.toContain('删除')
})

test('a channel has a code where customers’ phones can open its page', async () => {
  settings.channelEntryPage = 'https://studio.example.com/channel/'
  onTestFinished(() => void (settings.channelEntryPage = ''))
  await openTab('渠道')
  await press('渠道二维码', rowOf('美团'))
  expect(dialog()!.textContent).toContain('“美团”')
})

test('reasons and levels show in the choices at once; the last reason stays', async () => {
  await openTab('到店未定原因')
  const [reasons, levels] = [useOptions(dictEntries, dictTypes.undecided), useOptions(dictEntries, dictTypes.level)]
  await press('创建到店未定原因')
  await type('名称', '再 看看')
  await press('保存')
  await expect.poll(formErrors).toEqual(['不允许输入空格等特殊符号', '必须为数字值,最大4位数'])
  await press('取消')
  await pressInBox('确定')
  for (const name of ['要和家人商量', '还在比较价格', '没有喜欢的风格']) await press('删除', rowOf(name))
  expect(toasts()).toContain('至少保留一种到店未定原因')
  expect(reasons.items).toMatchObject([{ dictName: '没有喜欢的风格' }])

  await press('客户等级')
  await press('添加等级')
  await type('等级名称', '钻石客户')
  await press('确定')
  expect(levels.items.at(-1)).toMatchObject({ dictName: '钻石客户' })
})

test('colours are ordered and saved as a whole; 取消 brings back what was loaded', async () => {
  const { records } = await openTab('颜色设置')
  const order = () =>
    records
      .collection('crmColors')
      .where({ storeId: 1 })
      .map(({ sort }) => sort)
  document.querySelector('.handle')!.dispatchEvent(new KeyboardEvent('keydown', { key: 'ArrowDown' }))
  await settled()
  await press('清除', field('展示逾期待跟进').closest('.line')!)
  await flip('展示逾期待跟进')
  expect(toasts()).toContain('请先设置背景颜色')
  await press('确定')
  expect(order()).toEqual([2, 1, 3, 4, 5, 6, 7, 8, 9, 10])
  await press('取消')
  expect(order()).toEqual([1, 2, 3, 4, 5, 6, 7, 8, 9, 10])
})

test('given communication states are only switched; a new one is listed under its kind', async () => {
  const { sent } = await openTab('沟通状态设置')
  expect(cellsOf('拒接')).toMatchObject({ 来源: '系统默认添加', 操作: '' })
  await flip(rowOf('拒接'))
  await press('创建沟通状态类型')
  await type('沟通状态名称', '已拉黑')
  await choose('沟通状态类型', '微信')
  await press('确定')
  expect(sent('communicateStatus/save')).toMatchObject([
    { status: 0 },
    { communicateType: 2, backgroundColor: '#ff0000' },
  ])
  expect(() => rowOf('已拉黑')).toThrow()
  await press('微信沟通')
  expect(cellsOf('已拉黑')).toMatchObject({ 来源: '自定义添加' })
})

test('a growth rule offers the targets and conditions of its source', async () => {
  const { sent } = await openTab('客资阶段成长')
  await press('新增客资成长')
  await choose('原服务类型', '孕妇')
  expect(await optionsOf('目标服务类型')).toEqual(['儿童', '爱婴'])
  await choose('目标服务类型', '儿童')
  await type('距预产期', '-5')
  await press('确定')
  expect(sent('rule/save')).toMatchObject([{ originalTypeCode: 2, targetTypeCode: 0, expectedDays: -5 }])
  expect(cellsOf('距离预产期-5天升级')).toMatchObject({ 初始阶段: '孕妇', 成长阶段: '儿童' })
})

test('a growth rule names a service type that is gone, and sends only the counts that it shows', async () => {
  const { answer, sent } = openStudio()
  const types = { originalType: 77, originalTypeCode: 1, originalTypeName: '旧婚纱', targetType: 78, targetTypeCode: 2 }
  const counts = { orderDays: 30, marryDays: 60, birthDays: 90 }
  answer('grow/rule/list', { code: 1, data: [{ id: 5, ...types, targetTypeName: '旧孕妇', ...counts, status: 1 }] })
  await openTab('客资阶段成长')
  await press('编辑')
  for (const name of ['旧婚纱', '旧孕妇']) expect(dialog()!.textContent).toContain(name)
  await press('确定')
  const [rule] = sent('grow/rule/save')
  expect(rule).toMatchObject({ originalType: 77, targetType: 78, orderDays: 30, marryDays: 60 })
  expect(rule).not.toHaveProperty('birthDays')
})

test('a member of another team is only taken when the user says so, and no team is saved before', async () => {
  const { hold, sent } = openStudio()
  await openTab('上门团队')
  const { 摄影师: photographer = '', 引导师: guide = '' } = cellsOf('向日葵上门组')
  await press('新增团队')
  await type('上门团队名称', '小太阳组')
  const arrive = hold(/doorTeam\/get/)
  await choose('摄影师', photographer)
  await press('确定')
  await arrive()
  await pressInBox('取消')
  expect(sent('doorTeam/save')).toEqual([])
  await choose('引导师', guide)
  await pressInBox('确定')
  await press('确定')
  expect(cellsOf('小太阳组')).toMatchObject({ 摄影师: '', 引导师: guide })
})

test('a server that takes robots but tells none gets the whole setting', async () => {
  openStudio()
  const { sent } = await openTab('提醒设置')
  expect(text()).toContain('当前服务器不提供已保存的设置')
  await type('钉钉机器人地址', 'https://oapi.dingtalk.test/robot')
  await press('保存机器人')
  expect(text()).toContain('保存后钉钉和微信消息提醒将关闭')
  await pressInBox('取消')
  await flip('钉钉消息提醒')
  await flip('微信消息提醒')
  await press('保存机器人')
  expect(toasts().at(-1)).toBe('请先填写微信机器人地址，以 https:// 开头')
  expect(sent('setting/save')).toEqual([])
  await type('微信机器人地址', 'https://qyapi.weixin.test/robot')
  await press('保存机器人')
  // what was saved stands there for the next change
  await type('钉钉加签密钥', 'SEC1')
  await press('保存机器人')
  const robots = { dingRobotUrl: 'https://oapi.dingtalk.test/robot', dingPushStatus: 1, wechatPushStatus: 1 }
  expect(sent('setting/save')).toMatchObject([robots, { ...robots, dingRobotSign: 'SEC1' }])
})

test('an online form opens with its channel and survives a refusal', async () => {
  const { refuse } = await openTab('第三方设置')
  await press('编辑', rowOf('周岁照体验预约'))
  expect(field('客资渠道').value).toBe('抖音')
  expect(text()).not.toContain('保存并录入下一个')
  await type('表单名称', '百天照预约', dialog())
  const allow = refuse('goldDataForm/save', '稍后再试')
  await press('保存')
  allow()
  await press('保存')
  expect(cellsOf('百天照预约')).toMatchObject({ 客资渠道: '抖音', 客资类型: '儿童' })
})
