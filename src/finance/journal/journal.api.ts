import { erpApi } from '@/common/apis'
import type { Page } from '@/core/blocks'
import { mapData, post } from '@/core/request'

type Text = string | null
type Amount = number | string | null

/** One movement of money, whatever brought it. */
export interface JournalFlow {
  id: number
  orderId?: number | string | null
  orderNum?: Text
  growNum?: number | null
  storeName?: Text
  clerkName?: Text
  customerName?: Text
  customerMobile?: Text
  amountCollected?: Amount
  seryName?: Text
  categoryName?: Text
  categoryName2?: Text
  categoryName3?: Text
  /** 收入 or 支出. */
  typeAmount?: Text
  collectedTime?: Text
  payMethod?: Text
  payee?: Text
  /** Absent while nobody has audited it. */
  auditStatus?: number | null
  remark?: Text
  status?: number | string | null
  chargeType?: Text
  /** Addresses of pictures, joined by ";". */
  imgUrl?: Text
  serviceTypeName?: Text
  businessName?: Text
  tradId?: Text
  collectedType?: Text
}

/** What a query adds up to; some names are misspelt by the service. */
export type JournalTotals = Partial<
  Record<
    | 'sumAmount'
    | 'fullPayment'
    | 'earnestMoney'
    | 'qianQiAmount'
    | 'addPickPrice'
    | 'beforeMemeberAmount'
    | 'afterMemberAmount'
    | 'memberKakou'
    | 'memberBack'
    | 'memberAcount',
    Amount
  >
>

const request = (path: string, body: object) => post(`/sorvane/flowReport/${path}`, body)

/** The rows stand in `list` with their totals as `title`, or in `page` with the totals as `list`. */
interface JournalReply {
  list?: Page<JournalFlow> | JournalTotals | null
  title?: JournalTotals | null
  page?: Page<JournalFlow> | null
}
const isPage = (part: JournalReply['list']): part is Page<JournalFlow> => Boolean(part && 'content' in part)

export const loadJournal = async (body: object) =>
  mapData(await erpApi.send<JournalReply | null>(request('list', body)), (reply) => {
    if (!reply) return undefined
    const { list, page, title } = reply
    return isPage(list) ? { ...list, totals: title } : { ...page!, totals: title ?? list }
  })

/** Gives the address of a spreadsheet. */
export const exportJournal = (body: object) => erpApi.send<string>(request('exportCapital', body))

const withCards = [
  { name: 'sumAmount', label: '总收入' },
  { name: 'fullPayment', label: '订单全款' },
  { name: 'earnestMoney', label: '定金收款' },
  { name: 'qianQiAmount', label: '订单尾款' },
  { name: 'addPickPrice', label: '加挑收款' },
  { name: 'beforeMemeberAmount', label: '前期充值' },
  { name: 'afterMemberAmount', label: '加挑充值' },
  { name: 'memberKakou', label: '会员卡扣' },
  { name: 'memberBack', label: '会员退款' },
] as const
const firstOfCards = 5

/** The sums above a list, for `<SummaryTiles>`: `absent` stands for those that aren't told. Wedding stores have no cards. */
export const tilesOf = (totals: JournalTotals | null | undefined, isWedding = false, absent?: 0) =>
  (isWedding ? withCards.slice(0, firstOfCards) : withCards).map(({ name, label }) => ({
    label,
    value: totals?.[name] ?? absent,
  }))

export const directions = [
  { value: '1', label: '收入' },
  { value: '2', label: '支出' },
]
