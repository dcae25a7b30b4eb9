import { storeApi } from '@/common/apis'
import { sentDates, type BoardQuery } from '../boardQuery'

type Stage = 'beginner' | 'refiner' | 'designer'

export interface ProductionRow extends Record<`${Stage}${'Planned' | 'Finished'}`, number> {
  /** A day, or a month. */
  date: string
  capacity: number
  booked: number
  free: number
  visited: number
  bookedRate: string | null
  visitedRate: string | null
}

export interface Production {
  list: ProductionRow[]
  total: ProductionRow
}

export const loadProduction = (query: BoardQuery) =>
  storeApi.post<Production | null>('sorvane/dataReport/getProductionData', {
    ...sentDates(query),
    channelIds: query.channelIds,
  })
