import { expect, test, vi } from 'vitest'
import { today } from '@/core/helpers/dates'
import { storedRights } from '@/core/session'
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
  tick,
  toasts,
  type,
} from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import RewardList from './RewardList.vue'

const said = () => toasts().at(-1)

async function pick(label: string, name: string) {
  await click(field(label, dialog()))
  await type('搜索', name)
  const picker = field('搜索').closest('.picker')!
  await vi.waitFor(() => expect(picker.querySelector('.result')).not.toBeNull())
  await click(picker.querySelector('.result'))
  await press('确定', picker)
}

test('a penalty is entered once, for the department of whoever gets it', async () => {
  const { records, sent, loseAnswer } = await openScreen(RewardList)
  await press('添加奖罚')
  await press('确定', dialog())
  await expect
    .poll(formErrors)
    .toEqual(['请选择奖罚员工', '请选择奖罚原因', '请选择费用归属', '请输入奖罚金额', '请选择执行日期'])

  await pick('奖罚员工', '孟繁星')
  await press('处罚', dialog())
  await choose('奖罚原因', '迟到早退', dialog())
  await click(field('奖罚原因', dialog()).closest('.el-select')!.querySelector('.el-select__clear'))
  await choose('奖罚原因', '迟到早退', dialog())
  await choose('费用归属', '门店运营费', dialog())
  await type('奖罚金额', '35.5', dialog())
  await choose('执行方式', '现金结算', dialog())
  await type('执行日期', today(), dialog())
  loseAnswer('addRewardPunishment')
  await press('确定', dialog())

  const employee = records.collection('clerks').where({ name: '孟繁星' })[0]!
  expect(sent('addRewardPunishment')).toMatchObject([
    {
      relatedEmployeeEchoData: [1, employee.id],
      deptId: employee.departmentId,
      executeWay: 0,
      executeUserName: '周慧敏',
    },
  ])
  expect(records.collection('rewards').where({ relatedEmployeeId: employee.id })).toHaveLength(1)
  expect(cellsOf('孟繁星')).toMatchObject({ 类型: '处罚', 原因: '迟到早退', 金额: '35.50', 执行方式: '现金结算' })
})

test('a change keeps what a colleague has changed, and an entry that is gone keeps its name', async () => {
  const { records } = await openScreen(RewardList)
  const rewards = records.collection('rewards')
  const reward = rewards.where({ storeId: 1, reasonName: '加挑冠军' })[0]!
  records.collection('rewardDicts').remove(reward.reason)
  await choose('费用归属', reward.costBelongName)
  await press('查询')
  await press('修改', rowOf('加挑冠军'))
  const [cost] = records.collection('rewardDicts').where({ storeId: 1, name: '门店运营费' })
  const theirs = { amount: 600, costBelong: cost!.id, costBelongName: cost!.name }
  rewards.patch(reward.id, theirs)
  await type('备注', '本月第一', dialog())
  await press('确定', dialog())
  expect(rewards.find(reward.id)).toEqual({ ...reward, ...theirs, remark: '本月第一' })
})

test('staff keep reasons and costs themselves; those of the chosen type stand first', async () => {
  const { records } = await openScreen(RewardList)
  await choose('类型', '处罚')
  expect((await optionsOf('原因'))[0]).toBe('迟到早退')
  await press('添加奖罚')
  await press('处罚', dialog())
  await press('添加', field('奖罚原因', dialog()).closest('.el-form-item')!)
  const box = await vi.waitFor(() => document.querySelector<HTMLInputElement>('.el-message-box input')!)
  await pressInBox('确定')
  expect(document.querySelector('.el-message-box')!.textContent).toContain('请输入添加内容')
  box.value = '未穿工装'
  box.dispatchEvent(new Event('input'))
  await pressInBox('确定')
  expect(records.collection('rewardDicts').where({ storeId: 1, type: 2, name: '未穿工装' })).toHaveLength(1)
  await choose('奖罚原因', '未穿工装', dialog())
  await optionsOf('奖罚原因', dialog())
  await press('删除未穿工装')
  expect(records.collection('rewardDicts').where({ name: '未穿工装' })).toEqual([])
})

