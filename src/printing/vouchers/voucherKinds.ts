import Decimal from 'decimal.js'
import { capitalAmount } from '@/common/printing'
import { codeTable } from '@/core/blocks'
import { flowStatus } from '@facts/money'
import type { StoreForm } from '../storeForms'
import type { VoucherFlow, VoucherRecord } from './voucher.api'

export type VoucherKind = 'payment' | 'otherIncome' | 'recharge'

interface Line {
  left: string[]
  right: string[]
}

/** Every text on a voucher. */
export interface VoucherTexts {
  title: string
  headings: Line[]
  /** `width` in per cent. */
  columns: { title: string; width: number }[]
  rows: string[][]
  totals: string[][]
  totalsStand: 'inTable' | 'inOwnTable' | 'asLines'
  notice: Line
}

interface Circumstances {
  store: StoreForm
  /** Asked for as a row of the list of other income and expense. */
  isListRow: boolean
}

/** The names of all other kinds come with the flows. */
const cardKinds = codeTable(flowStatus, {
  earnest: '订单定金',
  rest: '订单尾款',
  late: '加挑收款',
  recharge: '会员充值',
  cardPayment: '会员卡扣',
  cardRefund: '会员退款',
  whole: '订单全款',
})
const { cardRefund, otherRefund } = flowStatus
const orderRefunds = [flowStatus.middleRefund, flowStatus.earlyRefund, flowStatus.lateRefund]
const otherEntries = [flowStatus.otherIncome, flowStatus.otherExpense]
const hasStatus = (statuses: number[]) => (flow: VoucherFlow) => statuses.includes(Number(flow.status))
const isValid = ({ cancelStatus }: VoucherFlow) => String(cancelStatus) === '0'

const noticeText = '定金或消费金在国家法律法规公开的情况下恕不退还，请妥善保管此单'
const roomToSign = `顾客签名：${'\u3000'.repeat(5)}`
const rowsOnForm = 3

const shown = (value: string | number | null | undefined) => String(value ?? '')
const labelled = (label: string, value: Parameters<typeof shown>[0]) => `${label}：${shown(value)}`
const sellerOf = (flow: VoucherFlow, otherwise: VoucherFlow['clerkName']) =>
  shown(flow.saleName || (flow.payMethod && otherwise))
const itemOf = (flow: VoucherFlow) =>
  `${shown(flow.collectionType)} ${shown(hasStatus(otherEntries)(flow) ? flow.categoryName3 : flow.serviceNames?.join())}`
const showsType = (flows: VoucherFlow[]) => flows[0]?.categoryName === '其他支出'
const orderNumber = ({ orderNum }: VoucherRecord) => (orderNum ? [labelled('NO', orderNum)] : [])

function head(record: VoucherRecord, number: string[], { customer = '客人姓名', besideCard = [] as string[] } = {}) {
  const card =
    Number(record.isMember) === 1 ? [labelled('会员卡号', record.memberNumber), labelled('余额', record.balance)] : []
  const day = shown(record.dateOfPrinting).replace(/^(\d{4}).(\d\d).(\d\d).*/, '$1年$2月$3日')
  return {
    title: shown(record.storeName),
    headings: [
      { left: [labelled('门店电话', record.storePhone)], right: number },
      { left: [labelled('门店地址', record.storeAddress)], right: [...card, ...besideCard] },
      {
        left: [labelled(customer, record.customerName), labelled('联系电话', record.customerMobile)],
        right: [labelled('打印日期', day)],
      },
    ],
  }
}

interface TableRules {
  isRefund: boolean
  hasType: boolean
  isOutgoing: (flow: VoucherFlow) => boolean
  item: (flow: VoucherFlow) => string
  seller: (flow: VoucherFlow) => string
}

function table(flows: VoucherFlow[], { isRefund, hasType, isOutgoing, item, seller }: TableRules) {
  const titles = isRefund
    ? ['退款日期', '退 款 项 目', '金 额', '退 款 方 式', '销 售 人 员', '类 型']
    : ['收款日期', '收 款 项 目', '金 额', '付 款 方 式', '销 售 人 员', '类 型']
  const widths = hasType ? [18, 18, 16, 16, 16, 16] : [20, 20, 20, 20, 20]
  const filled = flows.map((flow) => [
    shown(flow.paymentTime),
    item(flow),
    `${isOutgoing(flow) ? '-' : ''}${shown(flow.received)}`,
    shown(flow.payMethod),
    seller(flow),
    shown(flow.categoryName),
  ])
  return {
    columns: widths.map((width, place) => ({ title: titles[place]!, width })),
    rows: Array.from({ length: Math.max(rowsOnForm, flows.length) }, (_, row) =>
      widths.map((__, place) => filled[row]?.[place] ?? ''),
    ),
  }
}

