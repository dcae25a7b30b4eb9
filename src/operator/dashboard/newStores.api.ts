import type { PageRequest } from '@/core/blocks'
import { operatorDepartments } from '@facts/codes'
import { blankReport, loadReport } from '../reports/reports.api'

export interface NewStoreQuery {
  departmentId: number
  saleUserId: number | ''
}

export interface NewStore {
  id: number
  storeName: string
  address: string
  detailAddress: string
  telephone: string
  registTime: string
  departmentName: string
  saleUserName: string
}

/** The stores that have joined today. One that nobody has won belongs to all sales departments, and to none of them. */
export const loadNewStores = ({ departmentId, ...query }: NewStoreQuery & PageRequest) =>
  loadReport<NewStore>('findNewStoreInfo', {
    ...blankReport(),
    ...query,
    ...(departmentId !== operatorDepartments.sales && { departmentId }),
  })
