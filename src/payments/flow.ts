import { auditStates, isAudited } from '@/common/money'
import { codeTable } from '@/core/blocks'
import { flowStatus } from '@facts/money'
import { decimal, type Amount } from './money'

/** What other income and expenses are filed under; the second level may have none below it. */
export interface Subject {
  categoryId2: number
  categoryName2: string
  categoryId3: number | ''
  categoryName3: string
}

/** Money that came or went, as the dialogs list it. */
export interface Flow {
  id: number
  orderId?: number
  growNum?: number
  storeId: number
  storeName?: string
  customerId: number
  status: number
  collectionTypeId?: number | string
  collectionType: string
  received: Amount
  payMethodId: string
  payMethod: string
  payeeId: number | ''
  payee: string
  saleId?: number
  saleName?: string
  paymentTime: string
  remark: string | null
  /** Of other income: what it is filed under. */
  subject?: Subject
  /** Addresses of pictures, joined. */
  imgUrl?: string | null
  /** The card that paid. */
  memberId?: number | null
  /** The add-on sale or service line that was paid. */
  tradeId?: number | null
  /** The service lines that were paid. */
  orderServices?: unknown[] | null
  /** Not told where it was never audited. */
  auditStatus?: number | null
  /** 1: refunded. */
  refundStatus?: number | null
  refundAmount?: Amount | null
  /** Of refunds only; 1: voided. */
  cancelStatus?: number | null
}

const refunds: number[] = [
  flowStatus.middleRefund,
  flowStatus.earlyRefund,
  flowStatus.lateRefund,
  flowStatus.otherRefund,
]
export const isRefund = ({ status, collectionTypeId }: Flow) =>
  [status, collectionTypeId].some((kind) => refunds.includes(Number(kind)))

export const isVoided = ({ cancelStatus }: Pick<Flow, 'cancelStatus'>) => cancelStatus === 1
/** All of it went back. */
export const isRefunded = ({ refundStatus }: Pick<Flow, 'refundStatus'>) => refundStatus === 1
export const isPartlyRefunded = ({ refundAmount }: Pick<Flow, 'refundAmount'>) => !decimal(refundAmount).isZero()

/** A refund hangs on it, or it is none of the payments themselves. */
const isUntouchable = (flow: Flow) =>
  isRefund(flow) || flow.status === flowStatus.recharge || isRefunded(flow) || isPartlyRefunded(flow)

/** Whether a payment may still be corrected. */
export const isCorrectable = (flow: Flow) => !isUntouchable(flow) && !isAudited(flow)
export const isPassed = ({ auditStatus }: Pick<Flow, 'auditStatus'>) => auditStates.is(auditStatus, 'passed')
/** What was passed stays in the books, unless the store lets it go. */
export const isInBooks = (flow: Pick<Flow, 'auditStatus'>, mayDeleteAudited: boolean) =>
  isPassed(flow) && !mayDeleteAudited
export const isDeletable = (flow: Flow, mayDeleteAudited: boolean) =>
  !isUntouchable(flow) && !isInBooks(flow, mayDeleteAudited)

/** What of a payment or refund a colleague may have changed. */
export const moneyOf = (flow: Flow) => [
  Number(flow.received),
  String(flow.payMethodId),
  flow.auditStatus,
  isRefunded(flow),
  isPartlyRefunded(flow),
  isVoided(flow),
]

/** Early payments have their kind as their status. */
export const earlyKinds = codeTable(flowStatus, { whole: '订单全款', earnest: '订单定金', rest: '订单尾款' })
