import { storeApi } from '@/common/apis'
import { mapData } from '@/core/request'
import { sentDates, type BoardQuery } from '../boardQuery'

/** A part of a sum. */
export interface Ratio {
  name: string
  total: number
  /** In percent. */
  rate: number
  /** Of a part that divides further. */
  id?: number | string | null
}

export interface Ratios {
  ratioList: Ratio[] | null
  total: number
}

export type RatioPath = 'getIncomeRatio' | 'getCustomerRatio'

/** With the `id` of a part, what that divides into. */
export async function loadRatios(path: RatioPath, query: BoardQuery, incomeType: string, id?: Ratio['id']) {
  const { startDate: startTime, endDate: endTime } = sentDates(query)
  const sent = { startTime, endTime, incomeType, ...(hasParts({ id }) && { id }) }
  return mapData(
    await storeApi.post<Ratios | null>(`sorvane/dataReport/v2/${path}`, sent),
    (found) => found && { list: found.ratioList, total: found.total },
  )
}

export const hasParts = (ratio?: Pick<Ratio, 'id'>) => (ratio?.id ?? '') !== ''
