import { allStores, isOperator, storesOf } from '../../common/organisation/access'
import { staffAtWork } from '../../common/organisation/presence'
import type { Store } from '../../common/organisation/records'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, groupBy, pageOf } from '../../kernel/lists'
import { cents, sumOf, yuan } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import type { Course } from '../courses/records'
import { passedLessons, studyOf } from '../courses/studies'
import { creditsOf } from '../learning/awards'
import { isVisibleTo } from '../sides'
import { coursesIn, minutes, newest, secondsOf, watchedRows } from './studied'

export const storeStudyPage = '/storeStudyRanking'
export const storeCreditPage = '/storeCreditRanking'
export const courseStudyPage = '/courseStudyStatistics'

export const staffIds = ({ collection }: Studio, storeId: number) =>
  new Set(staffAtWork({ collection }, { storeId }).map(({ id }) => id))

/** The stores that somebody may compare: the operator all, a leader those of the group. */
const comparedStores = (call: Call): readonly Readonly<Store>[] =>
  isOperator(call) ? allStores(call) : storesOf(call, call.clerk)

const studiesOfCourse = (call: Call, course: Readonly<Course>) => {
  const lessons = new Set(passedLessons(call, course.id).map(({ id }) => id))
  const people = isOperator(call)
    ? undefined
    : new Set(comparedStores(call).flatMap(({ id }) => [...staffIds(call, id)]))
  return studyOf(call, { lessons, people })
}

const gone = refuse('该课程不存在或已删除')

export const storeEndpoints = [
  route('post', 'university/count/storeStudyList', storeStudyPage, (call) => {
    const rows = comparedStores(call).map(({ id: storeId, name: storeName }) => {
      const studies = studyOf(call, { people: staffIds(call, storeId) })
      const courseNum = coursesIn(call, studies).length
      return { storeId, storeName, totalPeriod: minutes(secondsOf(studies)), courseNum }
    })
    const ranked = rows.toSorted((one, other) => other.totalPeriod - one.totalPeriod)
    return ok(pageOf(filterRows(ranked, call.body, { storeName: true }), call.body, 'list'))
  }),
  route('get', 'university/count/storeStudyDetail/:id', storeStudyPage, (call) => {
    const store = comparedStores(call).find(({ id }) => id === Number(call.params.id))
    return store
      ? ok(watchedRows(call, studyOf(call, { people: staffIds(call, store.id) })))
      : refuse('您没有访问该门店的权限')
  }),
  route('post', 'university/count/storeCreditList', storeCreditPage, (call) => {
    const rows = comparedStores(call).map(({ id, name: storeName }) => {
      const people = [...staffIds(call, id)]
      const totalCredit = yuan(sumOf(people, (userId) => cents(creditsOf(call, userId))))
      return { id, storeName, totalNum: people.length, totalCredit }
    })
    const ranked = rows.toSorted((one, other) => other.totalCredit - one.totalCredit)
    return ok(pageOf(filterRows(ranked, call.body, { storeName: true }), call.body, 'list'))
  }),
  route('post', 'university/count/courseList', courseStudyPage, (call) => {
    const courses = call
      .collection('courses')
      .all()
      .filter((course) => isVisibleTo(call, course))
      .toReversed()
    const found = filterRows(courses, call.body, { courseName: true })
    const page = pageOf(found, call.body, 'list')
    const list = page.list.map((course) => ({
      courseId: course.id,
      courseName: course.courseName,
      picUrl: course.picUrl,
      totalPeriod: minutes(sumOf(passedLessons(call, course.id), ({ totalPeriod }) => totalPeriod)),
      studyNum: new Set(studiesOfCourse(call, course).map(({ userId }) => userId)).size,
      createUser: call.collection('clerks').find(course.clerkId)?.name ?? '',
      createTime: course.createTime,
    }))
    return ok({ ...page, list })
  }),
  route('get', 'university/count/courseDetail/:id', courseStudyPage, (call) => {
    const course = call.collection('courses').find(call.params.id)
    if (!course || !isVisibleTo(call, course)) return gone
    const people = groupBy(studiesOfCourse(call, course), ({ userId }) => userId)
    return ok(
      [...people].map(([userId, studies]) => {
        const clerk = call.collection('clerks').find(userId)
        return {
          userId,
          userName: clerk?.name ?? '',
          storeName: call.collection('stores').find(clerk?.storeId)?.name ?? '',
          watchTime: minutes(secondsOf(studies)),
          lastTime: newest(studies.map((one) => one.lastTime)),
        }
      }),
    )
  }),
]
