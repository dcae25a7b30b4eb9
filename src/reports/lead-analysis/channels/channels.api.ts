import { crmApi } from '@/common/apis'
import type { PeriodChoice } from '@/common/reports'
import { signedInUser } from '@/common/session'
import { mapData } from '@/core/request'
import { cycleChips, sentCycle } from '../../cycles'
import { withMarks, type LeadQuery } from '../analysis.api'

export interface ChannelQuery extends Required<Omit<LeadQuery, 'clerkIdList'>> {
  period: PeriodChoice
}

export const blankQuery = (): ChannelQuery => ({
  storeId: signedInUser().storeId,
  period: { choice: 'today' satisfies keyof typeof cycleChips, start: '', end: '' },
  channelIdList: [],
  intentionDegreeList: [],
  shotTypeList: [],
})

/** Which fields a row has is up to the service's columns. */
export type ChannelRow = Record<string, string | number | null>

/** -1 sorts upwards. */
export interface ChannelSort {
  sortBy?: string
  sortDirection?: 1 | -1
}

/** A list by its name in the service's paths. */
export type ChannelListName = 'customer' | 'order' | 'fee' | 'total'

export interface ChannelCost {
  /** Which extreme it is. */
  name: string
  channelName: string
  cost: number
}

/** A period beside the one before it. */
export interface PeriodFigures {
  cycleCustomerCountData: Record<`${'current' | 'last'}Cycle${'Customer' | 'ValidCustomer'}Num`, number>
  cycleOrderCountData: Record<`${'current' | 'last'}CycleOrderNum`, number>
  cycleExtremeChannelCustomerCostData: ChannelCost[] | null
  cycleExtremeChannelValidCustomerCostData: ChannelCost[] | null
  totalChannelFee: number | string | null
}

const bodyOf = ({ period, ...query }: ChannelQuery) => ({
  ...query,
  ...sentCycle(period),
  clerkIdList: [],
  searchType: 1,
})

/** The last row is the total of the others. */
export const loadChannels = async (list: ChannelListName, query: ChannelQuery, sort: ChannelSort) =>
  mapData(
    await crmApi.anyCode.post<ChannelRow[] | null>(`/analyse/channel/list/${list}`, { ...bodyOf(query), ...sort }),
    (rows) => ({ list: withMarks(rows?.slice(0, -1)), total: withMarks(rows?.slice(-1))[0] }),
  )

export const exportChannels = (list: ChannelListName, query: ChannelQuery, sort: ChannelSort) =>
  crmApi.post<Blob>(`/analyse/channel/list/${list}/export`, { ...bodyOf(query), ...sort }, { responseType: 'blob' })

export const loadPeriod = (query: ChannelQuery) =>
  crmApi.anyCode.post<PeriodFigures | null>('/analyse/channel/recent', bodyOf(query))
