import { erpApi } from '@/common/apis'
import type { MoneySums } from '@/common/money'
import { chosenDays, dayChips, idsByLevel, onlyToday, sentDays, startingAudits } from '@/common/reports'
import { signedInUser } from '@/common/session'
import { codeTable, type Page, type PageRequest } from '@/core/blocks'
import type { SortOrder } from '@/core/grid'
import { moneyText } from '@/core/helpers/numbers'
import { mapData, post } from '@/core/request'

export const columnType = 42

/** What staff earn from one payment. Texts about the flow are as the service words them. */
export interface PerformanceRow {
  flowId: number
  /** Of payments for services: the first of them. */
  serviceId: number | ''
  storeId: number
  storeName: string
  orderNum: string
  customerName: string
  channelName: string
  collectionType: string
  /** The kind of collection. */
  status: number
  payee: string
  received: number
  payMethod: string
  paymentTime: string
  remark: string
  seryName: string
  serviceTypeName: string
  businessName: string
  serviceName: string
  serviceReceiptPrice: number | ''
  /** "2/3": the second of three rounds. */
  growNum: string
  arrears: number
  auditStatus: number
  achievementType: number
  /** Who has got how much, as far as the user sees them. */
  achievementInfo: string
  achievementAmount: number
  allocatedAt: string
}

const byHand = '手动分配'
const origins = codeTable([
  { code: 0, text: '自动分配' },
  { code: 1, text: '自动分配' },
  { code: 2, text: byHand },
])
/** Whatever isn't automatic was set by hand. */
export const originText = (code: unknown) => origins.text(code) || byHand
/** Searches name them otherwise. */
export const searchedOrigins = codeTable([
  { code: '0', text: byHand },
  { code: '1', text: '自动分配' },
])
export const orderKinds = codeTable([
  { code: 6, text: '拍摄订单' },
  { code: 4, text: '服务订单' },
])
export const timeKinds = codeTable({
  shared: { code: 1, text: '分配时间' },
  paid: { code: 0, text: '收款时间' },
})

export const blankQuery = () => ({
  queryText: '',
  storeGroupIds: [signedInUser().storeId],
  clerkIds: [] as number[],
  payMethodIds: [] as string[],
  categories: [] as number[][],
  payee: [] as number[],
  serviceType: '' as number | '',
  timeType: timeKinds.codes.shared as number,
  period: onlyToday(),
  achievementType: '',
  auditStatuss: startingAudits(),
  serviceTypeIds: [] as number[],
  businessIds: [] as number[],
  channelIds: [] as number[],
  sortData: [] as SortOrder,
})
export type PerformanceQuery = ReturnType<typeof blankQuery>

/** A query as all calls of the list take it. `storeIds` are those of the user's group, of which some are chosen. */
export function bodyOf(query: PerformanceQuery & Partial<PageRequest>, storeIds: number[]) {
  const { period, categories, payee, ...fields } = query
  const { beforeDay = '', beginTime = '', endTime = '' }: Partial<Record<string, string | number>> = sentDays(period)
  const [categoryIds, categoryIds2, categoryIds3] = idsByLevel(categories)
  return {
    ...fields,
    storeIds,
    shotId: payee.at(-1) ?? '',
    beforeDay,
    beginPaymentTime: beginTime,
    endPaymentTime: endTime,
    categoryIds,
    categoryIds2,
    categoryIds3,
  }
}

const request = (name: string, body: object) => post(`/achievement/${name}`, body)

export const loadPerformance = async (body: object) =>
  mapData(
    await erpApi.send<{ page: Page<PerformanceRow> } | null>(request('getAchievements', body), {
      fields: { growNum: 'text' },
    }),
    (reply) => reply?.page,
  )

type Amount = number | string | null
/** Some names are misspelt by the service. */
interface MoneyTotals {
  title: Partial<Record<string, Amount>> | null
  /** Some services tell several amounts, by names of their own. */
  cardTotal?: Amount | Record<string, Amount>
}
export const cardTotalText = (total: MoneyTotals['cardTotal']) =>
  (total && typeof total === 'object' ? Object.values(total) : [total]).map((amount) => moneyText(amount)).join(' / ')
export const loadTotals = (body: object) => erpApi.send<MoneyTotals | null>(request('getAchievementTotal', body))

export interface ClerkTotal {
  clerkId: number
  clerkName: string
  achievementAmount: number
  flowCount: number
}
interface ClerkTotals {
  list: ClerkTotal[] | null
  /** All together. */
  qs: Omit<ClerkTotal, 'clerkId' | 'clerkName'> | null
}
export const loadClerkTotals = (body: object) =>
  erpApi.send<ClerkTotals | null>(request('getClerkAchievementTotal', body))

/** All that the stores have taken in and paid out in the same days, as the month's report tells it. */
export const loadMoney = ({ period, auditStatuss, clerkIds, storeGroupIds }: PerformanceQuery) => {
  const { start: beginTime, end: endTime } = chosenDays(period, dayChips)
  return erpApi.post<(MoneySums & { list: object[] | null }) | null>('/sorvane/flowReport/getMonthList', {
    beginTime,
    endTime,
    auditStatuss,
    clerkIds,
    storeGroupIds,
  })
}

/** Answers with the file's address. */
export const exportPerformance = (body: object) =>
  erpApi.send<string>(request('exportAchievements', { ...body, columnType }))

/** Of the payments in the list: by the time of the shares, old ones are among them. */
const tiles = {
  sumAmount: '收款合计',
  fullPayment: '订单全款',
  earnestMoney: '订单定金',
  qianQiAmount: '订单尾款',
  addPickPrice: '加挑收款',
  beforeMemeberAmount: '前期充值',
  afterMemberAmount: '加挑充值',
  memberKakou: '会员卡扣',
  memberBack: '会员退款',
}
const refunds = ['beforeRefund', 'serviceRefund', 'otherRefund']

/** The sums above the list, blank until they are known. */
export const tilesOf = (totals: MoneyTotals | null | undefined) =>
  Object.entries(tiles).map(([name, label]) => ({ label, value: totals?.title?.[name] }))

/** What went back of the orders' money and of other income. */
export function refundedOf(totals: MoneyTotals | null | undefined) {
  const told = refunds.flatMap((name) => totals?.title?.[name] ?? [])
  return told.length ? told.reduce<number>((sum, amount) => sum + Math.round(Number(amount) * 100), 0) / 100 : undefined
}
