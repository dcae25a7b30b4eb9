import { storeApi } from '@/common/apis'
import type { Page, PageRequest } from '@/core/blocks'
import type { StaffMember, StaffQuery } from '../staff/staff.api'

export interface Rating {
  /** The customer. */
  userName: string
  /** The package. */
  seryName: string
  average: number
  commentTime: string
}

export const loadRatedStaff = (query: Partial<StaffQuery> & PageRequest) =>
  storeApi.anyCode.post<Page<StaffMember>>('sorvane/storeClerk', query)

export const deleteRatedPerson = ({ id }: StaffMember) => storeApi.del(`sorvane/storeClerk/${id}`)

export const loadRatings = (clerkId: number, page: PageRequest, service = storeApi) =>
  service.anyCode.post<Page<Rating>>('sorvane/StoreClerk/findComment', { clerkId, ...page })
