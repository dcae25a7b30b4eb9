import dayjs from 'dayjs'
import { erpApi } from '@/common/apis'
import type { RoundKey } from '@/common/rounds'
import { mapData, unlessRefused, type CallResult } from '@/core/request'
import { loadTradeInfo, type TradeInfo } from '../collection/trade.api'
import type { Flow } from '../flow'
import { loadMiddleTrade } from '../middle-payment/middlePayment.api'
import type { Amount } from '../money'
import type { Earner } from '../shares/share'

/** The stage whose money goes back, as each call names it: by a code, by the start of a field, or by a status. */
export const refundKinds = {
  early: { code: '17', text: '前期退款', field: 'before', status: '1' },
  middle: { code: '16', text: '中期收款退款', field: 'service', status: '3' },
  late: { code: '18', text: '选片二销退款', field: 'after', status: '2' },
} as const
export type RefundKind = keyof typeof refundKinds

export type Refundable = Record<`${'before' | 'service' | 'after'}${'Refundable' | 'MemberReceived'}`, Amount>

/** An add-on sale or a service line that money can go back for; one kind of refund has several where several were paid. */
export interface RefundableItem {
  id: number
  collectionTypeId: number | string
  name: string
  refundable: Amount
  /** The part of it that a card paid. */
  memberReceived: Amount
}

/** Whoever earned on the payments: it is taken from them again, unless the cashier decides otherwise. */
export interface RefundEarner extends Pick<Earner, 'clerkId' | 'clerkName' | 'clerkType' | 'percentage'> {
  collectionTypeId?: number | string
}

export interface RefundOutcome {
  /** Work on the order has begun. */
  isStart: boolean
  isRefundAll: boolean
  isPhotoArrange: boolean
}

const path = '/sorvane/guest/payment'

/** What can be given back of a round, and what has been. */
export async function loadRefunds({ orderId, growNum }: RoundKey) {
  const amounts = await erpApi.get<Refundable & { items?: RefundableItem[] | null; earners?: RefundEarner[] | null }>(
    `${path}/refundInfo/${orderId}/${growNum}`,
  )
  if (!amounts.ok) return { ...amounts, reply: undefined }
  // before the first one the list may be refused
  const refunds = await erpApi.get<Flow[] | null>(`${path}/refundList/${orderId}/${growNum}`, undefined, {
    mayBeNone: true,
  })
  return mapData(unlessRefused(refunds), (flows) => ({
    ...amounts.data,
    items: amounts.data.items ?? [],
    capitalFlows: flows ?? [],
    hidesFlows: !refunds.ok,
  }))
}

/** What is owed of the stage whose money such a refund gave back. Undefined where that isn't known. */
export async function loadOwed(round: RoundKey, code: string) {
  const { early, middle } = refundKinds
  const trade: CallResult<Pick<TradeInfo, 'title'>> =
    code === middle.code
      ? await loadMiddleTrade(round)
      : await loadTradeInfo(code === early.code ? 'early' : 'late', round)
  return mapData(trade, ({ title }) => {
    if (code === early.code) return title.beforeArreas
    return code === middle.code ? title.centerArreas : title.afterArreas
  })
}

/** Early money is booked on the first round. */
export const loadRefundStores = ({ orderId, growNum }: RoundKey, kind: RefundKind) =>
  erpApi.post<{ id: number; storeName?: string }[] | null>(
    `${path}/getRefundStore`,
    {
      orderId,
      growNum: String(kind === 'early' ? 1 : growNum),
      status: refundKinds[kind].status,
    },
    { refusalCodes: [] },
  )

/** Here the service takes the time in milliseconds. */
export const saveRefund = <Refund extends { paymentTime: string }>(refund: Refund) =>
  erpApi.post<RefundOutcome | null>(`${path}/refundOperation`, {
    ...refund,
    paymentTime: dayjs(refund.paymentTime).valueOf(),
  })

export const voidRefund = (id: number) => erpApi.get(`${path}/refund/cancel/${id}`)

export const deleteRefundedOrder = (orderId: number) => erpApi.del(`/sorvane/erpOrder/del/${orderId}/3`)