const inCapitals = (amount: VoucherRecord['received']) => [labelled('合计人民币(大写)', capitalAmount(amount))]

const paymentTotals = ({ receivables, received, arrears }: VoucherRecord, arrearsLabel = '欠款') => [
  ['付款情况', labelled('应付', receivables), labelled('实付', received), labelled(arrearsLabel, arrears)],
  inCapitals(received),
]

function refundTotals(counted: VoucherFlow[]) {
  const total = Decimal.sum(0, ...counted.map(({ received }) => received || 0))
  // with the decimals that its parts were sent with
  const places = counted.map(({ received }) => String(received).split('.')[1]?.length ?? 0)
  return [['退款情况', labelled('退款金额', total.toFixed(Math.max(0, ...places)))], inCapitals(total.toNumber())]
}

type Writer = (record: VoucherRecord, flows: VoucherFlow[], circumstances: Circumstances) => VoucherTexts

const writers: Record<VoucherKind, Writer> = {
  payment(record, flows, { store }) {
    const isOutgoing = hasStatus([...orderRefunds, cardRefund, otherRefund])
    const isRefund = flows.length > 0 && flows.every(isOutgoing)
    const counts = (flow: VoucherFlow) => isValid(flow) || hasStatus([cardRefund, otherRefund])(flow)
    const number =
      flows.length >= rowsOnForm ? labelled('订单号', record.orderNum) : labelled('NO', flows[0]?.serialNumber)
    const seller = (flow: VoucherFlow) => sellerOf(flow, flow.clerkName)
    const staff = [
      labelled('门市', record.clerkName),
      labelled('手机号', record.storePhone),
      labelled('收银', record.shouYin),
    ]
    return {
      ...head(record, [number]),
      ...table(flows, { isRefund, hasType: showsType(flows), isOutgoing, item: itemOf, seller }),
      totals: isRefund ? refundTotals(flows.filter(counts)) : paymentTotals(record, store.arrearsLabel),
      totalsStand: store.hasTotalsApart ? 'asLines' : 'inTable',
      notice: { left: [noticeText], right: [...staff, roomToSign] },
    }
  },

  otherIncome(record, flows, { store, isListRow }) {
    const isOutgoing = hasStatus([otherRefund])
    const isRefund = flows.length > 0 && flows.every(isListRow ? hasStatus(orderRefunds) : isOutgoing)
    const hasType = showsType(flows)
    function seller(flow: VoucherFlow) {
      if (hasType) return ''
      return store.namesTakerAsSeller ? shown(flow.clerkName) : sellerOf(flow, flow.clerkName)
    }
    return {
      ...head(record, orderNumber(record), { besideCard: [labelled('订单号', flows[0]?.otherOrderNum)] }),
      ...table(flows, { isRefund, hasType, isOutgoing, item: itemOf, seller }),
      totals: isRefund ? refundTotals(flows.filter(isValid)) : paymentTotals(record),
      totalsStand: store.hasTotalsApart ? 'inOwnTable' : 'inTable',
      notice: {
        left: [noticeText, labelled('门市', record.clerkName), labelled('收银', record.shouYin)],
        right: [roomToSign],
      },
    }
  },

  recharge: (record, flows) => ({
    ...head(record, orderNumber(record), { customer: '客户姓名' }),
    ...table(flows, {
      isRefund: false,
      hasType: false,
      isOutgoing: () => false,
      item: ({ status }) => cardKinds.text(status),
      seller: (flow) => sellerOf(flow, record.clerkName),
    }),
    totals: [['付款情况', labelled('实付', record.received)], inCapitals(record.received)],
    totalsStand: 'inTable',
    notice: {
      left: [noticeText],
      right: [labelled('门市', flows[0]?.clerkName), labelled('收银', record.shouYin), roomToSign],
    },
  }),
}

export const voucherTexts = (kind: VoucherKind, record: VoucherRecord, circumstances: Circumstances) =>
  writers[kind](record, record.flows ?? [], circumstances)
