import { expect, test, vi } from 'vitest'
import { click, dialog, flip, press, pressInBox, settled, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { createTarget, savePersonTarget, type LeadTarget, type TargetForm } from './leadTargets.api'
import LeadTargets from './LeadTargets.vue'
import OrgPicker from './OrgPicker.vue'

const title = '月度毛客资目标'
const cards = () => [...document.querySelectorAll('article')]
async function fromMenu(entry: string) {
  await click(document.querySelector(`article[aria-label="${title}"] [aria-label="更多操作"]`))
  await press(entry)
}

test('charts begin folded, and folding a node folds all below it', async () => {
  const { records } = await openScreen(LeadTargets)
  const monthly = records.collection('leadTargets').where({ storeId: 1, objectType: 1 })
  const [root] = monthly
  expect(cards()).toHaveLength(2)
  await flip('全部展开')
  expect(cards()).toHaveLength(monthly.length)
  await press(`折叠${title}`)
  expect(document.querySelector('[aria-label="全部展开"]')!.getAttribute('aria-checked')).toBe('false')
  await press(`展开${title}`)
  const grandchildren = monthly.filter(
    (target) => target.objectStandard === 1 && ![0, root!.id].includes(target.parentId),
  )
  expect(cards()).toHaveLength(monthly.length - grandchildren.length)
})

test('a target can’t be less than its shares, and takes them along when it is deleted', async () => {
  const { records } = await openScreen(LeadTargets)
  await fromMenu('编辑')
  await vi.waitFor(() => expect(dialog()).toBeDefined(), 10_000).then(settled)
  await type('目标数量', '1')
  await press('修改')
  expect(toasts().at(-1)).toContain('超过了目标数量')
  await type('目标数量', '999')
  await press('修改')
  expect(toasts()).toContain('修改门店目标成功')
  expect(cards()[0]!.textContent).toContain('999')

  await fromMenu('删除')
  await pressInBox('确定')
  expect(records.collection('leadTargets').where({ storeId: 1, objectType: 1, objectStandard: 1 })).toEqual([])
})

test('a chart shows all its nodes, also where a service writes no empty lists and no empty levels', async () => {
  const { answer } = openStudio()
  const person = { id: 3, objectLevel: 3, objectTitle: '林悦的目标', objectNum: 5, resultRate: 0 }
  answer(/object.search/, { code: 0, data: [{ id: 1, objName: '客服部', children: [person] }] })
  await openScreen(LeadTargets)
  expect(cards()).toHaveLength(0)
  await press('展开客服部')
  expect(cards()).toHaveLength(1)
})

test('a lead that comes in while a target is edited is no colleague’s change', async () => {
  const { answer, accept } = openStudio()
  accept('object/edit')
  let resultRate = 0
  const share = (id: number) => ({ id, objectLevel: 3, objectNum: 5, resultRate: ++resultRate })
  const usual = { id: 1, objectType: 2, objectStandard: 1, objectLevel: 1, activityId: 1, managerId: 1, objectNum: 10 }
  answer(/object.search/, () => {
    const children = [{ ...share(2), objectLevel: 2, children: [share(3)] }]
    return Response.json({ code: 0, data: [{ ...usual, objectTitle: title, resultRate, children }] })
  })
  await openScreen(LeadTargets)
  await fromMenu('编辑')
  await vi.waitFor(() => expect(dialog()).toBeDefined(), 10_000).then(settled)
  await type('目标数量', '20')
  await press('修改')
  expect(toasts()).toEqual(['修改门店目标成功'])
})

test('a target that a colleague has deleted meanwhile is told of, and not saved', async () => {
  const { records, sent, accept } = await openScreen(LeadTargets)
  accept('object/edit')
  await fromMenu('编辑')
  await vi.waitFor(() => expect(dialog()).toBeDefined(), 10_000).then(settled)
  records.collection('leadTargets').removeWhere({ storeId: 1 })
  await type('目标数量', '999')
  await press('修改')
  expect([toasts().at(-1), sent('object/edit')]).toEqual(['该内容不存在或已删除', []])
})

test('where no persons came, a new target asks for them again, and for who is responsible in any case', async () => {
  const { refuse, sent } = openStudio()
  const allow = refuse('object/list/clerk', '服务正忙')
  await openScreen(LeadTargets)
  const asked = sent('object/list/clerk').length
  for (const isBack of [false, true]) {
    if (isBack) allow()
    await press('创建目标')
    await vi.waitFor(() => expect(dialog()).toBeDefined(), 10_000).then(settled)
    expect(dialog()!.textContent).toContain('目标负责人')
    await press('取消')
  }
  expect(sent('object/list/clerk')).toHaveLength(asked + 2)
})

test('somebody who has left keeps the name by which their share knows them', async () => {
  const tree = [{ id: 1, name: '客服部', type: 1, subList: [{ id: 2, name: '林悦', type: 2 }] }]
  await openScreen(OrgPicker, { props: { tree, clerkId: 9, name: '陆小满', onlyPersons: true } })
  expect(document.querySelector('input')!.value).toBe('陆小满')
})

test('a person’s target can be changed when they work in another store by now', async () => {
  const { records } = openStudio()
  const target = records.collection('leadTargets').where({ storeId: 1, objectLevel: 3 })[0]!
  records.collection('clerks').patch(target.clerkId, { storeId: 2 })
  expect(await savePersonTarget(target as unknown as LeadTarget)).toMatchObject({ ok: true })
})

const person = (clerkId: number | '', objectNum: string) => ({ objectLevel: 3, clerkId, objectNum })
test.each<[TargetForm['children'], string]>([
  [[person(1, '4'), person(2, '5')], '操作成功'],
  [[person(1, '4'), person('', '5')], '第 2 项分配还没有选择部门或个人'],
  [[person(1, '4'), person(1, '5')], '已有这项目标'],
  [[], '请输入目标数量'],
])('a new target without a number and with the shares %j: %s', async (children, words) => {
  openStudio()
  const { msg } = await createTarget({
    objectType: 1,
    objectStandard: 1,
    objectLevel: 1,
    objectTitle: '明年',
    objectNum: '',
    children,
    startTime: '2099-01-01 00:00:00',
    activityId: '',
    activityStr: [],
    managerId: 1,
    managerStr: [],
  })
  expect(msg).toContain(words)
})
