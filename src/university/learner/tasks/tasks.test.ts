import { expect, test } from 'vitest'
import { dialog, press, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { universityScreens } from '../../routes'

const soon = (read: () => unknown) => expect.poll(read, { timeout: 10_000 })
const cards = () => [...document.querySelectorAll('.tasks h3')].map(({ textContent }) => textContent)
const filters = () => [...document.querySelectorAll('.filters .el-radio-button')].map((one) => one.textContent!.trim())
const text = () => document.body.textContent

test('plans and exams stand in groups by their states, and a search finds exams', async () => {
  const { at, refuse } = await openScreen(universityScreens, { route: '/ShadowHome/filmStudyTest' })
  await soon(filters).toEqual(['全部', '未完成(4)', '已完成(3)'])
  await press('已完成(3)')
  expect(cards()).toEqual(['影棚灯光复训', '全家福布光补课', '布光基本功'])

  await press('我的考试')
  expect(at()).toBe('/ShadowHome/filmStudyTest?sty=2')
  await soon(filters).toEqual(['全部', '已通过(1)', '未通过(0)', '进行中(2)', '未开始(3)'])
  await press('进行中(2)')
  expect(cards()).toEqual(['新人上岗考核', '上月外拍安全测验'])
  await type('请输入考试名称查询', '问快')
  await press('搜索')
  expect([cards(), filters()[4]]).toEqual([['两分钟快问快答'], '未开始(1)'])
  await type('请输入考试名称查询', '没有这场')
  await press('搜索')
  expect(text()).toContain('暂无考试~')

  refuse('studyPlan/list', '系统繁忙')
  await press('我的学习计划')
  expect(text()).toContain('加载失败')
  expect(dialog()).toBeUndefined()
})

test('a plan tells how far the learner has come in each of its lessons', async () => {
  const { records, user } = openStudio()
  const [plan] = records.collection('studyPlans').where({ title: '新生儿安全课' })
  const query = `studyId=${plan!.id}&startTime=2026-03-01&endTime=2026-04-01`
  const { page } = await openScreen(universityScreens, { route: `/ShadowHome/filmStudyDetails?${query}` })
  await soon(text).toContain('学习阶段')
  for (const shown of ['总学时:26分钟', '起止时间：2026-03-01~2026-04-01', '学分奖励:5分', '完成:0/2', '任务2'])
    expect(text()).toContain(shown)
  expect(page.findAll('.el-progress__text').map((one) => one.text())).toEqual(['50%', '50%', '50%'])

  records.collection('studyPlans').patch(plan!.id, { userIds: plan!.userIds.filter((id) => id !== user.clerkId) })
  await openScreen(universityScreens, { route: `/ShadowHome/filmStudyDetails?${query}` })
  await soon(text).toContain('该学习计划不存在或已删除')
})
