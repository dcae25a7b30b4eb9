import { flowStatus } from '../../../facts/money'
import { namesOf } from '../../common/orders/records'
import { inGroup } from '../../common/organisation/access'
import { cardBalance, payableFrom } from '../../common/payments/balances'
import type { MemberCard } from '../../common/payments/records'
import { refuse, type Call } from '../../kernel/endpoint'
import type { Studio } from '../../kernel/records'

/** A card is used in all stores of its group. */
export function findCard(call: Call<unknown>, id: unknown) {
  const card = call.collection('memberCards').find(id)
  return card && !card.isDel && inGroup(call, card.storeId) ? card : undefined
}

export const cardGone = refuse('该会员卡不存在或已删除')

export const firstRechargeOf = ({ collection }: Studio, memberId: number) =>
  collection('flows').where({ memberId, status: flowStatus.recharge })[0]

export function cardRow(studio: Studio, card: Readonly<MemberCard>) {
  const first = firstRechargeOf(studio, card.id)
  const sums = cardBalance(studio, card.id)
  return {
    ...card,
    ...sums,
    payableDebt: sums.arrears,
    payable: payableFrom(studio, card.id),
    storeName: studio.collection('stores').find(card.storeId)?.name ?? '',
    clerkName: namesOf(card.memberClerks),
    payMethodId: first?.payMethodId ?? '',
    payMethod: first?.payMethod ?? '',
  }
}

export const path = 'sorvane/membership'
export const ofPages = ['/memberList', '/memberCards']
