import { erpApi } from '@/common/apis'
import { optionSource, type Page, type PageRequest } from '@/core/blocks'
import { mapData, post } from '@/core/request'

/** What an order has consumed of what was paid for it. `ecpectedDate` is how the service spells it. */
export interface ConsumedOrder {
  orderId: number
  orderNum: string
  createTime: string
  orderSource: string
  orderType: string
  channelName: string
  customerName: string
  customerMobile: string
  seryLabel: string
  seryType: string
  babyName: string
  birthday: string
  ecpectedDate: string
  marryDate: string
  seryName: string
  seryPrice: number
  received: number
  serviceAmount: number
  addPickAmount: number
  totalAmount: number
}

export interface ConsumedCard {
  customerId: number
  cardNumber: string
  customerName: string
  customerMobile: string
  consumpAmount: number
  balance: number
  giveAmount: number
  totalAmount: number
}

export type ConsumedRow = ConsumedOrder | ConsumedCard

export interface ConsumedQuery {
  queryText: string
  orderType: number | ''
  sleeveLabelId: number | ''
  /** Package types, each below what is photographed. */
  typePaths: number[][]
  timeType: number | ''
  startTime: string
  endTime: string
}
/** As it is sent. */
export type ConsumedRequest = Omit<ConsumedQuery, 'typePaths'> & { seryTypeIds: number[]; parentTypeCodes: string[] }

interface ConsumedSums {
  totalDigestionAmount?: number
  totalDigestionOrderAmount?: number
  totalDigestionMemberAmount?: number
  totalOrderCount?: number
}

/** The two lists of the report, and what differs between their calls. */
const calls = {
  orders: { list: 'finance/getDigestionOrders', file: 'finance/exportDigestionOrders' },
  cards: { list: 'finance/getDigestionMembers', file: 'finance/exportDigestionMembers' },
}
export type ConsumedTab = keyof typeof calls

export const loadConsumed = async (tab: ConsumedTab, query: ConsumedRequest & PageRequest) =>
  mapData(
    await erpApi.post<{ title: ConsumedSums | null; pages: Page<ConsumedRow> | null } | null>(calls[tab].list, query),
    (data) => ({ content: [], totalElements: 0, ...data?.pages, title: data?.title, tab }),
  )
export const exportConsumed = (tab: ConsumedTab, query: ConsumedRequest & PageRequest) =>
  erpApi.post<string>(calls[tab].file, query)

export interface MoneyFlow {
  orderNum: string
  seryName: string
  received: number
  collectionType: string
  clerkName: string
  payMethod: string
  payee: string
  paymentTime: string
  remark: string
}
/** The money behind a row of either list. */
export const loadFlows = (tab: ConsumedTab, row: Partial<ConsumedOrder & ConsumedCard>) =>
  erpApi.send<MoneyFlow[] | null>(
    tab === 'orders'
      ? post('finance/getOrderFlows', { orderId: row.orderId })
      : post('finance/getMemberFlows', { customerId: row.customerId }),
  )

interface PriceKind {
  id: number
  dictName: string
  dictCode: string
  dicts: { id: number; value: string }[] | null
}
/** What is photographed, each with the store's package types. */
export const priceKinds = optionSource(() =>
  erpApi.post<PriceKind[]>('/product/dict/getData', undefined, { getData: { dictType: 2 } }),
)
