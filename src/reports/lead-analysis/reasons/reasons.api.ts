import { crmApi } from '@/common/apis'
import { signedInUser } from '@/common/session'
import { formatDate, momentPattern, period } from '@/core/helpers/dates'
import type { LeadQuery } from '../analysis.api'

export interface ReasonQuery extends Required<Pick<LeadQuery, 'storeId' | 'channelIdList' | 'shotTypeList'>> {
  startTime: string
  endTime: string
}

/** Today; the service is told the midnight after it. */
export const blankQuery = (): ReasonQuery => ({
  storeId: signedInUser().storeId,
  startTime: formatDate(period('day')[0], momentPattern),
  endTime: formatDate(period('day', 1)[0], momentPattern),
  channelIdList: [],
  shotTypeList: [],
})

export interface Reason {
  reasonName: string
  customerNum: number
  /** Who gave it. */
  clerkDataAnalyseList?: { id: number; clerkName: string; customerNum: number }[] | null
}

type Kind = 'invalid' | 'loss' | 'uncertain'

/** Why customers were marked as invalid or lost, or went without a booking. */
export type LeadReasons = { totalReasonCustomerNum: number } & Record<`${Kind}CustomerNum`, number> &
  Record<`${Kind}CustomerReasonList`, Reason[] | null>

export interface StaffReasonRow extends Record<`${Kind}CustomerNum`, number> {
  id?: number
  clerkName: string
  customerNum: number
}

/** -1 sorts upwards. */
export interface StaffSort {
  sortBy?: string
  sortDirection?: 1 | -1
}

const bodyOf = (query: ReasonQuery) => ({
  ...query,
  timeType: 0,
  times: query.startTime ? [query.startTime, query.endTime] : [],
})

export const loadReasons = (query: ReasonQuery) =>
  crmApi.anyCode.post<LeadReasons | null>('/analyse/reason/list/customer', bodyOf(query))

export const loadStaffReasons = (query: ReasonQuery, sort: StaffSort) =>
  crmApi.anyCode.post<StaffReasonRow[] | null>('/analyse/clerk/list/reason', { ...bodyOf(query), ...sort })

export const exportStaffReasons = (query: ReasonQuery) =>
  crmApi.post<Blob>('/analyse/clerk/list/reason/export', bodyOf(query), { responseType: 'blob' })
