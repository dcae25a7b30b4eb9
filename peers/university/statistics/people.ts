import { examStates } from '../../../facts/university'
import { isIn, periodOf, type Period } from '../../figures/query'
import { daysBetween, dayOf } from '../../kernel/days'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, pageOf } from '../../kernel/lists'
import type { Studio } from '../../kernel/records'
import { studyOf } from '../courses/studies'
import { resultOf } from '../exams/marking'
import { learnersOf } from '../learners'
import { awardsOf, creditsOf } from '../learning/awards'
import { lastDayOf, planProgress, planState } from '../study-plans/progress'
import { coursesIn, minutes, secondsOf, watchedRows } from './studied'

/** The manager's one statement, which has all four. */
export const statementPage = '/staffStatement'

const examsOf = (studio: Studio, userId: number, period: Period) =>
  studio
    .collection('examUsers')
    .where({ userId })
    .flatMap((attempt) => {
      const exam = studio.collection('exams').find(attempt.examId)!
      return isIn(period, exam.validStartTime) ? { exam, ...resultOf(studio, attempt) } : []
    })

const plansOf = (studio: Studio, userId: number, period: Period) =>
  studio
    .collection('studyPlans')
    .all()
    .filter(({ userIds, createTime }) => userIds.includes(userId) && isIn(period, createTime))
    .map((plan) => ({ plan, progress: planProgress(studio, plan, userId) }))

const studiesOf = (studio: Studio, userId: number, period: Period) =>
  studyOf(studio, { people: new Set([userId]), period })

/** What is counted of a person, and what stands behind it. */
interface Statistic {
  /** The statistic's own screen. */
  page: string
  list: string
  detail: string
  count: (studio: Studio, userId: number, period: Period) => Record<string, number>
  rows: (studio: Studio, userId: number, period: Period) => object[]
  /** The figure by which people are ranked. */
  rankedBy?: string
}

const statistics: Statistic[] = [
  {
    page: '/userExamStatistics',
    list: 'userExamList',
    detail: 'userExamDetail',
    count(...of) {
      const exams = examsOf(...of)
      return {
        totalNum: exams.length,
        haveNum: exams.filter(({ status }) => status !== examStates.notTaken).length,
        passNum: exams.filter(({ status }) => status === examStates.passed).length,
      }
    },
    rows: (...of) =>
      examsOf(...of).map(({ exam, status, score }) => ({
        examName: exam.examName,
        examStartTime: exam.validStartTime,
        examEndTime: exam.validEndTime,
        status,
        score,
      })),
  },
  {
    page: '/userCreditRanking',
    list: 'userCreditList',
    detail: 'userCreditDetail',
    rankedBy: 'userCredit',
    count: (...of) => ({ userCredit: creditsOf(...of) }),
    rows: (...of) => [...awardsOf(...of)],
  },
  {
    page: '/userPlanStatistics',
    list: 'userPlanList',
    detail: 'userPlanDetail',
    count(...of) {
      const plans = plansOf(...of)
      return { totalNum: plans.length, finishNum: plans.filter(({ progress }) => progress.finishedTime).length }
    },
    rows: (...of) =>
      plansOf(...of).map(({ plan, progress }) => ({
        title: plan.title,
        endTime: lastDayOf(plan),
        totalDays: daysBetween(dayOf(plan.createTime), lastDayOf(plan)).length,
        progress: progress.percent,
        status: planState(progress, plan),
      })),
  },
  {
    page: '/userStudyRanking',
    list: 'userStudyList',
    detail: 'userStudyDetail',
    rankedBy: 'totalPeriod',
    count(...of) {
      const studies = studiesOf(...of)
      return { totalPeriod: minutes(secondsOf(studies)), courseNum: coursesIn(of[0], studies).length }
    },
    rows: (...of) => watchedRows(of[0], studiesOf(...of)),
  },
]

function details(call: Call, { rows }: Statistic, userId: unknown, period: Period) {
  const person = learnersOf(call).find((one) => one.userId === Number(userId))
  return person ? ok(rows(call, person.userId, period)) : refuse('该员工不存在或已离职')
}

export const peopleEndpoints = statistics.flatMap((statistic) => {
  const { page, list, detail, count, rankedBy } = statistic
  return [
    route('post', `university/count/${list}`, [page, statementPage], (call) => {
      const period = periodOf(call.body)
      const people = filterRows(learnersOf(call), call.body, { userName: true })
      const rows = people.map(({ userId, userName }) => ({ userId, userName, ...count(call, userId, period) }))
      const figure = (row: object) => (row as Record<string, number>)[rankedBy!]!
      if (rankedBy) rows.sort((one, other) => figure(other) - figure(one))
      return ok(pageOf(rows, call.body, 'list'))
    }),
    route('post', `university/count/${detail}`, statementPage, (call) =>
      details(call, statistic, call.body.userId, periodOf(call.body)),
    ),
    route('get', `university/count/${detail}/:id`, page, (call) =>
      details(call, statistic, call.params.id, periodOf({})),
    ),
  ]
})
