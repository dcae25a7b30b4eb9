import { reactive, shallowReactive } from 'vue'
import { useNewDay } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { copyOf } from '@/core/helpers/copyOf'
import { isEqual } from '@/core/helpers/isEqual'

/** What the lists of a page answer. */
export interface Analysis<Query> {
  readonly asked: Query
  readonly searches: number
  /** Searches for what stands in the search fields, if that is something else: for files. False where it can't be. */
  searchTyped: () => boolean
}

interface AnalysisOptions<Query> {
  /** What the page begins with in place of some defaults: 重置 leaves it out. */
  first?: () => Partial<Query>
  /** Says what is wrong with a search, which then isn't sent. */
  check?: (query: Query) => string | undefined
}

/**
 * The search of a page with several lists. They load what was `asked`, and name `searches` in their `about`: then the
 * figures of the search before go at once, and none stands beside those of another. Lists that are drawn with `resets` as
 * their key begin anew with the defaults.
 */
export function useAnalysis<Query extends object>(
  defaults: () => Query,
  { first, check }: AnalysisOptions<Query> = {},
) {
  const begin = (): Query => ({ ...defaults(), ...first?.() })
  const query = reactive(begin()) as Query
  const state = shallowReactive({ asked: begin(), searches: 0, resets: 0 })
  useNewDay(begin, (renewed) => {
    Object.assign(query, renewed(query))
    const asked = renewed(state.asked)
    if (asked !== state.asked) Object.assign(state, { asked, searches: state.searches + 1 })
  })

  function search() {
    const fault = check?.(query)
    if (fault) return void toast.warning(fault)
    state.asked = copyOf(query)
    state.searches++
  }

  function searchTyped() {
    if (!isEqual(query, state.asked)) search()
    return isEqual(query, state.asked)
  }

  function reset() {
    Object.assign(query, defaults())
    state.resets++
    search()
  }

  return Object.assign(state, { query, search, reset, searchTyped })
}
