import { expect, test } from 'vitest'
import {
  cellsOf,
  choose,
  click,
  dialog,
  flip,
  opens,
  press,
  pressInBox,
  rowOf,
  settled,
  tick,
  toasts,
  type,
} from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { universityScreens } from '../routes'

test('a plan over a course with questions may end with an exam, which is one like any other', async () => {
  const { sent, records, at, loseAnswer } = await openScreen(universityScreens, {
    route: '/tullabeeUniversity/studyPlan',
    keepsKeys: true,
  })
  await press('添加学习计划')
  await expect.poll(at).toBe('/tullabeeUniversity/addStudyPlan')
  await settled()
  const create = () => press('立即创建')
  await create()
  expect(toasts().at(-1)).toBe('请填写学习计划名称')
  await type('学习计划名称', '布光补课')
  await choose('课程', '一盏灯拍全家福')
  await press('选择人员')
  await opens('个人')
  await tick('周慧敏')
  await press('确定')
  await expect.poll(dialog).toBeUndefined()
  await flip('是否选择考试')
  await type('通过分数', '60')
  await type('通过学分奖励', '2')
  await create()
  expect(toasts().at(-1)).toBe('请填写单次限时')
  await type('单次限时(分钟)', '20')

  // another course begins without an exam
  await choose('课程', '新生儿安全摆姿')
  expect(document.body.textContent).not.toContain('是否选择考试')
  await choose('课程', '一盏灯拍全家福')
  await flip('是否选择考试')
  await type('单次限时(分钟)', '20')
  await type('通过分数', '60')
  await type('通过学分奖励', '2')
  loseAnswer('addPlanCourse')
  await create()

  expect(sent('addPlanCourse')).toMatchObject([
    { isExam: 1, questionNum: 3, totalScore: 100, duration: '20', passScore: '60', passCredit: '2' },
  ])
  await expect.poll(at).toBe('/tullabeeUniversity/studyPlan')
  await settled()
  expect(cellsOf('布光补课')).toMatchObject({ 学分奖励: '0', 参加人数: '1' })
  const [plan] = records.collection('studyPlans').where({ title: '布光补课' })
  const [exam] = records.collection('exams').where({ planId: plan!.id })
  expect(exam).toMatchObject({ examName: '布光补课考试', duration: 20, passScore: 60, passCredit: 2 })
  expect(records.collection('examUsers').where({ examId: exam!.id })).toMatchObject(
    plan!.userIds.map((userId) => ({ userId })),
  )

  await press('删除', rowOf('布光补课'))
  await pressInBox('确定')
  await expect.poll(() => records.collection('exams').find(exam!.id)).toBeUndefined()
})

test('every plan is reached, however many the service puts on a page', async () => {
  const { answer, sent } = openStudio()
  const plans = Array.from({ length: 12 }, (_, place) => ({ id: place + 1, title: `计划${place + 1}号` }))
  answer(/studyplan\/list\/\d+$/, ({ path }) => {
    const first = 5 * (Number(path.split('/').at(-1)) - 1)
    return Response.json({ code: 1, data: { list: plans.slice(first, first + 5), total: 12 } })
  })
  await openScreen(universityScreens, { route: '/tullabeeUniversity/studyPlan' })
  const pages = [...document.querySelectorAll('.el-pager .number')]
  await click(pages.at(-1))
  expect(cellsOf('计划12号')).toBeTruthy()
  expect(sent(/studyplan\/list\/3$/)).toHaveLength(1)
})

test('a manager follows a plan down to the lessons of each person', async () => {
  const { at } = await openScreen(universityScreens, { route: '/tullabeeUniversity/studyPlan' })
  await press('跟踪', rowOf('新生儿安全课'))
  await expect.poll(at).toContain('/tullabeeUniversity/studyPlanInfo?planId=')
  await expect.poll(() => cellsOf('学习中').完成率).toMatch(/^[1-9]\d?%$/)
  await press('详情', rowOf('学习中'))
  await opens('课程编号')
  await expect.poll(() => cellsOf('裹布的三种手法').学时).toMatch(/^\d+分钟$/)
})
