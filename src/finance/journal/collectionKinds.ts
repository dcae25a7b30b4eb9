import { asTexts, codeTable } from '@/core/blocks'
import { flowStatus, rechargeKinds } from '@facts/money'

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
