import { auditStates, flowStatus } from '../../../facts/money'
import { otherBalance } from '../../common/payments/balances'
import { isVoided, type Flow } from '../../common/payments/records'
import { sumOf } from '../../kernel/money'
import type { Studio } from '../../kernel/records'
import { flowRow } from '../../payments/tradeInfo'
import type { OtherOrder } from './records'

const storeName = ({ collection }: Studio, storeId: number) => collection('stores').find(storeId)?.name ?? ''

/** The worst that auditors have said, and not audited as long as one flow isn't. */
function auditOf(flows: readonly Flow[]) {
  const has = (state: number) => flows.some(({ auditStatus }) => auditStatus === state)
  if (has(auditStates.rejected)) return auditStates.rejected
  return !flows.length || has(auditStates.open) ? auditStates.open : auditStates.passed
}

/** Another income with its money. How it was paid is told by its first payment. */
export function incomeRow(studio: Studio, order: Readonly<OtherOrder>) {
  const flows = studio.collection('flows').where({ otherOrderId: order.id })
  const payments = flows.filter(({ status }) => status === flowStatus.otherIncome)
  const { received, arrears, refunded, refundable } = otherBalance(studio, order)
  const [first] = payments
  return {
    ...order,
    type: 1,
    storeName: storeName(studio, order.storeId),
    received,
    arrears,
    refundAmount: refunded,
    refundStatus: Number(refunded > 0 && !refundable),
    payMethodId: first?.payMethodId ?? '',
    payMethod: first?.payMethod ?? '',
    payeeId: first?.payeeId ?? order.clerkId,
    payee: first?.payee ?? order.clerkName,
    paymentTime: first?.paymentTime ?? order.createTime,
    auditStatus: auditOf(flows.filter((flow) => !isVoided(flow))),
  }
}
export type IncomeRow = ReturnType<typeof incomeRow>

/** On the wire an expense's customer is whoever took the money. */
export function expenseRow(studio: Studio, flow: Readonly<Flow>) {
  const { withdrawerId: customerId, withdrawer: customerName, serialNumber: otherOrderNum } = flow
  const { payeeId: clerkId, payee: clerkName } = flow
  return {
    ...flowRow(studio, flow),
    type: 2,
    customerId,
    customerName,
    mobile: '',
    clerkId,
    clerkName,
    otherOrderNum,
  }
}
export type ExpenseRow = ReturnType<typeof expenseRow>

/** A collection or refund of another income, as its dialogs list it. */
export const incomeFlowRow = (
  studio: Studio,
  flow: Readonly<Flow>,
  { serialNumber, mobile }: Readonly<OtherOrder>,
) => ({
  ...flowRow(studio, flow),
  otherOrderNum: serialNumber,
  mobile,
})

/** What has come in by these, less what was given back. */
export const netIncome = (rows: readonly IncomeRow[]) =>
  sumOf(rows, ({ received, refundAmount }) => Math.round((received - refundAmount) * 100)) / 100
