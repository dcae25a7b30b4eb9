import { codeTable } from '@/core/blocks'

/** The kinds of collection that the journal is searched for. */
export const collectionKinds = codeTable({
  inFull: { code: '7', text: '订单全款' },
  deposit: { code: '1', text: '订单定金' },
  rest: { code: '2', text: '订单尾款' },
  addOn: { code: '3', text: '加挑收款' },
  earlyRecharge: { code: '41', text: '前期充值' },
  addOnRecharge: { code: '42', text: '加挑充值' },
  cardPayment: { code: '5', text: '会员卡扣' },
  cardRefund: { code: '6', text: '会员退款' },
})

/** The service keeps both recharges under one number. */
const recharge = '4'

/** A chosen kind as the service reads it. */
export const sentKind = (kind: string) =>
  collectionKinds.is(kind, 'earlyRecharge', 'addOnRecharge')
    ? { status: recharge, chargeType: collectionKinds.text(kind) }
    : { status: kind }
