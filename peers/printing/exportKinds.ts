import { guestColumns } from '../../facts/columns/guests'
import { productStateTexts } from '../common/delivery/progress'
import { findOrders } from '../common/orders/findOrders'
import { findShootingOrders, listed } from '../common/orders/lists'
import { serviceStatusTexts } from '../common/orders/orderRow'
import { keyOf, namesOf } from '../common/orders/records'
import { itemBalances } from '../common/payments/balances'
import { soldProducts, listedProducts } from '../delivery/productList'
import type { Call, Fields } from '../kernel/endpoint'
import { cents, yuan } from '../kernel/money'
import { guestsFound } from '../schedule/boards/guestRows'

export interface ExportKind {
  /** What the export records and the file are called. */
  name: string
  /** All rows that the list has for the query in the call's body, as its user may see them. */
  rows: (call: Call) => readonly object[]
}

const serviceOrders = (call: Call) => listed(call, findOrders(call, call.body, { kind: 'service' }))

export const servicesByOrder: ExportKind = { name: '服务订单（按订单）', rows: serviceOrders }

export const servicesByProduct: ExportKind = {
  name: '服务订单（按产品）',
  rows: (call) =>
    serviceOrders(call).flatMap((order): object[] => {
      const balances = itemBalances(call, order.orderId, order.growNum, 'early')
      const lines = call.collection('orderServices').where(keyOf(order))
      // the order's discount stands with its first line, so that the columns add up to the order's
      const rows = lines.map((line, place) => {
        const { due, received } = balances.get(line.id)!
        const discountAmount = place ? 0 : order.discountAmount
        const receivables = cents(due) - cents(discountAmount)
        return {
          ...order,
          serviceName: line.productName,
          serviceStatus: serviceStatusTexts[line.serviceStatus],
          serviceClerkName: namesOf(line.orderServiceClerks),
          serviceBeginTime: line.serviceBeginTime,
          serviceEndTime: line.serviceEndTime,
          discountAmount,
          receivables: yuan(receivables),
          received,
          arrears: yuan(receivables - cents(received)),
        }
      })
      return rows.length ? rows : [order]
    }),
}

/** The lists with rows of their own, each with what tells its request from the others. The first that fits counts. */
const ownKinds: (ExportKind & { isFor: (body: Fields) => boolean })[] = [
  {
    name: '发片取件（产品）',
    isFor: ({ operationType }) => operationType === 7,
    rows: (call) =>
      listedProducts(call, soldProducts(call, call.body)).map((row) => ({
        ...row,
        productStatus: productStateTexts[row.productStatus],
      })),
  },
  {
    name: '摄控客人',
    isFor: (body) => 'searchType' in body && String(body.columnType) in guestColumns,
    rows: (call) =>
      listed(
        call,
        guestsFound(call, call.body).map(({ row }) => row),
      ),
  },
]

const stageLists: Partial<Record<string, string>> = {
  3: '拍摄列表',
  4: '初修列表',
  5: '选片列表',
  6: '精修列表',
  7: '设计列表',
  41: '发片取件（订单）',
}

/** All other lists share one path; those that are lists of rounds differ only by their query. */
export const photoOrderKind = (body: Fields): ExportKind =>
  ownKinds.find(({ isFor }) => isFor(body)) ?? {
    name: stageLists[String(body.columnType)] ?? '拍摄订单',
    rows: (call) => listed(call, findShootingOrders(call, call.body)),
  }
