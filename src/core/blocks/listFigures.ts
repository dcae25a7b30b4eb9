import { promiseTimeout } from '@vueuse/core'
import { shallowReactive, watch, type Ref } from 'vue'
import type { CallResult } from '../request'

/** Counts and totals of a list, each by a call of its own, with the list's query. */
export type FigureCalls<Query, Figures> = {
  [Name in keyof Figures]: (query: Query) => Promise<CallResult<Figures[Name]>>
}

/** Mostly figures come with their rows; until then nothing flickers. In ms. */
const unnoticed = 300

/** Figures never tell of other rows than those that are shown: they come after them, and go when others come. */
export function useFigures<Query, Figures>(
  calls: FigureCalls<Query, Figures> | undefined,
  searched: Ref<Query | undefined>,
) {
  const values = shallowReactive({}) as Partial<Figures>
  /** The search that each belongs to. */
  const told = new Map<keyof Figures, Query | undefined>()
  const loads = (Object.keys(calls ?? {}) as (keyof Figures)[]).map((name) => {
    let asked = 0
    let newest = 0
    return async (query: Query, rows: Promise<boolean>) => {
      const own = ++asked
      const answer = calls![name](query)
      const areShown = await rows
      const shown = searched.value
      const result = await answer
      if (!areShown || searched.value !== shown || own < newest) return
      if (!result.ok && told.get(name) === shown) return // the last ones of this search stay
      newest = own
      told.set(name, shown)
      values[name] = result.ok ? (result.data ?? undefined) : undefined
    }
  })
  async function dropOthers() {
    await promiseTimeout(unnoticed)
    for (const [name, search] of told) if (search !== searched.value) delete values[name]
  }
  if (calls) watch(searched, dropOthers)
  return { values, load: (query: Query, rows: Promise<boolean>) => loads.forEach((load) => void load(query, rows)) }
}
