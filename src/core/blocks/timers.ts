import { useIntervalFn } from '@vueuse/core'
import { reactive, ref, watch } from 'vue'
import { useInView } from './opening'

/**
 * Runs `poll` every so many milliseconds while its screen is in view and `when` holds, and at once when that begins.
 * A turn is left out while the last one still waits for its answer.
 */
export function usePolling(poll: () => unknown, interval: number, when: () => boolean = () => true) {
  let isWaiting = false
  async function turn() {
    if (isWaiting) return
    isWaiting = true
    try {
      await poll()
    } finally {
      isWaiting = false
    }
  }
  const { pause, resume } = useIntervalFn(turn, interval, { immediate: false, immediateCallback: true })
  const isInView = useInView()
  watch(
    () => isInView.value && when(),
    (isWanted) => (isWanted ? resume() : pause()),
    { immediate: true },
  )
}

/** Counts seconds down to 0, also behind another screen, and ends with its own. `left` is 0 while it doesn't run. */
export function useCountdown(seconds: number, done?: () => unknown) {
  const left = ref(0)
  const { pause, resume } = useIntervalFn(
    () => {
      if (--left.value > 0) return
      pause()
      done?.()
    },
    1000,
    { immediate: false },
  )
  return reactive({
    left,
    start(from = seconds) {
      left.value = from
      resume()
    },
    stop() {
      left.value = 0
      pause()
    },
  })
}
