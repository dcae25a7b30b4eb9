import { shallowReactive } from 'vue'
import type { CallResult } from '../request'

/** Counts and totals of a list, each by a call of its own, with the list's query. */
export type FigureCalls<Query, Figures> = {
  [Name in keyof Figures]: (query: Query) => Promise<CallResult<Figures[Name]>>
}

/** Figures never tell of other rows than those that are shown: they come after them, and not at all if the rows don't. */
export function useFigures<Query, Figures>(calls: FigureCalls<Query, Figures> | undefined) {
  const values = shallowReactive({}) as Partial<Figures>
  const loads = (Object.keys(calls ?? {}) as (keyof Figures)[]).map((name) => {
    let asked = 0
    let told = 0
    return async (query: Query, areShown: Promise<boolean>) => {
      const own = ++asked
      const result = await calls![name](query)
      if (!(await areShown) || own < told) return
      told = own
      values[name] = result.ok ? (result.data ?? undefined) : undefined
    }
  })
  return {
    values,
    load: (query: Query, areShown: Promise<boolean>) => loads.forEach((load) => void load(query, areShown)),
  }
}