test('records are deleted one by one or together, by whoever may', async () => {
  const { records } = await openScreen(RewardList)
  const count = () => records.collection('rewards').where({ storeId: 1 }).length
  const before = count()
  await press('批量删除')
  expect(said()).toBe('请选择奖惩人员数据')
  await press('删除', rowOf('加挑冠军'))
  await pressInBox('取消')
  expect([said(), count()]).toEqual(['已取消删除', before])
  await press('删除', rowOf('加挑冠军'))
  await pressInBox('确定')
  await tick('迟到早退', '照片漏修')
  await press('批量删除')
  await pressInBox('确定')
  expect([said(), count()]).toEqual(['删除成功', before - 3])
})

test.each([
  ['the whole store', { staffSystem_seeWhole: 1 }, { deptIds: [], clerkIds: [] }, true, 5],
  ['a department', { staffSystem_seeDepartment: 1 }, { deptIds: [1], clerkIds: [] }, true, 5],
  ['oneself', {}, { deptIds: [], clerkIds: [1] }, false, 4],
])('whoever sees %s lists, resets and exports no more', async (_, rights, limits, mayWrite, conditions) => {
  const { sent, refuse } = openStudio()
  refuse(/export/, '没有可导出的数据')
  storedRights.set(rights)
  await openScreen(RewardList)
  expect(sent('getRewardPunishmentList')).toHaveLength(1)
  await press('重置')
  await press('导出列表')
  const queries = [...sent('getRewardPunishmentList'), ...sent('exportGetRewardPunishmentList')]
  for (const query of queries) expect(query).toMatchObject(limits)
  const texts = document.body.textContent
  expect(texts.includes('添加奖罚')).toBe(mayWrite)
  expect(texts).not.toContain('批量删除')
  expect(document.querySelectorAll('.search .search-field')).toHaveLength(conditions)
})

test('staff who see what their department got write nothing; its head does for the others', async () => {
  const { records, user, sent } = openStudio({ as: '前台' })
  const { clerkId, clerkName, departmentId } = user!
  const rewards = records.collection('rewards')
  const [reward] = rewards.where({ deptId: departmentId })
  rewards.insert({ ...reward!, id: undefined, relatedEmployeeId: clerkId, relatedEmployeeName: clerkName })
  const { close } = await openScreen(RewardList)
  expect(cellsOf(clerkName)).toMatchObject({ 原因: reward!.reasonName })
  expect(document.body.textContent).not.toMatch(/添加奖罚|修改/)
  close()

  records.collection('clerks').patch(clerkId, { isManager: 1 })
  await openScreen(RewardList)
  expect(rowOf(reward!.relatedEmployeeName).textContent).toContain('修改')
  expect(rowOf(clerkName).textContent).not.toContain('修改')
  await press('添加奖罚')
  for (const [name, fault] of [
    [clerkName, '不能奖罚自己'],
    ['孟繁星', '只能奖罚本部门的员工'],
  ] as const) {
    await pick('奖罚员工', name)
    await press('确定', dialog())
    await expect.poll(formErrors).toContain(fault)
  }
  expect(sent('addRewardPunishment')).toEqual([])
})

test.each([
  ['refuses to tell', { code: 0, msg: '您没有查看权限' }],
  ['doesn’t tell', { code: 1, data: { model: { name: '林晓棠' } } }],
])('where the service %s who leads a department, it decides who may reward', async (_, reply) => {
  const studio = openStudio({ as: '前台' })
  studio.answer(/StoreClerk\/edit/, reply)
  await openScreen(RewardList)
  expect(document.body.textContent).toContain('添加奖罚')
})

test('the reason and the cost of a record are named also where their ids come as texts', async () => {
  const { records, answer } = openStudio()
  const { id, reason, reasonName, costBelong, costBelongName } = records.collection('rewards').where({ storeId: 1 })[0]!
  const row = { id, relatedEmployeeName: '某人', reason: String(reason), costBelong: String(costBelong), type: '1' }
  answer('getRewardPunishmentList', { code: 1, data: { content: [row], totalElements: 1 } })
  await openScreen(RewardList)
  expect(cellsOf('某人')).toMatchObject({ 原因: reasonName, 费用归属: costBelongName })
})
