import type { OwnPlan, PlanDetail } from '../../../src/university/learner/plan/plan.api'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { pageOf } from '../../kernel/lists'
import { sumOf } from '../../kernel/money'
import { progressOf } from '../courses/studies'
import { lastDayOf, lessonsOf, planProgress, planState } from '../study-plans/progress'
import { learnerPage } from './menu'

const minutesOf = (seconds: number) => Math.round(seconds / 60)

const ownPlans = ({ collection, clerk }: Call) =>
  collection('studyPlans')
    .all()
    .filter(({ userIds }) => userIds.includes(clerk.id))
    .toReversed()

export const ownPlanEndpoints = [
  route('get', 'universityApi/studyPlan/list', learnerPage, (call) => {
    const rows = ownPlans(call).map((plan) => {
      const progress = planProgress(call, plan, call.clerk.id)
      return {
        id: plan.id,
        title: plan.title,
        startTime: plan.createTime,
        endTime: `${lastDayOf(plan)} 23:59:59`,
        progress: progress.percent,
        status: planState(progress, plan) as OwnPlan['status'],
      } satisfies OwnPlan
    })
    const { page, size } = call.query
    return ok(pageOf(rows, { page, pageSize: size }, 'list'))
  }),
  route('get', 'universityApi/studyPlan/findPlanCourse', learnerPage, (call) => {
    const plan = ownPlans(call).find(({ id }) => id === Number(call.query.studyId))
    if (!plan) return refuse('该学习计划不存在或已删除')
    const lessons = lessonsOf(call, plan).map((lesson) => ({
      lesson,
      ...progressOf(call, call.clerk.id, lesson),
    }))
    return ok({
      title: plan.title,
      userName: call.collection('clerks').find(plan.clerkId)?.name ?? '',
      timeTotal: minutesOf(sumOf(lessons, ({ lesson }) => lesson.totalPeriod)),
      credits: plan.credits,
      finishedCourseTotal: lessons.filter(({ finishedTime }) => finishedTime).length,
      courseTotal: lessons.length,
      userCourseInfos: lessons.map(({ lesson: { id, courseName, totalPeriod }, percent }) => ({
        courseId: id,
        courseName,
        progress: percent,
        totalPeriod: minutesOf(totalPeriod),
      })),
    } satisfies PlanDetail)
  }),
]
