import { reactive, shallowReactive } from 'vue'
import { useNewDay, useTypedSearch } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { copyOf } from '@/core/helpers/copyOf'
import { isEqual } from '@/core/helpers/isEqual'
import { whileBusy } from '@/core/presses'

/** What the lists of a page answer. */
export interface Analysis<Query> {
  readonly asked: Query
  readonly searches: number
  /** Makes a file of what stands in the search fields, which is searched for first; none where that can't be. */
  save: (file: () => Promise<unknown>) => Promise<unknown>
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

  function ask() {
    state.asked = copyOf(query)
    state.searches++
  }

  const takesTyped = useTypedSearch()
  /** `turn` shows other lists of the page, which begin with this search. */
  async function search(turn?: () => unknown) {
    if (!(await takesTyped())) return false
    const fault = check?.(query)
    if (fault) toast.warning(fault)
    if (fault) return false
    turn?.()
    ask()
    return true
  }

  const save = (file: () => Promise<unknown>) =>
    whileBusy(async () => (await takesTyped()) && (isEqual(query, state.asked) || (await search())) && file())

  function reset() {
    Object.assign(query, defaults())
    state.resets++
    ask()
  }

  return Object.assign(state, { query, search, reset, save })
}
