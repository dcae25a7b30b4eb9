import { storeApi } from '@/common/apis'
import { staffStates } from '../staffStates'

export interface StaffRow {
  id: number
  name: string
  /** The phone number that is the sign-in account too. */
  account: string
  departmentId: number
  departmentName: string
}

interface StaffQuery {
  storeId: number
  /** Name or phone. */
  searchParam: string
  departmentId: number | ''
}

/** Everyone at work in a store who meets the query. */
export const findStaff = (query: StaffQuery) =>
  storeApi.post<{ content: StaffRow[] }>('sorvane/StoreClerk/list', {
    ...query,
    roleId: '',
    pageNumber: 1,
    pageSize: 9999,
    status: staffStates.codes.atWork,
  })
