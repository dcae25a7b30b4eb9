import { optionSource } from '@/core/blocks'
import { callApi, get, crmApi } from '@/core/request'

/** A big class with its channels, or one of those. */
export interface ChannelNode {
  id: number
  name: string
  status: number | string
  type: number | string
  subList?: ChannelNode[] | null
}

const queries = {
  /** Those that are switched on. */
  open: undefined,
  all: { channelStatus: 'all' },
  /** Those of the store's own big classes. */
  own: { channelType: 1 },
}
export type ChannelScope = keyof typeof queries

export const channelTree = optionSource((scope: ChannelScope) =>
  callApi<ChannelNode[]>(crmApi, get('/channel/tree/list', queries[scope]), { quiet: true }),
)
