import { contentAudits } from '../../../facts/content'
import { isOperator, type Caller } from '../../common/organisation/access'
import { momentText } from '../../kernel/moments'
import type { Course, Lesson } from '../courses/records'
import { passedLessons } from '../courses/studies'
import { isVisibleTo, sideOf } from '../sides'

/** What the store's membership opens: courses of its own level and of those below. */
function levelOf(call: Caller) {
  if (isOperator(call)) return Infinity
  const now = momentText()
  const [membership] = call.collection('memberships').where({ storeId: call.store.id })
  return membership && membership.vipBeginTime <= now && now <= membership.vipEndTime ? membership.vipInfoId : 1
}

/** Whether the user's roles may study a category. A role that nobody has limited may study all of them. */
function isGranted({ collection, clerk, store }: Caller, course: Readonly<Course>) {
  const key = { storeId: store.id, belongType: sideOf(course) }
  const grants = clerk.roleIds.map((roleId) => collection('categoryGrants').where({ ...key, roleId })[0])
  return grants.some((grant) => !grant || grant.categoryIds.includes(course.categoryId2))
}

/** The courses that the user may study, the recommended ones first. */
export function offeredCourses(call: Caller): Readonly<Course>[] {
  const level = levelOf(call)
  return call
    .collection('courses')
    .all()
    .filter(
      (course) =>
        isVisibleTo(call, course) &&
        course.vip <= level &&
        isGranted(call, course) &&
        passedLessons(call, course.id).length,
    )
    .toSorted((one, other) => other.recommendNum - one.recommendNum || one.sort - other.sort)
}

/** A lesson of an offered course, or of one that a plan asks the user to study. */
export function offeredLesson(call: Caller, id: unknown): Readonly<Lesson> | undefined {
  const lesson = call.collection('lessons').find(id)
  if (lesson?.verifyStatus !== contentAudits.passed) return undefined
  const isAsked = call
    .collection('studyPlans')
    .all()
    .some(({ userIds, courseIds }) => userIds.includes(call.clerk.id) && courseIds.includes(lesson.categoryId3))
  return isAsked || offeredCourses(call).some(({ id: courseId }) => courseId === lesson.categoryId3)
    ? lesson
    : undefined
}
