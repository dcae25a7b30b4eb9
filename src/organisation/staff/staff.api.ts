import { storeApi } from '@/common/apis'
import type { staffStates } from '@/common/staff'
import type { CodeOf, Page, PageRequest } from '@/core/blocks'
import type { Place } from '../organisation-panel/nodes'

/** The list of ratings tells neither store nor post. */
export interface StaffMember {
  id: number
  storeId?: number
  headUrl: string | null
  name: string
  /** The mobile number. */
  account: string
  departmentName?: string
  rolesData: { roleName: string }[] | null
  /** 1: head of the department. */
  isManager?: number
  /** One of `staffStates`. */
  status: number
  /** Of the customers' ratings. */
  average?: number
  createTime: string
}

export interface StaffQuery extends Place {
  /** Part of a name or a mobile number. */
  searchParam: string
  status: '' | CodeOf<typeof staffStates>
}

export const loadStaff = (query: Partial<StaffQuery> & PageRequest) =>
  storeApi.post<Page<StaffMember>>('sorvane/StoreClerk/list', query)

export const deletePerson = ({ id, storeId }: StaffMember) => storeApi.del(`sorvane/StoreClerk/delete/${id}/${storeId}`)
