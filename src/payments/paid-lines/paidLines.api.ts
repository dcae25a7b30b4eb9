import { erpApi } from '@/common/apis'
import { untoldIn } from '@/core/blocks'
import { pick } from '@/core/helpers/omit'
import { mapData } from '@/core/request'
import { less, type Amount } from '../money'
import type { Earner } from '../shares/share'
import { storedEarner, type StoredShare } from '../shares/shares.api'
import type { EarnerGroup } from '../shares/useShares'

/** A service of an order that has a price of its own. Staff call it a product. */
export interface ServiceLine {
  id: number
  productName: string
  productNum: number
  productPrice: Amount
  pNumber: string
  remark: string | null
  received: Amount
  arrears: Amount
}

/** A line as a payment names it. */
export type PaidLine = Pick<ServiceLine, 'id' | 'productName' | 'productNum' | 'productPrice' | 'received'> & {
  tradeId?: number
}

export interface StoredLine {
  serviceId: number
  serviceName: string
  serviceReceiptPrice: Amount
  collectionReceived: Amount
  achievements: LineShare[]
}
/** Nobody may earn from it. */
type SentLine = Omit<StoredLine, 'achievements'> & { achievements?: LineShare[] | null }
type LineShare = StoredShare & Omit<StoredLine, 'achievements'> & { tradeId?: number; productNum?: number }

const lineFields = ['serviceId', 'serviceName', 'serviceReceiptPrice', 'collectionReceived'] as const
const earnerOfLine = (share: LineShare): Earner => ({
  ...storedEarner(share),
  ofLine: pick(share, ['tradeId', 'productNum', ...lineFields]),
})

interface LineQuery {
  flowId: number
  serviceId?: number | '' | null
}

/** The lines that a flow of `received` paid, each with its part of the money and who earns from that. */
export async function loadStoredLines(query: LineQuery, received: Amount) {
  const result = await erpApi.post<SentLine[] | null>('/achievement/getAchievementsByFlowId/service', query)
  return mapData(result, (sent) => {
    const lines = (sent ?? []).map((line): StoredLine => {
      const achievements = line.achievements ?? []
      // what a line doesn't tell of itself, its shares do
      return { ...line, ...(achievements[0] && untoldIn(pick(achievements[0], lineFields), line)), achievements }
    })
    // one from which nobody earns has paid the rest
    const rest = less(received, ...lines.map((line) => line.collectionReceived ?? 0))
    return lines.map((line) => ({ ...line, collectionReceived: line.collectionReceived ?? rest }))
  })
}

/** The lines of a payment that is corrected. */
export async function loadPaidLines(query: LineQuery, received: Amount) {
  return mapData(await loadStoredLines(query, received), (lines) =>
    lines.map(({ achievements, ...line }, _, all): EarnerGroup<PaidLine> => ({
      name: line.serviceName,
      amount: all.length > 1 ? line.collectionReceived : undefined,
      earners: achievements.map(earnerOfLine),
      line: {
        id: line.serviceId,
        tradeId: achievements.at(-1)?.tradeId,
        productName: line.serviceName,
        productNum: achievements.at(-1)?.productNum ?? 1,
        productPrice: line.serviceReceiptPrice,
        received: line.collectionReceived,
      },
    })),
  )
}
