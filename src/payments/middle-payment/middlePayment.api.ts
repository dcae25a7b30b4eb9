import { erpApi } from '@/common/apis'
import type { CatalogueProduct } from '@/common/products'
import type { RoundKey } from '@/common/rounds'
import { signedInUser } from '@/common/session'
import { codeTable } from '@/core/blocks'
import { mapData, withLists } from '@/core/request'
import * as codes from '@facts/money'
import { withOrder, type TradeTitle } from '../collection/trade.api'
import type { CollectionBody } from '../collection/useCollection'
import type { Flow } from '../flow'
import type { PaidLine, ServiceLine } from '../paid-lines/paidLines.api'

export const middleKinds = codeTable(codes.middleKinds, { whole: '中期全款', earnest: '中期定金', rest: '中期尾款' })

export interface MiddleLine extends ServiceLine {
  /** 2: price and count stand out. */
  isReceipt?: number
}

export interface MiddleTrade {
  title: TradeTitle
  tradeId: number
  products: MiddleLine[]
  capitalFlows: Flow[]
}

/** Names a round's services as a whole. */
export type TradeKey = RoundKey & { tradeId: number }

export type MiddlePaymentBody = CollectionBody &
  TradeKey & {
    customerId: number
    salesId: number
    sales: string
    orderServices: (PaidLine & { achievements: object[] })[]
  }

const call = <Reply>(path: string, body: object) => erpApi.post<Reply>(`/sorvane/guest/payment/${path}`, body)

export const loadMiddleTrade = async (round: RoundKey) =>
  mapData(
    withLists(await call<MiddleTrade>('getTradeInfo/center', round), 'products', 'capitalFlows'),
    withOrder({ products: [], capitalFlows: [] }),
  )

export const saveMiddlePayment = (payment: MiddlePaymentBody) =>
  call(payment.id ? 'center/paymentEdit' : 'center/payment', payment)

export const addLines = (trade: TradeKey, products: CatalogueProduct[]) =>
  call('add/orderService', {
    ...trade,
    storeId: signedInUser().storeId,
    orderServices: products.map((product) => ({
      ...product,
      productTypeName: product.productType,
      productId: product.id,
      productNum: 1,
    })),
  })

export const saveLine = ({ tradeId }: TradeKey, { id, productNum, productPrice, remark, pNumber }: MiddleLine) =>
  call('update/orderService', { ids: [id], tradeId, productNum, productPrice, remark, pNumber })

export const removeLines = ({ orderId, tradeId }: TradeKey, lines: MiddleLine[]) =>
  call('delete/orderService', { ids: lines.map(({ id }) => id), orderId, tradeId })
