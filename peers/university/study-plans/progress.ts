import { planStates } from '../../../facts/university'
import { dayOf } from '../../kernel/days'
import { momentText } from '../../kernel/moments'
import { sumOf } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import { passedLessons, progressOf, type Progress } from '../courses/studies'
import type { StudyPlan } from './records'

export const lastDayOf = ({ endTimestamp }: Pick<StudyPlan, 'endTimestamp'>) =>
  dayOf(momentText(new Date(endTimestamp)))
const endOf = (day: string) => `${day} 23:59:59`

/** The lessons of a plan's courses, in their order. Those that came after its end are nothing to it. */
export const lessonsOf = (studio: Studio, plan: Readonly<StudyPlan>) =>
  plan.courseIds
    .flatMap((courseId) => passedLessons(studio, courseId))
    .filter(({ createTime }) => createTime <= endOf(plan.extendedTo || lastDayOf(plan)))

/** Several lessons or people as one: finished with the last of them. */
export function together(parts: readonly Progress[]): Progress {
  const isFinished = parts.length > 0 && parts.every(({ finishedTime }) => finishedTime)
  return {
    seconds: sumOf(parts, ({ seconds }) => seconds),
    percent: Math.round(sumOf(parts, ({ percent }) => percent) / (parts.length || 1)),
    finishedTime: isFinished
      ? parts
          .map(({ finishedTime }) => finishedTime)
          .toSorted()
          .at(-1)!
      : '',
  }
}

/** How far someone has come in a plan. */
export const planProgress = (studio: Studio, plan: Readonly<StudyPlan>, userId: number) =>
  together(lessonsOf(studio, plan).map((lesson) => progressOf(studio, userId, lesson)))

/** `planStatus`: of a plan, of one of its people, or of one of their lessons. */
export function planState({ seconds, finishedTime }: Progress, plan: Readonly<StudyPlan>) {
  const end = endOf(lastDayOf(plan))
  if (!finishedTime) {
    if (momentText() <= end) return seconds ? planStates.begun : planStates.untouched
    return plan.extendedTo ? planStates.extended : planStates.overdue
  }
  if (finishedTime <= end) return planStates.done
  return plan.extendedTo && finishedTime <= endOf(plan.extendedTo) ? planStates.doneExtended : planStates.doneLate
}
