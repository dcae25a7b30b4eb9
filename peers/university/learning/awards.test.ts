import { expect, test } from 'vitest'
import { awardKinds } from '../../../facts/university'
import { askStudio } from '../../../test/askStudio'
import { dayAfter } from '../../kernel/days'
import { lessonsOf, planProgress } from '../study-plans/progress'
import { awardsOf, creditsOf, keepAwards } from './awards'

const university = '/kestrow_open_platform/university'

test('whoever has earned credits keeps them when lessons, plans and exams change or go', async () => {
  const { records, ask } = askStudio()
  const { collection } = records
  const [manager, operator] = [1, 3].map(
    (place) => collection('clerks').where({ account: `1380000000${place}` })[0]!.id,
  )
  const credits = creditsOf(records, manager!)
  const earned = awardsOf(records, manager!)
  expect(new Set(earned.map(({ type }) => type))).toEqual(new Set(Object.values(awardKinds)))

  for (const { id } of collection('lessons').all()) collection('lessons').patch(id, { credit: 0 })
  expect(creditsOf(records, manager!)).toBe(credits)

  const [course] = collection('courses').where({ courseName: '一盏灯拍全家福' })
  const removeCourse = () => ask(operator!, `delete ${university}/course/delCourseHeadline/${course!.id}`)
  for (const { id } of collection('exams').where({ courseId: course!.id }))
    expect(await ask(operator!, `get ${university}/exam/delete/${id}`)).toMatchObject({ code: 1 })
  const [plan] = collection('studyPlans').where({ title: '电话邀约入门' })
  collection('studyPlans').patch(plan!.id, { courseIds: [course!.id], userIds: [operator!] })
  expect((await removeCourse()).msg).toContain('还没有结束')
  for (const { id } of [...collection('studyPlans').all()])
    expect(await ask(operator!, `delete ${university}/studyplan/del/${id}`)).toMatchObject({ code: 1 })
  expect(await removeCourse()).toMatchObject({ code: 1 })
  expect(awardsOf(records, manager!)).toHaveLength(earned.length)
  expect(creditsOf(records, manager!)).toBe(credits)
})

test('a lesson that is added later takes no credits, and is nothing to a plan that had ended', () => {
  const { records } = askStudio()
  const { collection } = records
  const { id: userId } = collection('clerks').where({ account: '13800000001' })[0]!
  const [ended, other] = ['全家福布光补课', '布光基本功'].map((title) => collection('studyPlans').where({ title })[0]!)
  const running = collection('studyPlans').patch(other!.id, { endTimestamp: Date.now() })!
  const lessons = lessonsOf(records, running)
  const credits = creditsOf(records, userId)

  const { id: _id, ...lesson } = lessons[0]!
  keepAwards(records, () => collection('lessons').insert({ ...lesson, createTime: dayAfter(0) }))
  expect(lessonsOf(records, ended!)).toEqual(lessons)
  expect(planProgress(records, running, userId).finishedTime).toBe('')
  expect(creditsOf(records, userId)).toBe(credits)
})
