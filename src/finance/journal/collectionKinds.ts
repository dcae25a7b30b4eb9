import { asTexts, codeTable } from '@/core/blocks'
import { flowStatus, rechargeKinds } from '@facts/money'
import type { JournalFlow } from './journal.api'

/** The kinds of collection that the journal is searched for. */
export const collectionKinds = codeTable(asTexts({ ...flowStatus, ...rechargeKinds }), {
  whole: '订单全款',
  earnest: '订单定金',
  rest: '订单尾款',
  late: '加挑收款',
  earlyRecharge: '前期充值',
  addOnRecharge: '加挑充值',
  cardPayment: '会员卡扣',
  cardRefund: '会员退款',
})

/** The service keeps both recharges under one number. */
const recharge = String(flowStatus.recharge)

/** A chosen kind as the service reads it. */
export const sentKind = (kind: string) =>
  collectionKinds.is(kind, 'earlyRecharge', 'addOnRecharge')
    ? { status: recharge, chargeType: collectionKinds.text(kind) }
    : { status: kind }

/** The kind of a row in words: a recharge that isn't an early one is an add-on. */
export function kindOf({ status, chargeType }: Pick<JournalFlow, 'status' | 'chargeType'>) {
  if (String(status) !== recharge) return collectionKinds.text(status)
  const early = collectionKinds.text(rechargeKinds.earlyRecharge)
  return chargeType === early ? early : collectionKinds.text(rechargeKinds.addOnRecharge)
}
