import { workNames } from '../../facts/columns/piecework'
import { flowStatus } from '../../facts/money'
import { serviceKinds } from '../../facts/orders'
import { figureTypes } from '../../facts/salary'
import { orderFlowKinds } from '../common/payments/records'
import type { ShareLine } from './shares'
import { workKinds, type WorkKind } from './work'

// What salary plans know by a code: the kinds of income and of work that commissions are paid for, and the figures that
// standards compare.

/** Pages know the first four by their names. */
const moneyItems = {
  early: { stepId: 1, stepName: '订单前期' },
  late: { stepId: 2, stepName: '订单后期' },
  otherIncome: { stepId: 3, stepName: '其他收入' },
  recharge: { stepId: 4, stepName: '充值收入' },
  service: { stepId: 5, stepName: '服务收款' },
}
/** The `stepId` of work follows from the code of its shares, or else of its analyses. */
export const codeOf = (kind: WorkKind) => {
  const codes: { share?: number; analysed?: number } = workKinds[kind]
  return 100 + (codes.share ?? 20 + codes.analysed!)
}
export const workItems = new Map((Object.keys(workKinds) as WorkKind[]).map((kind) => [codeOf(kind), kind]))

/** What commissions are paid for. */
export const salaryItems = [
  ...Object.values(moneyItems).map((item) => ({ ...item, stepType: figureTypes.money })),
  ...[...workItems].map(([stepId, kind]) => ({
    stepId,
    stepName: workNames[kind],
    stepType: figureTypes.pieces,
  })),
]

/** By `stepId`. */
export const figures = { own: 201, store: 202, part: 203, orders: 204 }
const owners = { person: 1, store: 2 }
/** What standards compare. */
export const salarySteps = [
  { stepId: figures.own, stepName: '个人业绩', stepType: figureTypes.money, type: owners.person },
  { stepId: figures.store, stepName: '门店业绩', stepType: figureTypes.money, type: owners.store },
  { stepId: figures.part, stepName: '个人业绩占比', stepType: figureTypes.percentage, type: owners.person },
  { stepId: figures.orders, stepName: '接单数', stepType: figureTypes.pieces, type: owners.person },
]

export function moneyItemOf({ flow, order }: ShareLine) {
  if (flow.otherOrderId) return moneyItems.otherIncome
  if (flow.status === flowStatus.recharge || flow.status === flowStatus.cardRefund) return moneyItems.recharge
  const stage = orderFlowKinds[flow.status]?.stage
  if (stage === 'middle' || order?.serviceType === serviceKinds.service) return moneyItems.service
  return stage && moneyItems[stage]
}
