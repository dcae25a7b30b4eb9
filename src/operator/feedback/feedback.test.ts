import { expect, test } from 'vitest'
import {
  cellsOf,
  choose,
  click,
  dialog,
  field,
  formErrors,
  opens,
  press,
  pressInBox,
  rowOf,
  toasts,
  type,
} from '@test/page'
import { openScreen } from '@test/screen'
import FeedbackList from './FeedbackList.vue'

const as = '平台运营'
const patiently = { timeout: 20_000 }
const reading = '选片时不能把两张照片放在一起对比'

test('a feedback is read whole, and adopted with a whole number of points', async () => {
  const { sent, refuse } = await openScreen(FeedbackList, { as })
  expect(rowOf(reading).querySelectorAll('img')).toHaveLength(1)
  await press('详情', rowOf(reading))
  const details = await opens('反馈详情')
  expect(details.querySelectorAll('img')).toHaveLength(3)
  expect(details.textContent).toContain('Sorvane影楼PC')
  await click(details.querySelector('.el-dialog__headerbtn'))

  await press('通过', rowOf(reading))
  await opens('奖励积分')
  for (const points of ['', '12a', '-5', '1.5']) {
    await type('奖励积分', points, dialog())
    await press('确定')
    await expect.poll(formErrors).toEqual(['请输入原因', '请输入积分'])
  }
  await type('原因', '很有用', dialog())
  await type('奖励积分', '0', dialog())
  const allow = refuse('hrandFeedBack', '积分池已用完')
  await press('确定')
  expect(toasts()).toContain('积分池已用完')
  await press('取消', dialog())
  await pressInBox('确定')
  allow()

  await press('通过', rowOf(reading))
  await opens('奖励积分')
  expect(field('原因', dialog()).value).toBe('')
  await type('原因', '很有用', dialog())
  await type('奖励积分', '0', dialog())
  await press('确定')
  await expect.poll(() => cellsOf(reading), patiently).toMatchObject({ 状态: '已采纳', 操作: '详情', 奖励积分: '0' })
  expect(sent('hrandFeedBack').at(-1)).toMatchObject({ type: '3', integral: '0', handleAdvice: '很有用' })
})

test('a rejection asks for a reason alone; what is open is searched for as 未处理', async () => {
  const { sent } = await openScreen(FeedbackList, { as })
  await choose('查询状态', '未处理')
  await choose('所属产品', '营销活动')
  await choose('问题类型', '功能建议')
  await press('查询')
  expect(cellsOf('活动海报')).toMatchObject({ 所属产品: '营销活动', 状态: '已读', 问题类型: '功能建议' })
  await press('拒绝', rowOf('活动海报'))
  await opens('原因')
  expect(dialog()!.textContent).not.toContain('积分')
  await type('原因', '已有此功能', dialog())
  await press('确定')
  expect(sent('hrandFeedBack').at(-1)).toMatchObject({ type: '2', handleAdvice: '已有此功能' })
  await expect.poll(() => document.body.textContent, patiently).toContain('暂无数据')
})
