import { createSharedComposable, useNow } from '@vueuse/core'
import { computed } from 'vue'
import { formatDate } from '../helpers/dates'

/** The present day, for what has to follow when the page is left open overnight: 今天 is another day by then. */
export const useToday = createSharedComposable(() => {
  const now = useNow({ interval: 60_000 })
  return computed(() => formatDate(now.value))
})
