import { reactive, shallowRef } from 'vue'
import { useAnswer } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { readablePhone } from '@/core/helpers/texts'
import { loadCard } from '../member-cards/cards.api'
import { creditMethodId, isCardMethod } from '../pay-methods/payMethods.api'
import CardChoice from './CardChoice.vue'
import type { PayingCard } from './cardPayment.api'
import { needsTextCode } from './paymentSettings'
import TextCodeCheck from './TextCodeCheck.vue'

/**
 * Paying by member card: which card, and whether its holder agrees. It stands behind a `PayMethodField`.
 *
 *     const card = useCardPayment(() => order.customerMobile)
 *     if (!(await card.isReady(form.payMethodId))) return
 *     const result = await save({ ...form, memberId: card.memberIdFor(form.payMethodId) })
 *     if (result.ok) card.reset()
 */
export function useCardPayment(mobile: () => string | undefined | Promise<string>) {
  const askCard = useAnswer(CardChoice)
  const askCode = useAnswer(TextCodeCheck)
  const card = shallowRef<PayingCard>()
  /** The card of a flow that is being corrected, which pays unless another is chosen. */
  let keptId: number | undefined
  /** The mobile whose holder has read out a code. */
  let agreed: string | undefined

  function firstMobile() {
    const known = card.value?.mobile ?? mobile()
    return known instanceof Promise ? known.then(readablePhone) : readablePhone(known)
  }

  async function agrees(holder: string, isCardChoice = false) {
    if (!needsTextCode(isCardChoice)) return true
    if (!(await askCode({ mobile: holder }))) return false
    agreed = holder
    return true
  }

  function forget() {
    card.value = keptId = undefined
  }

  /** Who is asked: the holder of the card that pays, also where it isn't chosen anew. */
  async function holderFor(payMethodId: unknown) {
    if (card.value) return card.value.mobile
    if (!isCardMethod(payMethodId) || !keptId) return (await mobile()) ?? ''
    const result = await loadCard(keptId)
    return result.ok ? (result.data.member.mobile ?? '') : undefined
  }

  const memberIdFor = (payMethodId: unknown) => (isCardMethod(payMethodId) ? (card.value?.id ?? keptId) : undefined)

  return reactive({
    card,
    forget,
    /** No other method ever charges a card. */
    memberIdFor,
    /** False when the user gave up; a card that was taken before stays then. */
    async choose() {
      const chosen = await askCard({
        mobile: firstMobile(),
        mayTake: (one) => agrees(one.mobile, true),
      })
      if (chosen) card.value = chosen
      return chosen !== undefined
    },
    /** For the next payment, or the correction of one that this card made. */
    reset(memberId?: number | null) {
      forget()
      keptId = memberId || undefined
      agreed = undefined
    },
    /** Whether a payment by this method may be sent. Where a code is still wanted it asks, and the user saves again. */
    async isReady(payMethodId: unknown, { asksCode = true } = {}) {
      if (isCardMethod(payMethodId) && !memberIdFor(payMethodId)) {
        toast.warning('请选择会员卡信息')
        return false
      }
      const spendsCredit = isCardMethod(payMethodId) || String(payMethodId) === creditMethodId
      if (!asksCode || !spendsCredit || !needsTextCode()) return true
      const holder = await holderFor(payMethodId)
      if (holder && agreed === holder) return true
      if (holder) await agrees(holder)
      else if (holder === '') toast.warning('没有可以接收验证码的手机号')
      return false
    },
  })
}

export type CardPayment = ReturnType<typeof useCardPayment>
