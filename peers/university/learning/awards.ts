import { remember } from '../../kernel/remember'
import { cents, sumOf, yuan } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import { isIn, type Period } from '../../figures/query'
import { examStates, resultOf } from '../exams/marking'
import { planProgress } from '../studyPlans/progress'

/** `type` of an award, as the pages label it. */
export const awardKinds = { visit: 0, lesson: 2, plan: 4, exam: 5 }

export interface Award {
  createTime: string
  type: number
  content: string
  credit: number
}

function findAwards(studio: Studio, userId: number): Award[] {
  const { collection } = studio
  const visits = collection('learnerDays')
    .where({ userId })
    .map(({ firstTime }) => ({ createTime: firstTime, type: awardKinds.visit, content: '', credit: 1 }))
  const lessons = collection('studies')
    .where({ userId })
    .flatMap(({ finishedTime, courseId }) => {
      const lesson = finishedTime ? collection('lessons').find(courseId) : undefined
      return lesson
        ? { createTime: finishedTime, type: awardKinds.lesson, content: lesson.courseName, credit: lesson.credit }
        : []
    })
  const plans = collection('studyPlans')
    .all()
    .filter(({ userIds }) => userIds.includes(userId))
    .flatMap((plan) => {
      const { finishedTime } = planProgress(studio, plan, userId)
      return finishedTime
        ? { createTime: finishedTime, type: awardKinds.plan, content: plan.title, credit: plan.credits }
        : []
    })
  const exams = collection('examUsers')
    .where({ userId })
    .flatMap((attempt) => {
      const { status } = resultOf(studio, attempt)
      const { examName, passCredit, notPassCredit } = collection('exams').find(attempt.examId)!
      const credit = { [examStates.passed]: passCredit, [examStates.failed]: notPassCredit }[status]
      return credit ? { createTime: attempt.submitTime, type: awardKinds.exam, content: examName, credit } : []
    })
  return [...visits, ...lessons, ...plans, ...exams]
    .filter(({ credit }) => credit)
    .toSorted((one, other) => (one.createTime < other.createTime ? 1 : -1))
}

/**
 * What someone has earned, the newest first. It follows from what they did, so nothing can be paid twice: a second report,
 * a second marking find the same award.
 */
export function awardsOf(studio: Studio, userId: number, period?: Period): readonly Award[] {
  const awards = remember(studio, `awards ${userId}`, () => findAwards(studio, userId))
  return period ? awards.filter(({ createTime }) => isIn(period, createTime)) : awards
}

export const creditsOf = (studio: Studio, userId: number, period?: Period) =>
  yuan(sumOf(awardsOf(studio, userId, period), ({ credit }) => cents(credit)))
