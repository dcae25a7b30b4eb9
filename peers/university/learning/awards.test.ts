import { expect, test } from 'vitest'
import { askStudio } from '../../../test/askStudio'
import { dayAfter } from '../../kernel/days'
import { lessonsOf } from '../studyPlans/progress'
import { awardKinds, awardsOf, creditsOf } from './awards'

const university = '/kestrow_open_platform/university'

test('whoever has earned credits keeps them when lessons, plans and exams go', async () => {
  const { records, ask } = askStudio()
  const { collection } = records
  const [manager, operator] = [1, 3].map(
    (place) => collection('clerks').where({ account: `1380000000${place}` })[0]!.id,
  )
  const credits = creditsOf(records, manager!)
  const earned = awardsOf(records, manager!)
  expect(new Set(earned.map(({ type }) => type))).toEqual(new Set(Object.values(awardKinds)))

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

test('what a course gets after a plan has ended changes nothing in the plan', () => {
  const { records } = askStudio()
  const [plan] = records.collection('studyPlans').where({ title: '布光基本功' })
  const lessons = lessonsOf(records, plan!)
  const { id: _id, ...lesson } = lessons[0]!
  records.collection('lessons').insert({ ...lesson, createTime: dayAfter(0) })
  expect(lessonsOf(records, plan!)).toEqual(lessons)
})
