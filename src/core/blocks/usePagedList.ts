import { promiseTimeout } from '@vueuse/core'
import { computed, getCurrentInstance, inject, reactive, ref, shallowRef, watch } from 'vue'
import { omit } from '../helpers/omit'
import { listKeeper } from '../keptLists'
import { untilNextUser } from '../nextUser'
import type { CallResult } from '../request'
import { workPlaceKey } from '../unsavedWork'
import { afterRefresh, useListLoads, type List, type ListOptions } from './listLoads'

/** How the services name the fields of a page, by the field that holds its rows. */
const pagings = {
  content: { number: 'pageNumber', size: 'pageSize', total: 'totalElements' },
  list: { number: 'pageNum', size: 'pageSize', total: 'total' },
  rows: { number: 'pageNum', size: 'pageSize', total: 'total' },
} as const
type Paging = keyof typeof pagings

/** A page as a service sends it: `erpApi.post<Page<Product>>(…)`, `openPlatform.post<Page<Coupon, 'list'>>(…)`. */
export type Page<Row, P extends Paging = 'content'> = Record<P, Row[]> &
  Record<(typeof pagings)[P]['total'], number> & {
    /** Some services choose the size themselves. */
    pageable?: { pageSize: number }
  }
/** The fields that ask for a page. */
export type PageRequest<P extends Paging = 'content'> = Record<(typeof pagings)[P]['number' | 'size'], number>

/** For services that choose the size of a page themselves: their list is a `<ListPage :sizes="[]">`. */
export const withoutPageSize = <Query extends PageRequest>(query: Query) => ({
  ...omit(query, 'pageSize'),
  pageNumber: query.pageNumber > 1 ? query.pageNumber : ('' as const),
})

const usualSize = 10
/** Under which a screen's page size is kept: the page's path, "#" and the route. */
const screenAddress = () => location.pathname + location.hash.split('?')[0]
/** The rows may come from another service than their number, and don't wait long for that one. */
const patience = 500
/** Not of a dialog, whose lists are looked at in passing. */
const isOfScreen = () => getCurrentInstance() !== null && !inject(workPlaceKey, undefined)
/** What the user has chosen, by screen: its lists share it. */
const chosenSizes = untilNextUser(new Map<string, number>())
const sizesOnTheirWay = untilNextUser(new Map<string, Promise<unknown>>())

interface PagedListOptions<Reply, Query, Figures, P extends Paging> extends ListOptions<Query, Figures> {
  load: (query: NoInfer<Query & PageRequest<P>>) => Promise<CallResult<Reply | null | undefined>>
  paging?: P
  size?: number
  /**
   * The server remembers the page size for this user and screen: usually that of a screen's lists, but not of dialogs, nor
   * of lists with a `size` of their own.
   */
  remembersSize?: boolean
  /** The field in which the service wants back the total that it has told last. */
  totalAs?: string
}

export interface PagedList<Row, Query = object, Figures = object, Reply = unknown> extends List<Row, Query, Figures> {
  /** All that came with the rows: sums, the server's date. */
  readonly reply: Reply | undefined
  readonly total: number
  page: number
  size: number
  /** As `reset`, where a screen then begins with some conditions. */
  resetTo: (fields: Partial<Query>) => Promise<void>
  changePage: (page: number) => Promise<void>
  /** The rows of the next page or the last one, which stay out of sight; undefined where they can't be had. */
  beside: (step: 1 | -1) => Promise<readonly Row[] | undefined>
  changeSize: (size: number) => Promise<void>
}

/**
 * A list that is searched and paged on the server. It loads by itself; a search, a reset and another page size begin at
 * the first page. When a later load comes to nothing, its rows stay, and the pager with them.
 *
 *     const list = usePagedList({ load: loadProducts, defaults: (): ProductQuery => ({ productName: '' }) })
 */
export function usePagedList<
  Reply extends Page<unknown, P>,
  Query extends object = object,
  Figures = object,
  P extends Paging = 'content',
