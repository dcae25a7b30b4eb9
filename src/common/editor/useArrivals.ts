import { promiseTimeout, until } from '@vueuse/core'
import { ref } from 'vue'
import { useArriving } from '@/core/blocks'

/** Files on their way into the text. Calls `follow` when they stand there. */
export function useArrivals(follow: () => void) {
  const count = ref(0)
  let isWhole = true

  /** Runs what stores files and puts them into the text. */
  async function arrive<T>(work: () => Promise<T>): Promise<T> {
    if (!count.value) isWhole = true
    count.value++
    try {
      return await work()
    } finally {
      // the kit puts what it was given into the text a moment later
      void promiseTimeout(0).then(() => {
        follow()
        count.value--
      })
    }
  }

  useArriving(
    () => count.value > 0,
    async () => {
      await until(count).toBe(0)
      return isWhole
    },
  )
  return { count, arrive, refused: () => void (isWhole = false) }
}

export type Arrivals = ReturnType<typeof useArrivals>
