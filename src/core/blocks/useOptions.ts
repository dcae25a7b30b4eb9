import { shallowReactive } from 'vue'
import type { CallResult } from '../request'
import { signedInUser } from '../session'

interface Loaded<T> {
  items: T[]
  loading: boolean
  /** Fetches the list again: its entries were edited. */
  reload: () => Promise<void>
}

/** A choice list that a server keeps; `load` names it once, `useOptions` shares what came. */
export interface OptionSource<T, Params> {
  load: (params: Params) => Promise<CallResult<T[]>>
  loaded: Map<string, Loaded<T>>
}

export const optionSource = <T, Params = void>(load: OptionSource<T, Params>['load']): OptionSource<T, Params> => ({
  load,
  loaded: new Map(),
})

/** The entries of a choice list, fetched once per store and parameters and shared by all screens of the window. */
export function useOptions<T, Params>(source: OptionSource<T, Params>, params: Params): Loaded<T> {
  const key = JSON.stringify([signedInUser().storeId, params])
  const known = source.loaded.get(key)
  if (known) return known

  const list: Loaded<T> = shallowReactive({
    items: [],
    loading: false,
    async reload() {
      list.loading = true
      const result = await source.load(params)
      list.loading = false
      if (result.ok) list.items = result.data ?? []
      else source.loaded.delete(key) // the next screen tries again
    },
  })
  source.loaded.set(key, list)
  void list.reload()
  return list
}
