import { openPlatform } from '@/common/apis'
import { withoutPageSize, type Page, type PageRequest } from '@/core/blocks'
import type { DateValue } from '@/core/helpers/dates'

export interface StudioComment {
  id: number
  course_name: string
  comment_info: string
  comment_time: DateValue | null
  nick_name: string
  /** 1 shown; nothing else is. */
  status: number
}

export interface Review {
  status: '0' | '1'
  /** Points for whoever wrote it. */
  safflowerNum: number | ''
}

export const loadComments = (query: { courseId: number | '' } & PageRequest) =>
  openPlatform.anyCode.post<Page<StudioComment>>('/studio/comment/list', withoutPageSize(query))
export const saveReview = (id: number, { status, safflowerNum }: Review) =>
  openPlatform.post('/studio/comment/update', { id, status, safflowerNum: Number(safflowerNum) })
