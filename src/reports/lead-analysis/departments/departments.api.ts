import { crmApi } from '@/common/apis'
import { signedInUser } from '@/common/session'
import { formatDate, momentPattern, period } from '@/core/helpers/dates'
import { mapData } from '@/core/request'
import { withMarks, type LeadQuery } from '../analysis.api'

interface DepartmentQuery extends Required<Pick<LeadQuery, 'storeId' | 'clerkIdList' | 'shotTypeList'>> {
  startTime: string
  endTime: string
}

/** This month; the service is told the midnight after it. */
export const blankQuery = (): DepartmentQuery => ({
  storeId: signedInUser().storeId,
  startTime: formatDate(period('month')[0], momentPattern),
  endTime: formatDate(period('month', 1)[0], momentPattern),
  clerkIdList: [],
  shotTypeList: [],
})

/** The other fields are those of the service's columns. */
export interface DepartmentRow extends Record<string, string | number | null> {
  clerkName: string
  departmentName: string
}

const bodyOf = (query: DepartmentQuery) => ({
  ...query,
  timeType: '0',
  times: query.startTime ? [query.startTime, query.endTime] : [],
})

export const loadDepartments = async (query: DepartmentQuery) =>
  mapData(await crmApi.anyCode.post<DepartmentRow[] | null>('/analyse/clerk/list/total', bodyOf(query)), withMarks)

export const exportDepartments = (query: DepartmentQuery) =>
  crmApi.post<Blob>('/analyse/clerk/list/total/export', bodyOf(query), { responseType: 'blob' })
