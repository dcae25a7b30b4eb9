import { crmApi } from '@/common/apis'
import { optionSource } from '@/core/blocks'

/** A big class with its channels, or one of those. */
export interface ChannelNode {
  id: number
  name: string
  status?: number | string
  type?: number | string
  subList?: ChannelNode[] | null
}

const queries = {
  /** Channels that are switched on. */
  open: undefined,
  all: { channelStatus: 'all' },
  /** Channels of the store's own big classes. */
  own: { channelType: 1 },
}
export type ChannelScope = keyof typeof queries

/** Of the user's store, or all of another one in its group. */
export const channelTree = optionSource((of: ChannelScope | { storeId: number }) => {
  const query = typeof of === 'string' ? queries[of] : { ...queries.all, ...of }
  return crmApi.get<ChannelNode[]>('/channel/tree/list', query, { quiet: true })
})
