import { getCurrentInstance, reactive, ref, shallowRef, watch } from 'vue'
import { takeBackToast, toast } from '../feedback'
import { copyOf } from '../helpers/copyOf'
import { isEqual } from '../helpers/isEqual'
import { notOffered, type CallResult } from '../request'
import { useRetry } from './failedLoads'
import { useFigures, type FigureCalls } from './listFigures'
import { useInView } from './opening'
import { useTypedSearch } from './useArriving'
import { useLatest } from './useLatest'
import { useShownAgain } from './useShown'
import { useNewDay } from './useToday'

export interface ListOptions<Query, Figures> {
  /** The query when nothing is searched. Its type is the list's: `(): ThingQuery => ({ … })`. */
  defaults?: () => Query
  /** What the list begins with in place of some defaults: 重置 leaves it out. */
  first?: () => Partial<NoInfer<Query>>
  /** Fields that 重置 leaves as they are: the tab, the chosen stores. */
  keptOnReset?: NoInfer<keyof Query>[]
  /** What the list is about: a tab, a department. When that changes, the rows go at once and the list starts anew. */
  about?: (query: NoInfer<Query>) => unknown
  /** The list waits for this, and loads each time it comes true: its dialog is open, somebody is chosen. */
  when?: () => unknown
  /** Lists are refreshed when their screen is shown again, but not while this is true: somebody is changing the rows, say. */
  staysWhile?: () => unknown
  /** It outlives the screen that asks first, and follows none. */
  isShared?: true
  /** Loads what the first query is made of. Its failure is the list's, and the next load tries again. */
  ready?: () => Promise<CallResult<unknown>>
  /** Says what is wrong with a search, which then isn't sent. */
  check?: (query: NoInfer<Query>) => string | false | undefined
  /** Counts and totals that have calls of their own; asked for beside every load, with the same query. */
  figures?: FigureCalls<NoInfer<Query>, Figures>
}

export interface List<Row, Query = object, Figures = object> {
  rows: Row[]
  /** What the search fields and header filters hold. */
  readonly query: Query
  readonly defaults: () => Query
  /** The query that the rows answer; the same object until rows of another search come. */
  readonly searched: Query | undefined
  /**
   * What is asked for now, for files and printouts: where the search fields hold another query than the rows answer, it is
   * searched for first. Undefined where that came to nothing, which the user has been told.
   */
  asked: () => Promise<Query | undefined>
  /** Changes with the rows when they are those of another search or page, and stays on a reload. */
  readonly view: unknown
  /** The rows have come by a refresh: what the user has done with those before them, such as ticks, stays. */
  readonly isRefreshed: boolean
  readonly figures: Partial<Figures>
  readonly loading: boolean
  /** The last load came to nothing. A text says why, where trying again is no use. */
  readonly failed: boolean | string
  search: () => Promise<void>
  /** Searches with the defaults. */
  reset: () => Promise<void>
  /** Loads the rows again, after one was changed. */
  reload: () => Promise<void>
  /** The same without a mask, and without what was typed since the last search: for loads that nobody asked for. */
  refresh: () => Promise<void>
}

interface Source<Query, Reply> {
  load: (query: Query) => Promise<CallResult<Reply>>
  show: (reply: Reply, isRefresh: boolean) => unknown
  /** The list is about something else now. */
  clear: () => void
  /** A search begins at the first page. */
  toStart?: () => void
  /** A load came to nothing; what was shown stays. */
  keep?: () => void
}

/** What nobody has changed stays the same object after a refresh: nothing that hangs on it begins anew. */
export const afterRefresh = <Shown>(shown: Shown, now: Shown) => (isEqual(shown, now) ? shown : now)

