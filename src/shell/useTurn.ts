import { onScopeDispose, reactive, ref, watchEffect } from 'vue'

/** What comes up by itself at the start of the day, in the order in which it is shown. */
const popUps = ['news', 'update', 'reminder'] as const
type PopUp = (typeof popUps)[number]

const waiting = reactive(new Set<PopUp>())

/**
 * True once all earlier pop-ups are done with, and from then on.
 *
 * @param isPending This one is open, or it isn't known yet whether it has something to say.
 */
export function useTurn(popUp: PopUp, isPending: () => boolean) {
  watchEffect(() => (isPending() ? waiting.add(popUp) : waiting.delete(popUp)), { flush: 'sync' })
  onScopeDispose(() => waiting.delete(popUp))

  const hasTurn = ref(false)
  const earlier = popUps.slice(0, popUps.indexOf(popUp))
  // after the drawing: all that stand on the page have spoken up by then
  watchEffect(() => (hasTurn.value ||= !earlier.some((other) => waiting.has(other))), { flush: 'post' })
  return hasTurn
}
