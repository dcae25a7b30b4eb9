import { reactive, shallowReactive } from 'vue'
import { toast } from '@/core/feedback'
import { copyOf } from '@/core/helpers/copyOf'

/** What the lists of a page answer. */
export interface Analysis<Query> {
  readonly asked: Query
  readonly searches: number
}

/**
 * The search of a page with several lists. They load what was `asked`, and name `searches` in their `about`: then the
 * figures of the search before go at once, and none stands beside those of another. Lists that are drawn with `resets` as
 * their key begin anew with the defaults.
 */
export function useAnalysis<Query extends object>(defaults: () => Query, check?: (query: Query) => string | undefined) {
  const query = reactive(defaults()) as Query
  const state = shallowReactive({ asked: defaults(), searches: 0, resets: 0 })

  function search() {
    const fault = check?.(query)
    if (fault) return void toast.warning(fault)
    state.asked = copyOf(query)
    state.searches++
  }

  function reset() {
    Object.assign(query, defaults())
    state.resets++
    search()
  }

  return Object.assign(state, { query, search, reset })
}
