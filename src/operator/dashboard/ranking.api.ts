import { storeApi } from '@/common/apis'
import type { Page, PageRequest } from '@/core/blocks'
import { mapData } from '@/core/request'

/** The number of its stores stands beside the name, whatever the service calls it. */
interface ProvinceRow extends Record<string, unknown> {
  /** As the map writes it: 内蒙古. */
  provinceName: string
}
export interface ProvinceCount {
  provinceName: string
  storeCount: number
}
const countOf = (row: ProvinceRow) => {
  const [, count] = Object.entries(row).find(([name, value]) => !/id$/i.test(name) && Number(value) >= 0) ?? []
  return Number(row.storeCount ?? count ?? 0)
}

export interface RankedStore {
  id?: number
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

export const loadStoreMap = async () =>
  mapData(await storeApi.anyCode.post<ProvinceRow[] | null>('sorvane/store/join/map', {}), (provinces) =>
    provinces?.map((row): ProvinceCount => ({ provinceName: row.provinceName, storeCount: countOf(row) })),
  )

/** This month's income of each store, the highest first. */
export async function loadRanking({ provinceName, pageNumber, pageSize }: RankingQuery & PageRequest) {
  const result = await storeApi.anyCode.post<{ list: RankedStore[]; count: number } | null>(
    'sorvane/micro/erp/income/rank/listByMonth',
    { month: '', provinceName, page: pageNumber, size: pageSize },
  )
  return mapData(result, (found): Page<RankedStore> => ({
    content: found?.list ?? [],
    totalElements: found?.count ?? 0,
  }))
}
