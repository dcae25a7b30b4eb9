import { codeTable } from '@/core/blocks'

/** The kinds of collection that finance searches for. The service keeps both recharges under one number. */
export const collectionKinds = codeTable([
  { code: '7', text: '订单全款' },
  { code: '1', text: '订单定金' },
  { code: '2', text: '订单尾款' },
  { code: '3', text: '加挑收款' },
  { code: '41', text: '前期充值' },
  { code: '42', text: '加挑充值' },
  { code: '5', text: '会员卡扣' },
  { code: '6', text: '会员退款' },
])

const recharge = '4'
const recharges = ['41', '42']

/** A chosen kind as the service reads it. */
export const sentKind = (kind: string) =>
  recharges.includes(kind) ? { status: recharge, chargeType: collectionKinds.text(kind) } : { status: kind }