>({
  load,
  paging = 'content' as P,
  size: firstSize = usualSize,
  remembersSize = firstSize === usualSize && isOfScreen(),
  totalAs,
  ready,
  ...options
}: PagedListOptions<Reply, Query, Figures, P>) {
  type Row = Reply[P][number]
  const names = pagings[paging]
  const screen = screenAddress() // the list's own, whatever is shown later
  const reply = shallowRef<Reply>()
  const rows = shallowRef<Row[]>([])
  const total = ref(0)
  const page = ref(1)
  const size = ref(firstSize)
  /** Where the rows that are shown belong. */
  const shown = shallowRef<{ page: number; size: number }>()
  const view = computed(() => JSON.stringify([state.searched.value, shown.value]))

  function show(found: Reply | null | undefined, isRefresh = false) {
    reply.value = found ?? undefined
    const now = found?.[paging] ?? []
    rows.value = isRefresh ? afterRefresh(rows.value, now) : now
    total.value = Number(found?.[names.total as keyof Reply] ?? 0)
    size.value = found?.pageable?.pageSize || size.value
    shown.value = { page: page.value, size: size.value }
    if (page.value > lastPage()) return goTo(lastPage()) // the rows of the last page were deleted
  }

  function takeChosenSize() {
    if (remembersSize) size.value = chosenSizes.get(screen) ?? firstSize
  }
  watch(() => Boolean(options.when?.()), takeChosenSize, { flush: 'sync' })

  function clear() {
    page.value = 1
    takeChosenSize()
    void show(undefined)
  }

  function keep() {
    if (!shown.value || !rows.value.length) return
    page.value = shown.value.page
    size.value = shown.value.size
  }

  async function storedSize() {
    await sizesOnTheirWay.get(screen)
    return listKeeper().pageSizes.load(screen)
  }

  async function takeStoredSize() {
    const before = chosenSizes.get(screen)
    const stored = await storedSize()
    if (!stored.ok || chosenSizes.get(screen) !== before) return
    const wanted = Number(stored.data) // services write numbers as texts, too
    chosenSizes.set(screen, wanted > 0 ? wanted : firstSize)
  }

  /** Rows that are still on their way are asked for again in the right number; those that are shown stay. */
  function takeLateSize() {
    const before = size.value
    if (!state.loading.value || page.value > 1) return
    takeChosenSize()
    if (size.value !== before) void state.reload()
  }

  async function prepare(): Promise<CallResult<unknown>> {
    const sizeTaken = takeStoredSize()
    const [prepared] = await Promise.all([ready?.(), Promise.race([sizeTaken, promiseTimeout(patience)])])
    takeChosenSize()
    void sizeTaken.then(takeLateSize)
    return prepared ?? { ok: true, data: null, msg: '' }
  }

  const loadPage = (query: Query, number = page.value) =>
    load({
      ...query,
      ...(totalAs && { [totalAs]: total.value }),
      [names.number]: number,
      [names.size]: size.value,
    } as Query & PageRequest<P>)
  const state = useListLoads(
    { load: (query) => loadPage(query), show, clear, toStart: () => (page.value = 1), keep },
    { ...options, ready: remembersSize ? prepare : ready },
  )

  function goTo(to: number): Promise<void> {
    page.value = to
    return state.reload()
  }
  const changePage = (to: number) => state.forUser(() => goTo(to))

  const lastPage = () => Math.max(1, Math.ceil(total.value / size.value))
  async function beside(step: 1 | -1): Promise<Row[] | undefined> {
    const number = page.value + step
    if (number < 1 || number > lastPage() || !state.searched.value) return []
    const result = await loadPage(state.searched.value, number)
    return result.ok ? (result.data?.[paging] ?? []) : undefined
  }

  function changeSize(to: number) {
    size.value = to
    if (remembersSize) {
      chosenSizes.set(screen, to)
      sizesOnTheirWay.set(screen, listKeeper().pageSizes.save(screen, to))
    }
    return changePage(1)
  }

  const list = { ...state, reply, rows, view, total, page, size, changePage, changeSize, beside }
  return reactive(list) as PagedList<Row, Query, Figures, Reply>
}
