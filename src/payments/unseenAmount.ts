import { useEventListener } from '@vueuse/core'
import { decimal, type Amount } from './money'

/**
 * What holds a save back whose press has changed the amount: it may have ended a choice that proposes another one, which
 * nobody has seen yet.
 *
 *     const unseenAmount = useUnseenAmount(() => form.received)
 *     const dialog = useFormDialog({ check: unseenAmount, … })
 */
export function useUnseenAmount(amount: () => Amount) {
  let seen: Amount | undefined
  // the second press of a double click sees nothing new
  function look({ detail }: UIEvent) {
    if (detail < 2) seen = amount()
  }
  useEventListener(window, ['mousedown', 'keydown'], look, { capture: true })
  return () =>
    seen === undefined || decimal(seen).eq(decimal(amount())) ? undefined : '金额刚刚有了变动，请核对后再保存'
}
