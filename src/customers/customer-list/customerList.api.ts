import { crmApi, marketingExports } from '@/common/apis'
import { codeTable, type Page, type PageRequest } from '@/core/blocks'
import type { SortOrder } from '@/core/grid'
import { omit } from '@/core/helpers/omit'
import { notSent } from '@/core/request'
import type { CustomerRow } from '../customer'

export interface CustomerTab {
  id: number
  statusCode: string
  statusName: string
}
export type SecondStatus = CustomerTab

export const dateTypes = codeTable([
  { code: '1', text: '录入时间' },
  { code: '2', text: '下次跟进时间' },
  { code: '3', text: '最后操作时间' },
  { code: '5', text: '预产期' },
  { code: '6', text: '预约到店时间' },
  { code: '7', text: '到店时间' },
  { code: '14', text: '首次到店时间' },
  { code: '8', text: '预计成交时间' },
  { code: '9', text: '最后订单时间' },
  { code: '10', text: '拍摄时间' },
  { code: '11', text: '宝宝出生日期' },
  { code: '13', text: '联系时间' },
  { code: '15', text: '分配提纯时间' },
  { code: '16', text: '分配邀约时间' },
  { code: '17', text: '分配门市时间' },
])

export const monthTypes = codeTable([
  { code: '1', text: '客户生日' },
  { code: '2', text: '婚期' },
  { code: '4', text: '预产期' },
  { code: '3', text: '宝宝生日' },
])

/** How pressing the next call is. */
export const urgencies = codeTable([
  { code: 1, text: '未跟进' },
  { code: 2, text: '逾期待跟进' },
  { code: 3, text: '今日待跟进' },
  { code: 4, text: '剩余待跟进' },
])

export const pregnancy = codeTable([
  { code: '1', text: '是' },
  { code: '0', text: '否' },
])

export const blankQuery = () => ({
  firstStatusCode: '',
  keyWords: '',
  /** The page has no field for it. */
  labelIdList: [] as number[],
  clerkIdList: [] as number[],
  channelIdList: [] as number[],
  province: '',
  city: '',
  country: '',
  dateType: '1',
  startDate: '',
  endDate: '',
  monthType: '1',
  /** "01,03" */
  month: '',
  year: '',
  /** The budget is the only kind of amount. */
  moneyType: '1',
  minMoney: '',
  maxMoney: '',
  customerStatus: '' as number | '',
  allotType: '' as number | '',
  followStatus: '' as number | '',

  secondStatusCodeList: [] as string[],
  shotTypeList: [] as number[],
  intentionDegreeList: [] as number[],
  levelIdList: [] as number[],
  exploiterIdList: [] as number[],
  purificationIdList: [] as number[],
  netSalesIdList: [] as number[],
  salesIdList: [] as number[],
  isFollow: '',
  isPregnancy: '',
  validStatus: '',
  isArrival: '',
  mobileStatus: '' as number | '',
  wechatStatus: '' as number | '',
  labelName: '',
  promoterName: '',
  sort: [] as SortOrder,
})
export type CustomerQuery = ReturnType<typeof blankQuery>

interface CustomerTotals {
  orderAmount: number
  payAmount: number
  arrears: number
}

const quiet = { quiet: true }

export const loadTabs = () => crmApi.get<CustomerTab[] | null>('/customer/tab/list', undefined, quiet)

export const loadSecondStatuses = (tabId: number) =>
  crmApi.get<SecondStatus[] | null>(`/customer/secondStatus/list/${tabId}`, undefined, quiet)

export const loadCustomers = (query: Partial<CustomerQuery> & PageRequest) =>
  crmApi.post<Page<CustomerRow>>('/customer/list', query, { fields: { level: 'number' } })

/** Counts and totals know the amounts by other names. */
const forFigures = ({ minMoney, maxMoney, ...query }: CustomerQuery) => ({
  ...omit(query, 'moneyType', 'sort'),
  minBudget: minMoney,
  maxBudget: maxMoney,
})

export const countTabs = (query: CustomerQuery) =>
  crmApi.anyCode.post<Record<string, number>>('/customer/tab/count', omit(forFigures(query), 'firstStatusCode'), quiet)

const unknownToTotals = [
  'isFollow',
  'customerStatus',
  'followStatus',
  'allotType',
  'isPregnancy',
  'validStatus',
  'isArrival',
] as const

/** Whether the service can add up just the customers that a query finds. */
export const hasTotals = (query: CustomerQuery) => unknownToTotals.every((field) => query[field] === '')

export const loadTotals = async (query: CustomerQuery, page: PageRequest) =>
  hasTotals(query)
    ? crmApi.anyCode.post<CustomerTotals>(
        '/customer/count',
        { ...omit(forFigures(query), ...unknownToTotals), ...page },
        quiet,
      )
    : notSent

/** The conditions by which the service can't narrow an export. */
export const ignoredByExport = { year: '年份', mobileStatus: '电话状态', wechatStatus: '微信状态' }

export const exportCustomers = (query: CustomerQuery) =>
  marketingExports.post<Blob>('crm/customer/export', omit(query, 'year', 'mobileStatus', 'wechatStatus', 'sort'), {
    responseType: 'blob',
  })
