import { erpApi } from '@/common/apis'
import { blankSearch, familyDates, isServiceOrder, loadRoundsOf, type OrderRow } from '@/common/order-lists'
import { isStoreOfKind } from '@/common/stores'
import { mapData } from '@/core/request'
import { loadOrder } from '../order/order.api'

export const columnTypes = { shooting: 10, service: 11 } as const

/** What shooting orders are searched by here, beyond the conditions of all lists. */
export const ownSearch = () => ({
  timeType3: 1,
  startTime3: '',
  endTime3: '',
  year3: '',
  month3: '',
  isLunar: '',
  timeType4: familyDates.codes[isStoreOfKind('child') ? 'wedding' : 'due'],
  startTime4: '',
  endTime4: '',
  birthDayStart: '',
  birthDayEnd: '',
  marryDateStart: '',
  marryDateEnd: '',
  serviceTypeIds: [] as number[],
  businessIds: [] as number[],
  seryName: '',
  /** Types of packages, whatever the name says. */
  seryIds: [] as number[],
  seryPriceStart: '',
  seryPriceEnd: '',
  auditStatus: '1',
})
export type OwnSearch = ReturnType<typeof ownSearch>

export const blankServiceQuery = () => ({
  ...blankSearch(),
  serviceStatuss: [] as number[],
  productIds: [] as number[],
})

export const deleteOrder = ({ orderId }: OrderRow) => erpApi.del(`/sorvane/erpOrder/del/${orderId}/1`)

type Sums = Partial<Pick<OrderRow, 'received' | 'receivables' | 'arrears'>>

/** The money of a service order, which its row may leave out. */
async function loadServiceSums({ orderId }: OrderRow) {
  const trade = { orderId, status: '3' }
  return mapData(
    await erpApi.post<{ title: Sums }>('/sorvane/guest/payment/getTradeInfo', trade, { quiet: true }),
    ({ title: { received, receivables, arrears } }): Sums => ({ received, receivables, arrears }),
  )
}

const isTold = (value: unknown) => (value ?? '') !== ''

/** What was paid for an order in all its rounds. Undefined while nobody knows. */
export async function loadReceived(row: OrderRow) {
  if (isServiceOrder(row)) {
    const sums = await loadServiceSums(row)
    return (sums.ok ? sums.data.received : row.received) ?? undefined
  }
  const rounds = await loadRoundsOf(row, { quiet: true })
  if (!rounds.ok || !rounds.data.length) return row.received ?? undefined
  // early money is the order's own: each of its rounds tells all of it
  const early = rounds.data[0]!.beforeRreceived
  if (![early, ...rounds.data.map(({ received }) => received)].every(isTold)) return undefined
  return rounds.data.reduce((sum, { received }) => sum + Number(received) - Number(early), Number(early))
}

/** The row of a service order may tell little beside the service: the rest is the order's own. */
export async function wholeServiceRow(row: OrderRow): Promise<OrderRow> {
  if (row.orderClerks && row.customerName) return row
  const [order, sums] = await Promise.all([loadOrder(row.orderId), loadServiceSums(row)])
  const { head, customer } = order.ok ? order.data : {}
  const known = {
    growNum: 1,
    beginnerStoreId: row.storeId,
    orderClerks: head?.orderClerks.map(({ clerkId, name }) => ({ clerkId, clerkName: name })),
    seryName: head?.seryName,
    customerId: customer?.customerId,
    customerName: customer?.name ?? '',
    customerMobile: customer?.mobile,
    ...(sums.ok && sums.data),
  }
  return {
    ...row,
    ...known,
    ...Object.fromEntries(Object.entries(row).filter(([, value]) => isTold(value))),
  } as OrderRow
}
