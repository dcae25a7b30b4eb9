import { crmApi } from '@/common/apis'
import type { ChannelNode } from '@/common/channels'

/** What becomes of those who scan the code in a store's entrance. */
interface ArrivalSetting {
  arrivalCodeChannel?: number | string | null
  arrivalCodeParentChannel?: number | string | null
  /** Whose customers they are; without one, the code leads nowhere. */
  arrivalCodeExploiter?: number | string | null
}

export interface Person {
  clerkId: number
  clerkName: string
}

export const loadSetting = (storeId: number) =>
  crmApi.get<ArrivalSetting | null>(`/setup/getArrivalCodeInfo/${storeId}`)
export const saveSetting = (setting: ArrivalSetting & { storeId: number }) =>
  crmApi.post('/setup/arrivalCodeInfo/save', setting)
export const loadLink = (storeId: number) => crmApi.get<string>(`/setup/getArrivalCodeLink/${storeId}`)

/** Channels and people are the store's, not those of the user's. */
export const loadChannels = (storeId: number) =>
  crmApi.get<ChannelNode[] | null>('/channel/tree/list', { channelType: 1, storeId })
export const loadPeople = (storeId: number) => crmApi.get<Person[] | null>('/systemUser/list', { userType: 1, storeId })
