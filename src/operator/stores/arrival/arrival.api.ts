import type { ChannelNode } from '@/common/channels'
import { callApi, get, post, crmApi } from '@/core/request'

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
  callApi<ArrivalSetting | null>(crmApi, get(`/setup/getArrivalCodeInfo/${storeId}`))
export const saveSetting = (setting: ArrivalSetting & { storeId: number }) =>
  callApi(crmApi, post('/setup/arrivalCodeInfo/save', setting))
export const loadLink = (storeId: number) => callApi<string>(crmApi, get(`/setup/getArrivalCodeLink/${storeId}`))

/** Channels and people are the store's, not those of the user's. */
export const loadChannels = (storeId: number) =>
  callApi<ChannelNode[] | null>(crmApi, get('/channel/tree/list', { channelType: 1, storeId }))
export const loadPeople = (storeId: number) =>
  callApi<Person[] | null>(crmApi, get('/systemUser/list', { userType: 1, storeId }))
