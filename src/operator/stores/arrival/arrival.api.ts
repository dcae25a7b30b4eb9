import type { ChannelNode } from '@/common/channels'
import { callApi, get, post, requestCrmApi } from '@/core/request'

/** What becomes of those who scan the code in a store's entrance. */
export interface ArrivalSetting {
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
  callApi<ArrivalSetting | null>(requestCrmApi, get(`/setup/getArrivalCodeInfo/${storeId}`))
export const saveSetting = (setting: ArrivalSetting & { storeId: number }) =>
  callApi(requestCrmApi, post('/setup/arrivalCodeInfo/save', setting))
export const loadLink = (storeId: number) => callApi<string>(requestCrmApi, get(`/setup/getArrivalCodeLink/${storeId}`))

/** Channels and people are the store's, not those of the user's. */
export const loadChannels = (storeId: number) =>
  callApi<ChannelNode[] | null>(requestCrmApi, get('/channel/tree/list', { channelType: 1, storeId }))
export const loadPeople = (storeId: number) =>
  callApi<Person[] | null>(requestCrmApi, get('/systemUser/list', { userType: 1, storeId }))
