import { isAbove, less, rounded, type Amount } from '../../money'

/** What a card gets = what is received + the gift + what stays owed. */
export type CardAmounts = Record<'totalAmount' | 'received' | 'giveAmount', string>

/** "12." is on its way to "12.5". */
const isWellFormed = (amount: string) => /^\d+(\.\d{0,2})?$/.test(amount)
const malformed = '请正确输入金额格式（最多两位小数）'

/** The gift is free to be typed, and the arrears follow, once the two other amounts fit. */
export const isOpenForGift = ({ totalAmount, received }: CardAmounts) =>
  isWellFormed(totalAmount) && isWellFormed(received) && !isAbove(received, totalAmount)

export function faultOf(amounts: CardAmounts, field: keyof CardAmounts) {
  const { totalAmount, received, giveAmount } = amounts
  if (amounts[field] === '') return field === 'giveAmount' ? undefined : '请输入'
  if (!isWellFormed(amounts[field])) return malformed
  if (field === 'giveAmount') {
    const room = less(totalAmount, received)
    return isAbove(giveAmount, room) ? `赠送金额不能高于${room}` : undefined
  }
  if (totalAmount === '' || !isAbove(received, totalAmount)) return undefined
  return field === 'totalAmount' ? '充值金额不能低于实收金额' : '实收金额不能大于充值金额'
}

/** Of what pays a card's debt: nothing but its own limit counts. */
export function faultOfDebt(received: string, owed: Amount) {
  if (received === '') return '请输入'
  if (!isWellFormed(received)) return malformed
  return isAbove(received, owed) ? `补交金额不能大于欠款${owed}` : undefined
}

export const arrearsOf = (amounts: CardAmounts) =>
  isOpenForGift(amounts) && !faultOf(amounts, 'giveAmount')
    ? rounded(less(amounts.totalAmount, amounts.received, amounts.giveAmount))
    : ''
