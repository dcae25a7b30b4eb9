import { erpApi } from '@/common/apis'
import type { Page, PageRequest } from '@/core/blocks'
import { mapData } from '@/core/request'

/** A customer whose money isn't all consumed. The names are spelt as the service spells them. */
export interface PrepaidCustomer {
  storeName: string
  customerType: string
  chanelName: string
  customerName: string
  customerMobile: string
  customerBirthday: string
  /** The wedding date. */
  ecpectedDate: string
  totalAmount: number
  consumpAmount: number
  balance: number
  allGrowNum: number
  surplusGrowNum: number
  surplusType: string
  lastOrderCreateTime: string
  overOrderDay: number | ''
  lastPhotographerTime: string
  overPhotogarpherDay: number | ''
}

export interface PrepaidQuery {
  queryText: string
  timeType: number | ''
  startTime: string
  endTime: string
  amountType: number | ''
  minAmount: string
  maxAmount: string
  surplusType: string
}

type Sum =
  | `totalUnDigestion${'' | 'Order' | 'Member'}Amount`
  | `total${'Drainage' | 'Sale'}Amount`
  | `total${'' | 'Drainage' | 'Sale'}OrderCount`
  | 'totalMemberCount'

export const loadPrepaid = async (query: PrepaidQuery & PageRequest) =>
  mapData(
    await erpApi.post<{ title: Partial<Record<Sum, number>> | null; pages: Page<PrepaidCustomer> | null } | null>(
      'finance/getUnDigestionList',
      query,
    ),
    (data) => ({ content: [], totalElements: 0, ...data?.pages, title: data?.title }),
  )

export const exportPrepaid = (query: PrepaidQuery & PageRequest) =>
  erpApi.post<string>('finance/exportUnDigestions', query)
