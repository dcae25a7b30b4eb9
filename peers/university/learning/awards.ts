import { awardKinds, examStates } from '../../../facts/university'
import { isIn, type Period } from '../../figures/query'
import { cents, sumOf, yuan } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import { remember } from '../../kernel/remember'
import { resultOf, termsOf } from '../exams/marking'
import { planProgress } from '../study-plans/progress'

export interface Award {
  createTime: string
  type: number
  content: string
  credit: number
  /** The lesson, plan or exam. */
  sourceId: number
}

/** An award that no longer follows from the records. */
type KeptAward = Award & { id: number; userId: number }

declare module '../../kernel/records' {
  interface RecordKinds {
    keptAwards: KeptAward
  }
}

const isSame = (one: Award) => (other: Award) => one.type === other.type && one.sourceId === other.sourceId

const forVisits = ({ collection }: Studio, userId: number): Award[] =>
  collection('learnerDays')
    .where({ userId })
    .map(({ id, firstTime }) => ({
      createTime: firstTime,
      type: awardKinds.visit,
      content: '',
      credit: 1,
      sourceId: id,
    }))

const forLessons = ({ collection }: Studio, userId: number): Award[] =>
  collection('studies')
    .where({ userId })
    .flatMap(({ finishedTime, courseId, credit }) => {
      const lesson = finishedTime ? collection('lessons').find(courseId) : undefined
      if (!lesson) return []
      return {
        createTime: finishedTime,
        type: awardKinds.lesson,
        content: lesson.courseName,
        credit,
        sourceId: courseId,
      }
    })

const forPlans = (studio: Studio, userId: number): Award[] =>
  studio
    .collection('studyPlans')
    .all()
    .filter(({ userIds }) => userIds.includes(userId))
    .flatMap((plan) => {
      const { finishedTime } = planProgress(studio, plan, userId)
      if (!finishedTime) return []
      const { id: sourceId, title: content, credits: credit } = plan
      // who had watched everything before has finished it as it is made
      const createTime = finishedTime > plan.createTime ? finishedTime : plan.createTime
      return { createTime, type: awardKinds.plan, content, credit, sourceId }
    })

const forExams = (studio: Studio, userId: number): Award[] =>
  studio
    .collection('examUsers')
    .where({ userId })
    .flatMap((attempt) => {
      const { status } = resultOf(studio, attempt)
      const { examName } = studio.collection('exams').find(attempt.examId)!
      const { passCredit, notPassCredit } = termsOf(studio, attempt)
      const credits: Record<number, number> = { [examStates.passed]: passCredit, [examStates.failed]: notPassCredit }
      const credit = credits[status]
      if (!credit) return []
      return {
        createTime: attempt.submitTime,
        type: awardKinds.exam,
        content: examName,
        credit,
        sourceId: attempt.examId,
      }
    })

function findAwards(studio: Studio, userId: number): Award[] {
  const found = [forVisits, forLessons, forPlans, forExams].flatMap((find) => find(studio, userId))
  const kept = studio
    .collection('keptAwards')
    .where({ userId })
    .filter((award) => !found.some(isSame(award)))
  return [...found, ...kept]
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

/** A lesson, a plan or an exam goes, or a plan gets one more lesson: what people have earned stays theirs. */
export function keepAwards(studio: Studio, change: () => void) {
  const people = studio.collection('clerks').all()
  const earned = people.map(({ id: userId }) => ({ userId, awards: awardsOf(studio, userId) }))
  change()
  for (const { userId, awards } of earned) {
    const left = awardsOf(studio, userId)
    for (const award of awards)
      if (!left.some(isSame(award))) studio.collection('keptAwards').insert({ ...award, userId, id: undefined })
  }
}

export const creditsOf = (studio: Studio, userId: number, period?: Period) =>
  yuan(sumOf(awardsOf(studio, userId, period), ({ credit }) => cents(credit)))
