import { crmApi } from '@/common/apis'
import { optionSource, recordSource } from '@/core/blocks'

// What the customer screens choose from, for `useOptions` and `useRecord`. Whoever edits a list reloads it.

const quiet = { quiet: true }

export const dictTypes = { shotType: 1, site: 2, invalid: 3, lost: 4, level: 5, undecided: 6 } as const

export interface DictEntry {
  id: number
  type?: number
  dictName: string
  /** Of shot types: what the forms react to, and the kind of service of their orders. */
  dictCode?: string
  serviceType?: number
  sort: number
  status: number
}

export const loadDictEntries = (type: number, status?: 'all') =>
  crmApi.anyCode.post<DictEntry[]>('/dict/list', { type: String(type), status }, quiet)

/** The entries of a type that are switched on. */
export const dictEntries = optionSource((type: number) => loadDictEntries(type))
/** Also those that are switched off, which older customers still name. */
export const allShotTypes = optionSource(() => loadDictEntries(dictTypes.shotType, 'all'))

export interface Intention {
  id: number | ''
  /** A is 1. */
  intentionDegree: number
  intentionDescribe: string
  changePeriod: number
  unit: number
  followDay: number
  noDateIntention: number
  canBeDelete: number
  shotType: number
  storeId: number
  createTime: string
}

export const loadIntentions = (shotType: number) =>
  crmApi.anyCode.get<Intention[]>(`/intention/info/${shotType}`, undefined, quiet)

interface CrmStaff {
  clerkId: number
  clerkName: string
}

export const loadCrmStaff = (userType: number, storeId?: number | '') =>
  crmApi.anyCode.get<CrmStaff[]>('/systemUser/list', { userType, storeId }, quiet)

/** By one of `userTypes`. */
export const crmStaff = optionSource((userType: number) => loadCrmStaff(userType))

export interface CommunicateState {
  id: number
  communicateName: string
  backgroundColor: string
}

interface TreeNode {
  id: number
  name: string
  type?: number | string
  status?: number | string
  subList?: TreeNode[] | null
}

interface SearchChoices {
  channelList: TreeNode[] | null
  organizationList?: TreeNode[] | null
  intentionList: { id: number; name: string }[] | null
  exploiterList: CrmStaff[] | null
  purificationList: CrmStaff[] | null
  netSalesList: CrmStaff[] | null
  salesList: CrmStaff[] | null
  mobileStatusList: CommunicateState[] | null
  wechatStatusList: CommunicateState[] | null
}

/** What the list can be searched by; the states of calls and chats are among it. */
export const searchChoices = recordSource(() =>
  crmApi.anyCode.get<SearchChoices>('/customer/searchParams', undefined, quiet),
)

type CrmRight = 'acrossStoreTransfer' | 'acrossStoreAllot' | 'fishCustomer' | 'addLabel'
type CrmRights = Partial<Record<CrmRight, number | string>>

export const crmRights = recordSource(() => crmApi.get<CrmRights>('/systemUser/permission', undefined, quiet))
export const isGranted = (rights: CrmRights | undefined, right: CrmRight) => Number(rights?.[right]) === 1
