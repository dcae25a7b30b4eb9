import { useIntervalFn } from '@vueuse/core'
import { computed, reactive, ref, watch } from 'vue'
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

/**
 * The wait for the next text-message code, also behind another screen: its button shows 60 to 0, each for a second, with
 * `unit` behind it.
 */
export function useCodeWait(unit = '秒再获取') {
  const left = ref(-1)
  const wasSent = ref(false)
  const { pause, resume } = useIntervalFn(() => --left.value < 0 && pause(), 1000, { immediate: false })
  return reactive({
    isOver: computed(() => left.value < 0),
    text: computed(() => {
      if (left.value >= 0) return `${left.value}${unit}`
      return wasSent.value ? '重新发送' : '获取验证码'
    }),
    start() {
      left.value = 60
      wasSent.value = true
      resume()
    },
    /** As if no code had been asked for. */
    reset() {
      left.value = -1
      wasSent.value = false
      pause()
    },
  })
}
