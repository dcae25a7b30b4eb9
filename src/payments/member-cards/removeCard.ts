import { asSeen, runDelete, type PagedList } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { moneyText } from '@/core/helpers/numbers'
import { decimal, isAbove, isNumeric } from '../money'
import { sumsOn, type MemberCard } from './card'
import { deleteCard } from './cards.api'

/** Whatever was ever paid in: what counts is that nothing is left. */
export const isUsedUp = ({ balance }: MemberCard) => isNumeric(balance) && decimal(balance).isZero()

export async function removeCard(list: PagedList<MemberCard, object>, card: MemberCard) {
  if (!isUsedUp(card)) return void toast.error('卡内还有余额不能删除！')
  await runDelete({
    ask: isAbove(card.arrears, 0) ? `该会员卡还欠款 ${moneyText(card.arrears)} 元，确认删除吗？` : undefined,
    send: asSeen(list, [card], sumsOn, () => deleteCard(card.id)),
    okText: true,
    after: list.reload,
  })
}
