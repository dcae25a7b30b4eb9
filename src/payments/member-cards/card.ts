import type { FormItemRule } from 'element-plus'
import type { ChosenRegion } from '@/common/regions'
import type { RoundKey } from '@/common/rounds'
import { isMaskedPhone, isPhone } from '@/core/helpers/texts'
import type { Flow } from '../flow'
import { isAbove, less, type Amount } from '../money'

export type CardSums = Record<
  'totalAmount' | 'received' | 'giveAmount' | 'arrears' | 'consumpAmount' | 'balance',
  Amount
> & {
  /** What can be paid out, where the service tells it: money that was given back to the card counts too. */
  payable?: Amount
}

/** What can go back of a card's money, or of its gift: no more than is left, and nothing that was never paid in. */
export function refundableOf(sums: CardSums, isGift?: boolean) {
  if (!isGift && sums.payable !== undefined) return sums.payable
  const left = isGift ? sums.balance : less(sums.balance, sums.arrears)
  const most = isGift ? sums.giveAmount : sums.received
  if (isAbove(left, most)) return most
  return isAbove(left, 0) ? left : 0
}

export interface MemberCard extends CardSums {
  /** What can be paid of its debt, where the service takes money for that. */
  payableDebt?: Amount
  id: number
  storeId: number
  storeName: string
  customerId: number
  cardNumber: string
  name: string
  mobile: string
  /** Type and method are those of the opening. */
  chargeType: string
  payMethodId: string
  payMethod: string
  memberClerks?: { clerkName: string }[] | null
  createTime: string
  remark: string
}

/** A colleague may just have charged it. */
export const sumsOn = ({ totalAmount, balance, arrears }: MemberCard) => [totalAmount, balance, arrears].map(Number)

/** Who has opened a card. */
export const openersOf = ({ memberClerks }: MemberCard) => memberClerks?.map(({ clerkName }) => clerkName).join('，')

/** All that a recharge takes from its card. */
export type ChargedCard = Pick<MemberCard, 'id' | 'storeId' | 'cardNumber' | 'name'>

/** The round at whose selection a card is sold. */
export type CardSale = RoundKey

export const usualChargeTypes = { early: '前期充值', addOn: '加挑充值' }

/** Flags are "1" and "0", sexes "1" and "2". */
export type CardBaby = Record<'isBorn' | 'babyName' | 'babySex' | 'babyBirthday' | 'childBrith' | 'isLunar', string>

export interface CardDocument {
  member: MemberCard
  customer: Partial<ChosenRegion> & { wechatNumber?: string; address?: string; sourceType?: string }
  babyList: CardBaby[]
}

/** Money that went onto a card or from it. */
export interface CardRecord extends Flow {
  flowId?: number | null
  orderNum?: string
  totalAmount?: Amount
  giveAmount?: Amount
  /** 1: it has a voucher. */
  type: number
  isStoreDel: number
}

export const mobileRule: FormItemRule = {
  required: true,
  trigger: 'blur',
  validator: (_, mobile: string, done) =>
    done(isPhone(mobile) || isMaskedPhone(mobile) ? undefined : '请输入正确的手机号码'),
}
