import { computed, effectScope, getCurrentInstance, getCurrentScope } from 'vue'
import { onNextUser, untilNextUser } from '../nextUser'
import { mapData, type CallResult } from '../request'
import type { List } from './listLoads'
import { useList } from './useList'
import { useShownAgain } from './useShown'

/** A choice list that a server keeps; `load` names it once, `useOptions` shares what came. */
export interface OptionSource<T, Params> {
  load: (params: Params) => Promise<CallResult<T[] | null | undefined>>
  loaded: Map<string, SharedList<T>>
}

interface SharedList<T> {
  list: List<T>
  /** Colleagues edit these entries, too: those that came a while ago are fetched again, without a mask. */
  freshen: (isDrawing: boolean) => void
}

const freshFor = 60_000
/** That of the shared lists, which outlive the screen that asks first. */
let scope = effectScope(true)
onNextUser(() => {
  scope.stop()
  scope = effectScope(true)
})

function sharedList<T>(load: () => Promise<CallResult<T[] | null | undefined>>): SharedList<T> {
  let askedAt = 0
  const ask = () => {
    askedAt = Date.now()
    return load()
  }
  const list = useList(ask, { isShared: true })
  return {
    list,
    freshen(isDrawing) {
      if (list.loading) return
      if (list.failed && !isDrawing) void list.reload()
      else if (Date.now() - askedAt > freshFor) void list.refresh()
    },
  }
}

export const optionSource = <T, Params = void>(load: OptionSource<T, Params>['load']): OptionSource<T, Params> => ({
  load,
  loaded: untilNextUser(new Map()),
})

/** Nothing for a list that takes no parameters. */
type Wanted<Params> = Params extends void ? [] : [params: Params]

/**
 * The entries of a choice list, fetched once for its parameters and shared by all screens of the window. They are brought
 * up to date when a further screen wants them, or one is shown again.
 */
export function useOptions<T, Params>(source: OptionSource<T, Params>, ...wanted: Wanted<Params>) {
  const [params] = wanted as [Params]
  const key = JSON.stringify(params)
  const shared = source.loaded.get(key) ?? scope.run(() => sharedList(() => source.load(params)))!
  source.loaded.set(key, shared)
  const { list, freshen } = shared
  const isDrawing = getCurrentInstance() !== null && !getCurrentScope()
  // a moment later: a drawing, or whatever is computed, would follow the load, and try again without end what fails
  queueMicrotask(() => freshen(isDrawing))
  if (getCurrentInstance() && !isDrawing) useShownAgain(() => freshen(false))
  return {
    get items() {
      return list.rows
    },
    get loading() {
      return list.loading
    },
    /** Fetches the list again: its entries were edited. */
    reload: list.reload,
  }
}

/** Fetches again whatever has come from these sources: their entries were edited. */
export async function reloadOptions(...sources: { loaded: Map<string, { list: Pick<List<unknown>, 'reload'> }> }[]) {
  const lists = sources.flatMap(({ loaded }) => [...loaded.values()])
  await Promise.all(lists.map(({ list }) => list.reload()))
}

/** Like `optionSource`, for one record that several screens read: settings, rights, several choices in one reply. */
export const recordSource = <T, Params = void>(load: (params: Params) => Promise<CallResult<T | null>>) =>
  optionSource(async (params: Params) => mapData(await load(params), (record) => (record ? [record] : [])))

/** The record of a `recordSource`; undefined until it has come. */
export function useRecord<T, Params>(source: OptionSource<T, Params>, ...wanted: Wanted<Params>) {
  const records = useOptions(source, ...wanted)
  return computed(() => records.items[0])
}

/**
 * A record's present choice stays among the options when it is no longer on offer, by the name that the record gives it:
 * `withPresent(choicesOf(levels.items, 'dictName', 'id'), customer.level, customer.levelName)`.
 */
export function withPresent<Value>(options: { label: string; value: Value }[], value: unknown, name?: string | null) {
  const isChosen = value !== undefined && value !== null && value !== '' && value !== 0
  if (!isChosen || options.some((option) => option.value === value)) return options
  // the record may tell the id as a text and the choices as a number: a select box takes them for different ones
  const own = options.find((option) => String(option.value) === String(value))
  if (own) return options.map((option) => (option === own ? { ...own, value: value as Value } : option))
  // while the options are on their way, nobody can say that it is gone
  return [...options, { label: name || (options.length ? '已停用' : ''), value: value as Value }]
}

/** Entries as select boxes and header filters take them: `choicesOf(levels.items, 'dictName', 'id')`. */
export const choicesOf = <T, Value extends keyof T>(
  entries: readonly T[] | null | undefined,
  label: keyof T,
  value: Value,
) => (entries ?? []).map((entry) => ({ label: String(entry[label] ?? ''), value: entry[value] }))
