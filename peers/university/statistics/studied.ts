import { groupBy } from '../../kernel/lists'
import { sumOf } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import type { Course, Study } from '../courses/records'

export const minutes = (seconds: number) => Math.floor(seconds / 60)
export const secondsOf = (studies: readonly Readonly<Study>[]) => sumOf(studies, ({ seconds }) => seconds)
export const newest = (times: string[]) => times.reduce((one, other) => (one > other ? one : other), '')

/** The courses that were studied, each with what was watched of it; the last one watched comes first. */
export function coursesIn({ collection }: Studio, studies: readonly Readonly<Study>[]) {
  const byCourse = groupBy(studies, ({ courseId }) => collection('lessons').find(courseId)?.categoryId3)
  return [...byCourse]
    .flatMap(([id, own]): { course: Readonly<Course>; studies: Readonly<Study>[]; lastTime: string }[] => {
      const course = collection('courses').find(id)
      return course ? [{ course, studies: own, lastTime: newest(own.map((one) => one.lastTime)) }] : []
    })
    .toSorted((one, other) => (one.lastTime < other.lastTime ? 1 : -1))
}

/** As the lists of courses that somebody watched show them. */
export const watchedRows = (studio: Studio, studies: readonly Readonly<Study>[]) =>
  coursesIn(studio, studies).map(({ course: { courseName, picUrl }, lastTime }) => ({ courseName, picUrl, lastTime }))
