import type { VoucherFlow, VoucherRecord } from '../../src/printing/vouchers/voucher.api'
import { takers, journalPages } from '../common/callers'
import { namesOf } from '../common/orders/records'
import { phoneFor } from '../common/organisation/phones'
import { balanceOf, cardBalance, otherBalance } from '../common/payments/balances'
import { orderFlowKinds, type Flow } from '../common/payments/records'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { momentText } from '../kernel/moments'
import { cents, sumOf, yuan } from '../kernel/money'
import type { Studio } from '../kernel/records'
import { findFlow } from '../payments/findFlow'

/** Vouchers show amounts as they are sent. */
const onPaper = (amount: number) => amount.toFixed(2)

/**
 * How the stages and other incomes stand that these flows belong to. Money of neither, a deposit or a recharge, stands for
 * itself.
 */
function amountsOf(studio: Studio, flows: readonly Flow[]) {
  const accounts = new Map(
    flows.map((flow) => {
      const other = studio.collection('otherOrders').find(flow.otherOrderId)
      if (other) return [`other ${other.id}`, otherBalance(studio, other)]
      const stage = orderFlowKinds[flow.status]?.stage
      if (!stage) return [`${flow.id}`, { due: flow.received, received: flow.received, arrears: 0 }]
      const growNum = stage === 'early' ? 1 : flow.growNum
      return [`${flow.orderId} ${growNum} ${stage}`, balanceOf(studio, flow.orderId, growNum)[stage]]
    }),
  )
  const sum = (name: 'due' | 'received' | 'arrears') =>
    onPaper(yuan(sumOf([...accounts.values()], (one) => cents(one[name]))))
  return { receivables: sum('due'), received: sum('received'), arrears: sum('arrears') }
}

const voucherFlow = ({ collection }: Studio, flow: Flow): VoucherFlow => ({
  id: flow.id,
  paymentTime: flow.paymentTime,
  status: String(flow.status),
  cancelStatus: flow.cancelStatus,
  collectionType: flow.collectionType,
  categoryName: flow.categoryName,
  categoryName3: flow.categoryName3 || flow.categoryName2,
  otherOrderNum: collection('otherOrders').find(flow.otherOrderId)?.serialNumber ?? flow.serialNumber,
  serviceNames: flow.orderServices.flatMap(
    ({ serviceId }) => collection('orderServices').find(serviceId)?.productName ?? [],
  ),
  received: onPaper(flow.received),
  payMethod: flow.payMethod,
  saleName: flow.saleName,
  clerkName: flow.payee,
  serialNumber: flow.serialNumber,
})

interface VoucherQuery {
  ids?: unknown[]
  id?: unknown
  /** Of another income or an expense, of which `id` is the row. */
  otherOrderNum?: string
}

const rowsOnPaper = 3

/** The ids of the flows that a voucher is for; of another income, those of the last ones. */
function idsMeant({ collection, body: { ids, id, otherOrderNum } }: Call<VoucherQuery>) {
  const other = collection('otherOrders').find(id)
  if (!otherOrderNum || other?.serialNumber !== otherOrderNum) return ids ?? [id]
  return collection('flows')
    .where({ otherOrderId: other.id })
    .slice(-rowsOnPaper)
    .map((flow) => flow.id)
}

/** Whoever takes money, and whoever goes through what was taken. */
const voucherPages = [...takers, ...journalPages]

export const voucherEndpoints = [
  route<VoucherQuery>('post', 'sorvane/guest/payment/smallTriptych', voucherPages, (call) => {
    const { collection } = call
    const ids = idsMeant(call)
    const flows = ids.flatMap((id) => findFlow(call, id) ?? [])
    const [first] = flows
    if (!ids.length) return refuse('还没有收款，没有可打印的凭证')
    if (!first || flows.length < ids.length) return refuse('该收款记录不存在或已删除')

    const store = collection('stores').find(first.storeId)!
    const order = collection('orders').find(first.orderId)
    const customer = collection('customers').find(first.customerId)
    const other = collection('otherOrders').find(first.otherOrderId)
    const card =
      collection('memberCards').find(flows.find(({ memberId }) => memberId)?.memberId) ??
      collection('memberCards').where({ customerId: first.customerId, isDel: 0 })[0]
    return ok({
      storeName: store.name,
      storePhone: store.phone,
      storeAddress: store.address,
      orderNum: order?.orderNum ?? '',
      isMember: card ? 1 : 0,
      memberNumber: card?.cardNumber,
      balance: card && onPaper(cardBalance(call, card.id).balance),
      customerName: other?.customerName ?? (first.withdrawer || (customer?.name ?? card?.name)),
      customerMobile: phoneFor(call, other?.mobile ?? customer?.mobile ?? card?.mobile ?? ''),
      dateOfPrinting: momentText(),
      ...amountsOf(call, flows),
      clerkName: other?.clerkName ?? namesOf(order?.orderClerks ?? card?.memberClerks ?? []),
      shouYin: first.payee,
      flows: flows.map((flow) => voucherFlow(call, flow)),
    } satisfies VoucherRecord)
  }),
]
