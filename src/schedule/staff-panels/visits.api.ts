import { erpApi } from '@/common/apis'
import { signedInUser } from '@/common/session'
import type { Page, PageRequest } from '@/core/blocks'
import { mapData } from '@/core/request'

/** Somebody of the store looked in on a shooting. */
export interface Visit {
  id: number
  orderNum: string
  customerName: string
  scenicName: string
  photographerStartDate: string
  clerkName: string
  visitTime: string
  visitRemark: string
}

export interface VisitQuery {
  queryParams: string
  clerkIds: number[]
  startTime: string
  endTime: string
}

const byServiceTime = 8

export async function loadVisits(query: VisitQuery & PageRequest) {
  const body = { ...query, storeId: signedInUser().storeId, timeType: byServiceTime }
  const result = await erpApi.post<{ page: Page<Visit>; orderCount: number }>('/arrange/getPhotoVisitInfo', body)
  return mapData(result, ({ page, orderCount }) => ({ ...page, orderCount }))
}

export function addVisit(visit: { photoId?: number | ''; visitTime: string; visitRemark: string }) {
  const { clerkId, clerkName } = signedInUser()
  return erpApi.post('/arrange/addPhotoVisit', { ...visit, clerkId, clerkName })
}
