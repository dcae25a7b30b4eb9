import { openPlatform } from '@/common/apis'
import type { Page, PageRequest } from '@/core/blocks'
import { get, post } from '@/core/request'

/** A person, a store or a course with its figures. Each list has fields of its own. */
export interface Counted {
  userId?: number
  storeId?: number
  courseId?: number
  userName?: string
  storeName?: string
  courseName?: string
  picUrl?: string
  createUser?: string
  createTime?: string
  totalNum?: number
  haveNum?: number
  passNum?: number
  finishNum?: number
  userCredit?: number
  totalCredit?: number
  /** Minutes. */
  totalPeriod?: number
  courseNum?: number
  studyNum?: number
}

/** What stands behind a figure: an exam, an award, a plan, a course or somebody who watched one. */
export interface Detail {
  examName?: string
  examStartTime?: string
  examEndTime?: string
  score?: number | null
  status?: number
  createTime?: string
  type?: number
  content?: string
  credit?: number
  title?: string
  endTime?: string
  totalDays?: number
  progress?: number
  courseName?: string
  picUrl?: string
  lastTime?: string
  userName?: string
  storeName?: string
  /** Minutes. */
  watchTime?: number
}

export interface Dates {
  startDate: string
  endDate: string
}
export type StatisticsQuery = Partial<Record<'userName' | 'storeName' | 'courseName', string> & Dates>

const folder = '/university/count'
export const loadStatistics = (list: string, query: StatisticsQuery & PageRequest<'list'>) =>
  openPlatform.anyCode.post<Page<Counted, 'list'>>(`${folder}/${list}`, query)

/** Of a person in a period; without one, of whoever or whatever the statistics are about. */
export const loadDetails = (detail: string, id: number, period?: Dates) =>
  openPlatform.anyCode.send<Detail[]>(
    period ? post(`${folder}/${detail}`, { userId: id, ...period }) : get(`${folder}/${detail}/${id}`),
  )
