import { crmApi } from '@/common/apis'
import type { ChannelNode } from '@/common/channels'

/** What every analysis of a store's customers is narrowed by; each offers what it has a field for. */
export interface LeadQuery {
  storeId: number
  shotTypeList: number[]
  channelIdList?: number[]
  clerkIdList?: number[]
  intentionDegreeList?: number[]
}

interface StaffNode {
  id: number
  name: string
  subList?: StaffNode[] | null
}

/** What a store's customers are told apart by. */
interface Choices {
  channelList: ChannelNode[] | null
  intentionList: { id: number; name: string }[] | null
  shotTypeList: { id: number; dictName: string }[] | null
  clerkList: StaffNode[] | null
}

export const loadChoices = (storeId: number) => crmApi.anyCode.get<Choices | null>('/analyse/search/param', { storeId })

/** Some figures can't be had: a cost without customers. */
export const missing = '\\'

/** Rows as they are shown and sorted: what is missing is marked. */
export const withMarks = <Row extends object>(rows: readonly Row[] | null | undefined) =>
  (rows ?? []).map(
    (row) => Object.fromEntries(Object.entries(row).map(([field, value]) => [field, value ?? missing])) as Row,
  )
