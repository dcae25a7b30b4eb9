import { marketingExports, marketing } from '@/common/apis'
import type { Page, PageRequest } from '@/core/blocks'
import { mapData } from '@/core/request'
import { exchangeStates } from './signUp'

const { toFetch, fetched } = exchangeStates.codes

/** A gift that a customer has earned by inviting friends. */
export interface EarnedGift {
  id: number
  name: string
  phone: string
  productName: string
  /** So many friends it took, and so many the customer has invited. */
  inviterPersonNum: number
  allInviterPerson: number
  /** One of `exchangeStates`. */
  exchangeStatus: number
  receiveTime: string
  /** Who handed it over. */
  clerkName: string
}

export interface ExchangeQuery {
  searchParams: string
  productId: string
  /** Of the good. */
  name: string
  exchangeStatus: string
  clerkId: number | ''
}

export const loadExchanges = async (query: ExchangeQuery & PageRequest) =>
  mapData(
    await marketing.post<Page<EarnedGift, 'list'> | null>('/renren-fast/jia/activity/exchangeList', query, {
      fields: { inviterPersonNum: 'number' },
    }),
    (page) => ({
      // whatever isn't fetched is still to come
      content: (page?.list ?? []).map((gift) => ({
        ...gift,
        exchangeStatus: exchangeStates.is(gift.exchangeStatus, 'fetched') ? fetched : toFetch,
      })),
      totalElements: page?.total ?? 0,
    }),
  )

/** The service wants all fields here, the empty ones too. */
export const exportExchanges = (query: ExchangeQuery & PageRequest) =>
  marketingExports.post<Blob>('/renren-fast/jia/table/exportProductList', query, { responseType: 'blob' })
