import { useAnswer } from '@/core/blocks'
import { ask } from '@/core/feedback'
import { useVoucher } from '@/printing'
import type { CardSale, ChargedCard } from './card'

/** `await openCard({ name, mobile, sale })` is true when a card was opened. */
export const useOpenCard = () => useAnswer(() => import('./charge/OpenCard.vue'))

/** Recharges a card and offers the voucher; `closed` runs between the two. True when the card was recharged. */
export function useRechargeCard() {
  const openDialog = useAnswer(() => import('./charge/RechargeCard.vue'))
  const printVoucher = useVoucher()
  return async (props: { card: ChargedCard; sale?: CardSale }, closed?: () => unknown) => {
    const flowId = await openDialog(props)
    void closed?.()
    if (flowId && (await ask('充值成功是否打印凭证?'))) await printVoucher({ kind: 'recharge', ids: [flowId] })
    return flowId !== undefined
  }
}

/** Sells credit at a selection: finds the customer's card and recharges it, or opens one. */
export function useCardSale() {
  const findCard = useAnswer(() => import('./charge/CardByPhone.vue'))
  const openCard = useOpenCard()
  const rechargeCard = useRechargeCard()
  return async (customer: { name: string; mobile: string }, sale: CardSale) => {
    const found = await findCard({ mobile: customer.mobile })
    if (found?.card) await rechargeCard({ card: found.card, sale })
    else if (found) await openCard({ name: customer.name, mobile: found.mobile, sale })
  }
}
