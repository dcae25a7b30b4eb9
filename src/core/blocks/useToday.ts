import { useNow } from '@vueuse/core'
import { computed, watch } from 'vue'
import { copyOf } from '../helpers/copyOf'
import { formatDate } from '../helpers/dates'
import { isEqual } from '../helpers/isEqual'

/** Servers that are asked for today mean their own, and their clocks may be a little behind. */
const leeway = 30_000

/** The present day, for what has to follow when the page is left open overnight: 今天 is another day by then. */
export function useToday() {
  const now = useNow({ interval: 10_000 })
  return computed(() => formatDate(now.value.getTime() - leeway))
}

const hasDay = (value: unknown) => /\d{4}-\d\d/.test(JSON.stringify(value) ?? '')
const daysIn = (query: object) => Object.fromEntries(Object.entries(query).filter(([, value]) => hasDay(value)))

/**
 * Runs `turn` on each new day. `renewed` brings a query along that still has the days it began with, those of `begin`:
 * nobody has chosen them. Any other comes back as it is. Lists do so by themselves.
 */
export function useNewDay<Query extends object>(
  begin: () => Query,
  turn: (renewed: <Kept extends Query | undefined>(query: Kept) => Kept) => void,
) {
  const day = useToday()
  watch(
    () => ({ day: day.value, days: daysIn(begin()) }),
    (now, before) => {
      if (now.day === before.day) return
      const isKept = (query: object) =>
        Object.entries(before.days).every(([field, value]) => isEqual(query[field as never], value))
      const isOther = !isEqual(now.days, before.days)
      turn((query) => (query && isOther && isKept(query) ? { ...query, ...copyOf(now.days) } : query))
    },
  )
}
