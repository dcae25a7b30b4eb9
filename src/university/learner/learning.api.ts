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

const call = <T>(path: string, query?: Record<string, string | number>) =>
  openPlatform.get<T>(`universityApi/${path}`, query)

export const loadOwnRecords = () => call<OwnRecord[]>('user/findLearningRecord')
export const loadRecordsOf = (userId: number) => call<LearningRecord[]>(`user/findLearningRecordByuserId/${userId}`)
export const loadCommentsOf = (userId: number) => call<LearnerComment[]>(`user/findCourseComment/${userId}`)
export const loadMonthCredits = () => call<OwnCredits>('user/findCreditMonthTotal')
export const loadAllCredits = () => call<Omit<OwnCredits, 'creditTotal'>>('user/findCreditTotal')
