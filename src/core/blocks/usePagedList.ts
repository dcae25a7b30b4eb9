import { reactive, ref, shallowRef, type Ref } from 'vue'
import { savePageSize, loadPageSize, screenAddress, type CallResult } from '../request'
import { useLatest } from './useLatest'

/** How the services name the fields of a page, in the request and in the reply. */
export const pagings = {
  content: { number: 'pageNumber', size: 'pageSize', rows: 'content', total: 'totalElements' },
  list: { number: 'pageNum', size: 'pageSize', rows: 'list', total: 'total' },
  rows: { number: 'pageNum', size: 'pageSize', rows: 'rows', total: 'total' },
} as const

const defaultSize = 10

interface PagedListOptions<Query extends object> {
  /** Sends the query with the paging fields; the reply's data is a page. */
  load: (query: Query & Record<string, unknown>) => Promise<CallResult<unknown>>
  /** The query when nothing is searched. */
  defaults: () => Query
  paging?: (typeof pagings)[keyof typeof pagings]
  size?: number
  /** The server remembers the page size for this user and screen. */
  remembersSize?: boolean
  searchKeepsPage?: boolean
  sizeKeepsPage?: boolean
  resetKeepsSize?: boolean
}

/** A list that is searched and paged on the server. Rows stay as they are when a load is refused or fails. */
export function usePagedList<Row, Query extends object>({
  load,
  defaults,
  paging = pagings.content,
  size: firstSize = defaultSize,
  remembersSize = false,
  searchKeepsPage = false,
  sizeKeepsPage = false,
  resetKeepsSize = true,
}: PagedListOptions<Query>) {
  const query = reactive(defaults()) as Query
  const rows = shallowRef<Row[]>([]) as Ref<Row[]>
  const total = ref(0)
  const page = ref(1)
  const size = ref(firstSize)
  const loading = ref(false)
  /** The last load came to nothing; the list may show a way to try again. */
  const failed = ref(false)
  const latest = useLatest()
  let sizeKnown = !remembersSize

  async function reload(): Promise<void> {
    loading.value = true
    if (!sizeKnown) await recallSize()
    const body = { ...query, [paging.number]: page.value, [paging.size]: size.value }
    const result = await latest(load(body))
    if (!result) return
    loading.value = false
    failed.value = !result.ok
    if (!result.ok) return
    const reply = (result.data ?? {}) as Record<string, unknown>
    rows.value = (reply[paging.rows] as Row[] | undefined) ?? []
    total.value = Number(reply[paging.total] ?? 0)
    const lastPage = Math.max(1, Math.ceil(total.value / size.value))
    if (page.value > lastPage) {
      page.value = lastPage // the rows of the last page were deleted
      await reload()
    }
  }

  async function recallSize() {
    sizeKnown = true
    const stored = await loadPageSize(screenAddress())
    if (stored.ok) size.value = stored.data === -1 ? defaultSize : stored.data
  }

  function search() {
    if (!searchKeepsPage) page.value = 1
    return reload()
  }

  function reset() {
    for (const key of Object.keys(query)) delete (query as Record<string, unknown>)[key]
    Object.assign(query, defaults())
    if (!resetKeepsSize) size.value = firstSize
    page.value = 1
    return reload()
  }

  function changePage(to: number) {
    page.value = to
    return reload()
  }

  function changeSize(to: number) {
    size.value = to
    if (!sizeKeepsPage) page.value = 1
    if (remembersSize) void savePageSize(screenAddress(), to)
    return reload()
  }

  return reactive({ query, rows, total, page, size, loading, failed, reload, search, reset, changePage, changeSize })
}
