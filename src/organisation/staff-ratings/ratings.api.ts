import type { Page, PageRequest } from '@/core/blocks'
import { callApi, post, storeApi } from '@/core/request'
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
  callApi<Page<StaffMember>>(storeApi, post('sorvane/storeClerk', query))

export const deleteRatedPerson = ({ id }: StaffMember) =>
  callApi(storeApi, { method: 'delete', url: `sorvane/storeClerk/${id}` })

export const loadRatings = (clerkId: number, page: PageRequest, service = storeApi) =>
  callApi<Page<Rating>>(service, post('sorvane/StoreClerk/findComment', { clerkId, ...page }))