/** When and with what query a list loads, and which answer counts: all that lists with and without pages share. */
export function useListLoads<Query extends object, Figures, Reply>(
  source: Source<Query, Reply>,
  {
    defaults = () => ({}) as Query,
    first,
    about,
    when = () => true,
    staysWhile = () => false,
    isShared,
    ready,
    check,
    ...options
  }: ListOptions<Query, Figures>,
) {
  const firstQuery = (): Query => ({ ...defaults(), ...first?.() })
  const query = reactive(firstQuery()) as Query
  const searched = shallowRef<Query>()
  const loading = ref(Boolean(when()))
  const failed = ref<boolean | string>(false)
  const isRefreshed = ref(false)
  const isAnswered = (asked: Query | undefined) => JSON.stringify(asked) === JSON.stringify(searched.value)
  const figures = useFigures<Query, Figures>(options.figures, searched)
  const latest = useLatest()
  const noteFailure = useRetry(() => when() && reload())

  let loadsBegun = 0
  let isWaiting = false
  let underWay: Promise<void> | undefined
  let sent: Query | undefined

  let preparing: Promise<CallResult<unknown>> | undefined
  let isReady = !ready
  async function prepare() {
    const prepared = await (preparing ??= ready!())
    preparing = undefined
    isReady ||= prepared.ok
    return prepared
  }

  /** What the list is about, as of its last load. */
  let subject: string | undefined
  const currentSubject = () => JSON.stringify([about?.(query)])
  function followSubject() {
    if (subject === currentSubject()) return
    if (subject !== undefined) forget()
    subject = currentSubject()
  }

  async function ask(again: Query | undefined, areShown: Promise<boolean>) {
    const own = ++loadsBegun
    if (!isReady) {
      const prepared = await prepare()
      if (!prepared.ok) return { ...prepared, reply: undefined }
      if (own !== loadsBegun) return undefined // a later load has waited for the same
    }
    if (!again) followSubject()
    sent = again ?? copyOf(query)
    const answer = source.load(sent)
    figures.load(sent, areShown)
    return emptyIsNoRow(await answer)
  }

  async function load(again?: Query) {
    noteFailure(false)
    isWaiting = true
    loading.value ||= !searched.value // nothing is shown that could stay
    let tellFigures!: (areShown: boolean) => void
    const areShown = new Promise<boolean>((resolve) => (tellFigures = resolve))
    const result = await latest(ask(again, areShown).catch(asFailure))
    tellFigures(Boolean(result?.ok))
    if (!result) return
    isWaiting = false
    loading.value = false
    const isOffered = result.ok || result.msg !== notOffered
    failed.value = !result.ok && !result.mayBeNone && (isOffered || notOffered)
    if (!isOffered) takeBackToast(notOffered)
    noteFailure(!result.ok)
    if (!result.ok) return source.keep?.()
    isRefreshed.value = Boolean(again)
    if (!isAnswered(sent)) searched.value = sent
    await source.show(result.data, isRefreshed.value)
  }

  function begin(again?: Query) {
    underWay = load(again)
    return underWay
  }

  function reload() {
    loading.value = true
    return begin()
  }

  function forget() {
    searched.value = undefined
    source.clear()
  }

  const refresh = () => begin(sent)

  function startAnew() {
    source.toStart?.()
    return reload()
  }

  /** False, with a word to the user, when the query can't be searched for. */
  function isSound() {
    const fault = check?.(query)
    if (fault) toast.warning(fault)
    return !fault
  }

  const takesTyped = useTypedSearch()
  /** Whatever the user asks for counts what is typed into the search, and holds back while that can't be read. */
  async function forUser(start: () => unknown) {
    const isTaken = takesTyped()
    if (isTaken !== true) {
      loading.value = true
      const mayStart = await isTaken
      loading.value = isWaiting
      if (!mayStart) return
    }
    await start()
  }

  const search = () => forUser(() => isSound() && startAnew())

  async function asked() {
    if (!(await takesTyped())) return undefined
    while (isWaiting) await underWay
    if (isAnswered(query) && subject === currentSubject()) return searched.value
    if (!isSound()) return undefined
    await startAnew()
    while (isWaiting) await underWay // another search has taken its place
    return isAnswered(sent) ? searched.value : undefined
  }

  function resetTo(fields: Partial<Query>) {
    const kept = Object.fromEntries(options.keptOnReset?.map((field) => [field, query[field]]) ?? [])
    const blank = { ...defaults(), ...kept }
    for (const field of Object.keys(query)) if (!(field in blank)) delete query[field as keyof Query]
    Object.assign(query, blank, fields)
    return startAnew()
  }

  // A moment later: its screen may first take something into the query, or load the list itself.
  queueMicrotask(() => {
    if (!loadsBegun && when()) void reload()
  })
  function catchUp() {
    const begun = loadsBegun
    const isWanted = () => begun === loadsBegun && !isWaiting && when() && !staysWhile()
    if (!begun) return
    queueMicrotask(() => {
      if (isWanted()) void refresh()
    })
  }
  if (getCurrentInstance() && !isShared) {
    useShownAgain(catchUp)
    const isInView = useInView()
    useNewDay(firstQuery, (renewed) => {
      Object.assign(query, renewed(query))
      const wanted = renewed(sent)
      if (wanted !== sent) {
        sent = wanted
        subject = currentSubject()
        forget() // yesterday's rows would pass for today's
      }
      if (isInView.value && loadsBegun && when() && !staysWhile()) void refresh()
    })
  }

  watch([() => Boolean(when()), currentSubject], ([isWanted, now], [wasWanted]) => {
    if (isWanted && (!wasWanted || now !== subject)) void reload()
  })

  return {
    query,
    defaults,
    searched,
    asked,
    figures: figures.values,
    loading,
    failed,
    isRefreshed,
    forUser,
    search,
    reset: () => resetTo({}),
    resetTo,
    reload,
    refresh,
  }
}

/** Some services send nothing at all instead of a page without rows. */
const emptyIsNoRow = <Reply>(result: CallResult<Reply>): CallResult<Reply> =>
  !result.ok && result.isEmpty ? { ok: true, data: null as Reply, msg: '' } : result

/** A reply that its reader can't make sense of leaves no mask behind. */
function asFailure(error: unknown): CallResult<never> {
  console.error(error)
  return { ok: false, why: 'failed', msg: '' }
}
