import { openPlatform, storeApi } from '@/common/apis'
import type { Page, PageRequest } from '@/core/blocks'
import { mapData, type CallResult } from '@/core/request'

/** Empty for all. */
export interface StoreQuery {
  province: string
  city: string
  /** The district. */
  country: string
  storeId: number | ''
  payMethodId: string
  beginTime: string
  endTime: string
}

export const blankQuery = (): StoreQuery => ({
  province: '',
  city: '',
  country: '',
  storeId: '',
  payMethodId: '',
  beginTime: '',
  endTime: '',
})

/** As the grid shows it, by the fields of its columns. */
export type StoreRow = Record<string, string | number>
export type Load = (query: StoreQuery & PageRequest) => Promise<CallResult<Page<StoreRow>>>

/** The order sources are told by another service, which also names their stores. */
type Service = typeof storeApi

interface Branch {
  branchStoreId: number
  branchStoreName: string
}

export const loadBranches = async (service: Service) =>
  mapData(
    await service.anyCode.get<{ branchData: Branch[] | null } | null>('sorvane/store'),
    (data) => data?.branchData,
  )

export interface RevenueRow extends StoreRow {
  storeName: string
  paidAmount: number
  earnestMoney: number
  addPickPrice: number
  peaMory: number
  totalAmount: number
  consumpAmount: number
  balance: number
}

export const loadRevenue: Load = async (query) =>
  mapData(
    await storeApi.anyCode.post<Page<RevenueRow> | null>('sorvane/Report/1', query),
    (page) => page ?? { content: [], totalElements: 0 },
  )

/** Where customers come from, in the order in which the service counts them. */
export const customerSources = [
  '营销活动',
  'Sorvane门店',
  '老客户',
  '新客户',
  '意向客户',
  '医院',
  '学校',
  '其他',
] as const

export interface StoreCustomers {
  storeName: string
  customerNum: number
  customerChannelList: { Num: number }[] | null
}

interface CustomersReply {
  jsonList: StoreCustomers[] | null
  page?: { totalElements: number } | null
}

export const customersRow = ({ customerChannelList, ...row }: StoreCustomers): StoreRow => ({
  ...row,
  ...Object.fromEntries(customerSources.map((name, place) => [name, customerChannelList?.[place]?.Num ?? 0])),
})

export const loadCustomers: Load = async (query) =>
  mapData(await storeApi.post<CustomersReply | null>('sorvane/Report/selectCustomer', query), (reply) => ({
    content: (reply?.jsonList ?? []).map(customersRow),
    totalElements: reply?.page?.totalElements ?? 0,
  }))

export interface OrderSource {
  isSorvaneStore?: number | string | null
  xiaoOrderNum: number
  systemLuRu: number
  sorvaneYuyue: number
  memberAccount: number
  arrars: number
  channelNameList: { channelName: string; num: number }[] | null
}

/** The others are counted together. */
export const namedChannels = ['意向客户', '医院', '学校']

export function sourceRow({ isSorvaneStore, channelNameList, ...counts }: OrderSource): StoreRow {
  const channels = channelNameList ?? []
  const others = channels.filter(({ channelName }) => !namedChannels.includes(channelName))
  const countOf = (wanted: string) => channels.findLast(({ channelName }) => channelName === wanted)?.num ?? 0
  return {
    ...counts,
    source: Number(isSorvaneStore) === 1 ? '门店录入' : '系统录入',
    ...Object.fromEntries(namedChannels.map((name) => [name, countOf(name)])),
    其他: others.reduce((sum, { num }) => sum + num, 0),
  }
}

/** This one comes whole. */
export const loadOrderSources: Load = async ({ pageNumber: _page, pageSize: _size, ...query }) =>
  mapData(await openPlatform.anyCode.post<OrderSource[] | null>('sorvane/Report/selectOrder', query), (sources) => ({
    content: (sources ?? []).map(sourceRow),
    totalElements: sources?.length ?? 0,
  }))
