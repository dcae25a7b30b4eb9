import type { Page, PageRequest } from '@/core/blocks'
import { callApi, mapData, post, storeApi } from '@/core/request'

export interface ProvinceCount {
  /** As the map writes it: 内蒙古. */
  provinceName: string
  storeCount: number
}

export interface RankedStore {
  id: number
  storeName: string
  /** Of this month: before the photos were chosen, and after. */
  amount: number
  beforeAmount: number
  afterAmount: number
  /** Of all time. */
  totalAmount: number
  salesName?: string | null
  kefuName?: string | null
}

export interface RankingQuery {
  /** Empty for the whole country. */
  provinceName: string
}

export const loadStoreMap = () => callApi<ProvinceCount[] | null>(storeApi, post('sorvane/store/join/map', {}))

/** This month's income of each store, the highest first. */
export async function loadRanking({ provinceName, pageNumber, pageSize }: RankingQuery & PageRequest) {
  const result = await callApi<{ list: RankedStore[]; count: number } | null>(
    storeApi,
    post('sorvane/micro/erp/income/rank/listByMonth', { month: '', provinceName, page: pageNumber, size: pageSize }),
  )
  return mapData(result, (found): Page<RankedStore> => ({
    content: found?.list ?? [],
    totalElements: found?.count ?? 0,
  }))
}
