import { contentAudits } from '../../../facts/content'
import type { FeedEntry, OwnFigures, StudyRank } from '../../../src/university/learner/home/home.api'
import type {
  CreditRank,
  LearnerComment,
  LearningRecord,
  OwnRecord,
} from '../../../src/university/learner/learning.api'
import { dayAfter, today } from '../../kernel/days'
import { ok, route, type Call } from '../../kernel/endpoint'
import { groupBy, pageOf } from '../../kernel/lists'
import { sumOf } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import type { Lesson } from '../courses/records'
import { noteVisit, progressOf, studyOf } from '../courses/studies'
import { learnersOf } from '../learners'
import { awardsOf, creditsOf } from './awards'
import { interestIn } from './courses'
import { learnerPage } from './menu'

const kindOf = ({ collection }: Studio, { categoryId3 }: Readonly<Lesson>) =>
  (Number(collection('courses').find(categoryId3)?.courseType ?? 1) - 1) as LearningRecord['type']

/** What somebody has studied, the last lesson first. */
function recordsOf(studio: Studio, userId: number): (OwnRecord & LearningRecord)[] {
  const byLesson = groupBy(studyOf(studio, { people: new Set([userId]) }), ({ courseId }) => courseId)
  return [...byLesson]
    .flatMap(([id, studies]) => {
      const lesson = studio.collection('lessons').find(id)
      if (!lesson) return []
      const { courseName, courseDetail, picUrl } = lesson
      const { seconds, percent } = progressOf(studio, userId, lesson)
      return {
        courseId: id,
        courseName,
        courseDetail,
        picUrl,
        type: kindOf(studio, lesson),
        ...interestIn(studio, lesson),
        watchTime: seconds,
        courseProgress: percent,
        lastTime: studies.map(({ lastTime }) => lastTime).reduce((one, other) => (one > other ? one : other)),
      }
    })
    .toSorted((one, other) => (one.lastTime < other.lastTime ? 1 : -1))
}

/** Colleagues see what each other learn, and nobody else does. */
const colleague = (call: Call) => learnersOf(call).find(({ userId }) => userId === Number(call.params.id))

const thisMonth = () => ({ from: `${today().slice(0, 7)}-01`, until: '' })
function creditRanking(call: Call, period?: ReturnType<typeof thisMonth>) {
  const list = learnersOf(call)
    .map(({ userId, userName }) => {
      const headUrl = call.collection('clerks').find(userId)?.headUrl ?? ''
      return { userId, userName, headUrl, creditTotal: creditsOf(call, userId, period) }
    })
    .filter(({ creditTotal }) => creditTotal)
    .toSorted((one, other) => other.creditTotal - one.creditTotal)
    .map((row, place): CreditRank => ({ ...row, rankNum: place + 1 }))
  return { rankNum: list.find(({ userId }) => userId === call.clerk.id)?.rankNum ?? ('' as const), list }
}

export const recordEndpoints = [
  route('get', 'universityApi/user/findLearningRecord', learnerPage, (call) => ok(recordsOf(call, call.clerk.id))),
  route('get', 'universityApi/user/findLearningRecordByuserId/:id', learnerPage, (call) => {
    const person = colleague(call)
    return ok(person ? recordsOf(call, person.userId) : [])
  }),
  route('get', 'universityApi/user/findCourseComment/:id', learnerPage, (call) => {
    const person = colleague(call)
    const said = person
      ? call.collection('courseComments').where({ userId: person.userId, verifyStatus: contentAudits.passed })
      : []
    return ok(
      said.toReversed().flatMap(({ courseId, comment, createTime }): LearnerComment[] => {
        const lesson = call.collection('lessons').find(courseId)
        return lesson
          ? [{ courseId, courseName: lesson.courseName, comment, createTime, ...interestIn(call, lesson) }]
          : []
      }),
    )
  }),
  route('get', 'universityApi/user/LearningRecordList', learnerPage, (call) => {
    const people = new Map(learnersOf(call).map((person) => [person.userId, person]))
    const studies = studyOf(call, { people: new Set(people.keys()) })
      .filter(({ courseId }) => call.collection('lessons').find(courseId))
      .toSorted((one, other) => (one.lastTime < other.lastTime ? 1 : -1))
    const page = pageOf(studies, call.query, 'list')
    const list = page.list.map(({ userId, courseId, lastTime }): FeedEntry => {
      const lesson = call.collection('lessons').find(courseId)!
      return {
        courseId,
        courseName: lesson.courseName,
        lastTime,
        type: kindOf(call, lesson),
        userName: people.get(userId)!.userName,
        headUel: call.collection('clerks').find(userId)?.headUrl ?? '',
        ...interestIn(call, lesson),
      }
    })
    return ok({ ...page, list })
  }),

  route('get', 'universityApi/period/getUserPeriodCreditCount', learnerPage, (call) => {
    noteVisit(call, call.clerk.id)
    const seconds = sumOf(studyOf(call, { people: new Set([call.clerk.id]) }), (study) => study.seconds)
    const totalPeriod = Math.round(seconds / 360) / 10
    return ok({ totalPeriod, totalCredit: creditsOf(call, call.clerk.id) } satisfies OwnFigures)
  }),
  /** Of the last thirty days: a morning's ranking would be empty. */
  route('get', 'universityApi/period/totalPeriod', learnerPage, (call) => {
    const period = { from: dayAfter(-29), until: '' }
    const rows = learnersOf(call).flatMap(({ userId, userName }): StudyRank[] => {
      const seconds = sumOf(studyOf(call, { people: new Set([userId]), period }), (study) => study.seconds)
      const headUrl = call.collection('clerks').find(userId)?.headUrl ?? ''
      return seconds >= 60 ? [{ userId, username: userName, headUrl, todayperiod: Math.floor(seconds / 60) }] : []
    })
    return ok(rows.toSorted((one, other) => other.todayperiod - one.todayperiod).slice(0, 12))
  }),

  route('get', 'universityApi/user/findCreditMonthTotal', learnerPage, (call) =>
    ok({ creditTotal: creditsOf(call, call.clerk.id, thisMonth()), ...creditRanking(call, thisMonth()) }),
  ),
  route('get', 'universityApi/user/findCreditTotal', learnerPage, (call) => ok(creditRanking(call))),
  route('get', 'universityApi/user/findCreditRecordTotal', learnerPage, (call) => ok(creditsOf(call, call.clerk.id))),
  route('get', 'universityApi/user/findCreditRecordDetail', learnerPage, (call) =>
    ok([...awardsOf(call, call.clerk.id)]),
  ),
]
