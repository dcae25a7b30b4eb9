import { ref } from 'vue'
import { useLatest } from '@/core/blocks'
import type { useCardPayment } from '@/payments'
import type { EntryForm } from './entryForm'
import { findPayer } from './otherIncome.api'

/** Who pays an income that is entered, and whether a card can. */
export function usePayer(formNow: () => EntryForm, card: ReturnType<typeof useCardPayment>) {
  /** Whether the payer has a member card. In doubt the method stays on offer. */
  const hasCard = ref(true)
  const latest = useLatest()
  /** The mobile that was asked for last; without an answer where that failed. */
  let asked: { mobile: string; answer?: Promise<unknown> } = { mobile: '' }

  async function ask() {
    const form = formNow()
    Object.assign(form, { customerId: '', userType: '' })
    const refuseCard = () =>
      card.memberIdFor(form.payMethodId) && Object.assign(form, { payMethodId: '', payMethod: '' })
    // it was chosen for another payer
    if (![asked.mobile, card.card?.mobile].includes(form.mobile)) refuseCard()
    if (!form.mobile) return
    const result = await latest(findPayer(form.mobile))
    if (!result?.ok) {
      asked.answer = undefined
      return
    }
    if (form !== formNow()) return
    const { user, userType } = result.data ?? {}
    Object.assign(form, { customerId: user?.customerId ?? '', userType: userType ?? '' })
    hasCard.value = Boolean(user?.id)
    if (!hasCard.value) refuseCard()
  }
  function check() {
    const answer = ask()
    asked = { mobile: formNow().mobile, answer }
    return answer
  }

  return {
    hasCard,
    check,
    /** For a save, which may come before the field is left: waits until the payer is known. */
    known: () => (asked.mobile === formNow().mobile && asked.answer) || check(),
    reset() {
      hasCard.value = true
      asked = { mobile: '' }
    },
  }
}
