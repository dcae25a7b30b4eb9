import { openPlatform } from '@/common/apis'
import type { LessonType } from '../codes'

interface StudiedLesson {
  courseId: number
  courseName: string
  lastTime: string
}
/** A lesson that the learner has studied. */
export interface OwnRecord extends StudiedLesson {
  courseDetail: string
  picUrl: string
  /** Seconds. */
  watchTime: number | null
  /** Percent. */
  courseProgress: number
}
/** A lesson that a colleague has studied. */
export interface LearningRecord extends StudiedLesson {
  type: LessonType
  studyNum: number
  commentNum: number
}

/** What a learner said of a lesson. */
export interface LearnerComment {
  createTime: string
  courseId: number
  courseName: string
  comment: string
  studyNum: number
  commentNum: number
}

export interface CreditRank {
  userId?: number
  headUrl: string
  userName: string
  creditTotal: number
  rankNum: number
}
interface OwnCredits {
  creditTotal: number
  /** Empty where the learner has no place. */
  rankNum: number | ''
  list: CreditRank[]
}

const path = 'universityApi/user'
export const loadOwnRecords = () =>
  openPlatform.get<OwnRecord[]>(`${path}/findLearningRecord`, undefined, { mayBeNone: true })
/** Of what others have learned; who has nothing yet may get an empty list under any code. */
const others = openPlatform.with({ heedsNoCode: 'shown' })
export const loadRecordsOf = (userId: number) =>
  others.get<LearningRecord[]>(`${path}/findLearningRecordByuserId/${userId}`)
export const loadCommentsOf = (userId: number) => others.get<LearnerComment[]>(`${path}/findCourseComment/${userId}`)
export const loadMonthCredits = () =>
  openPlatform.get<OwnCredits>(`${path}/findCreditMonthTotal`, undefined, { mayBeNone: true })
export const loadAllCredits = () => openPlatform.anyCode.get<Omit<OwnCredits, 'creditTotal'>>(`${path}/findCreditTotal`)
