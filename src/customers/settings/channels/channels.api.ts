import { crmApi } from '@/common/apis'
import { signedInUser } from '@/common/session'
import type { StoreShare } from '@/common/sharing'
import type { Page, PageRequest } from '@/core/blocks'

/** A big class or a channel. */
export interface ChannelForm {
  id?: number
  channelName: string
  /** 0 in a big class. */
  parentId: number
  sort: number | '' | null
  status: number
}

export interface Channel extends ChannelForm {
  id: number
  channelType: number
  exploiter_id: number | null
  exploiterName: string | null
}

/** The others come with the service. */
export const isOwn = ({ channelType }: Channel) => Number(channelType) === 1

export const loadChannels = (query: { parentId: number } & PageRequest) =>
  crmApi.post<Page<Channel>>('/channel/list', query)

/** `searchclerkId` is the developer that the channel had when it was opened. */
export const saveChannel = (form: ChannelForm & { exploiterId?: number; searchclerkId?: string }) =>
  crmApi.post('/channel/save', form)
export const changeChannel = (id: number, change: { status: number } | { sort: string | null }) =>
  crmApi.post('/channel/save', { id, ...change }, { okText: '成功' })
export const deleteChannel = (id: number) => crmApi.get(`/channel/delete/${id}`)

export const loadWaitingCustomers = (channelId: number) =>
  crmApi.post<Page<unknown>>('/customer/list', {
    pageNumber: '1',
    pageSize: '10',
    channelIdList: [channelId],
    firstStatusCode: 'ALLOT',
  })

/** `status` is that of the copies. */
export function shareChannels(channels: Channel[], storeIds: number[], status: number) {
  const { storeId: originStoreId, storeName: originStoreName } = signedInUser()
  return crmApi.post<StoreShare[] | null>('/channel/sync', {
    storeIds,
    channels,
    status,
    originStoreId,
    originStoreName,
  })
}
