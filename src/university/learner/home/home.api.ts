import { openPlatform } from '@/common/apis'
import { signedInUser } from '@/common/session'
import type { LessonType } from '../../codes'

export interface OwnFigures {
  /** Hours. */
  totalPeriod: number
  totalCredit: number
}
export interface StudyRank {
  userId: number
  headUrl: string
  username: string
  /** Minutes. */
  todayperiod: number
}
/** Somebody is learning. */
export interface FeedEntry {
  userName: string
  headUel: string
  lastTime: string
  type: LessonType
  courseId: number
  courseName: string
  studyNum: number
  commentNum: number
}

const call = <T>(path: string, query?: Record<string, string | number>) =>
  openPlatform.with({ heedsNoCode: 'shown' }).get<T>(`universityApi/${path}`, query)

export const loadOwnFigures = () => call<OwnFigures>('period/getUserPeriodCreditCount')
export const loadStudyRanking = () => call<StudyRank[]>('period/totalPeriod', { storeId: signedInUser().storeId })
export const loadFeed = (pageNum: number) =>
  call<{ list: FeedEntry[] | null }>('user/LearningRecordList', { pageNum, pageSize: 10 })
