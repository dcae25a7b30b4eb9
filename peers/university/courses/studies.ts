import { contentAudits } from '../../../facts/content'
import { isDayIn, type Period } from '../../figures/query'
import { dayOf, today } from '../../kernel/days'
import { momentText } from '../../kernel/moments'
import { sumOf } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import type { Lesson, Study } from './records'

/** What these people watched of these lessons; without a condition it is everybody, everything, always. */
export function studyOf(
  { collection }: Studio,
  { people, lessons, period }: { people?: ReadonlySet<number>; lessons?: ReadonlySet<number>; period?: Period } = {},
): Readonly<Study>[] {
  const studies =
    people && people.size < 9
      ? [...people].flatMap((userId) => collection('studies').where({ userId }))
      : collection('studies').all()
  return studies.filter(
    ({ userId, courseId, day }) =>
      (!people || people.has(userId)) && (!lessons || lessons.has(courseId)) && (!period || isDayIn(period, day)),
  )
}

/** What learners see of a course: the lessons that were passed, in their order. */
export const passedLessons = ({ collection }: Studio, courseId: number): Readonly<Lesson>[] =>
  collection('lessons')
    .where({ categoryId3: courseId, verifyStatus: contentAudits.passed })
    .toSorted((one, other) => one.sort - other.sort)

/** How far someone has come in a lesson. */
export interface Progress {
  seconds: number
  percent: number
  /** Empty until the lesson was watched to its end. */
  finishedTime: string
}

export function progressOf({ collection }: Studio, userId: number, lesson: Readonly<Lesson>): Progress {
  const studies = collection('studies').where({ userId, courseId: lesson.id })
  const seconds = sumOf(studies, (one) => one.seconds)
  const finishedTime = studies.find((one) => one.finishedTime)?.finishedTime ?? ''
  const part = lesson.totalPeriod ? Math.floor((seconds * 100) / lesson.totalPeriod) : 0
  return { seconds, percent: finishedTime ? 100 : Math.min(part, 99), finishedTime }
}

/** Whoever comes to learn has come from this moment on. */
export function noteVisit({ collection }: Studio, userId: number) {
  const key = { userId, day: today() }
  const [known] = collection('learnerDays').where(key)
  return known ?? collection('learnerDays').insert({ ...key, firstTime: momentText() })
}

/** Whoever opens a lesson sees it play at once. */
export const noteOpened = ({ collection }: Studio, userId: number, { id: courseId }: Readonly<Lesson>) =>
  collection('playbacks').upsert({ userId, courseId }, { since: momentText() })

/** Players run films at up to twice their speed. */
const speed = 2
const playableSince = (moment: string) => Math.ceil((Date.parse(momentText()) - Date.parse(moment)) / 1000) * speed
/** A film's end is reached a little before its last second. */
const watchedPart = 0.9

/**
 * A player tells where it stands. Only what lies behind the furthest position counts, and never more than can have been
 * watched since the lesson was opened, or in all of today: a second time, a second window or a leap to the end bring nothing.
 */
export function noteWatched(
  studio: Studio,
  userId: number,
  lesson: Readonly<Lesson>,
  { position, isAtEnd }: { position: number; isAtEnd: boolean },
) {
  const { collection } = studio
  const now = momentText()
  const own = { userId, courseId: lesson.id }
  const [visit] = collection('learnerDays').where({ userId, day: dayOf(now) })
  const since = collection('playbacks').where(own)[0]?.since ?? visit?.firstTime ?? now
  collection('playbacks').upsert(own, { since: now })
  const watchedToday = sumOf(collection('studies').where({ userId, day: dayOf(now) }), ({ seconds }) => seconds)
  // a film may have begun before midnight
  const possible = Math.min(playableSince(since), playableSince(visit?.firstTime ?? since) - watchedToday)
  noteVisit(studio, userId)

  const before = progressOf(studio, userId, lesson)
  const grown = Math.max(0, Math.min(position - before.seconds, possible))
  if (!before.seconds && !grown) return // it was only opened
  const isFinished = isAtEnd && !before.finishedTime && before.seconds + grown >= position * watchedPart
  const key = { ...own, day: dayOf(now) }
  const today = collection('studies').where(key)[0]
  collection('studies').upsert(key, {
    seconds: (today?.seconds ?? 0) + grown,
    finishedTime: isFinished ? now : (today?.finishedTime ?? ''),
    credit: isFinished ? lesson.credit : (today?.credit ?? 0),
    lastTime: now,
  })
}
