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

  async function check() {
    const form = formNow()
    Object.assign(form, { customerId: '', userType: '' })
    if (!form.mobile) return
    const result = await latest(findPayer(form.mobile))
    if (!result?.ok || form !== formNow()) return
    const { user, userType } = result.data ?? {}
    Object.assign(form, { customerId: user?.customerId ?? '', userType: userType ?? '' })
    hasCard.value = Boolean(user?.id)
    if (!hasCard.value && card.memberIdFor(form.payMethodId)) Object.assign(form, { payMethodId: '', payMethod: '' })
  }

  return { hasCard, check }
}
