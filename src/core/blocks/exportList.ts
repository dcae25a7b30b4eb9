import { ask, toast } from '../feedback'
import { saveFile } from '../host'
import { whileBusy } from '../presses'
import type { CallResult } from '../request'
import type { List } from './listLoads'
import type { PageRequest } from './usePagedList'

interface Column {
  field?: string
  title?: string
}

type Export<Row, Query> = {
  /**
   * The list that the file is of: what stands in its search fields is searched for first. `send` takes that query, and
   * the page that is shown, for services that want it.
   */
  list?: Pick<List<unknown, Query>, 'asked'> & { page?: number; size?: number; total?: number }
  /** How many rows the service takes at once. */
  most?: number
  /** Words for the fields of the query that the service leaves out: `mayHoldMore` asks about them. */
  ignored?: Record<string, string>
} &
  /** The service has written a file and answers with its address. */
  (
    | {
        kind: 'address'
        send: (query: Query, page: PageRequest) => Promise<CallResult<string>>
        /** The service's own words are told after success. */
        okText?: true
      }
    /** The reply is the file; the request asks for `responseType: 'blob'`. */
    | { kind: 'file'; fileName: string; send: (query: Query, page: PageRequest) => Promise<CallResult<Blob>> }
    /** The service answers with rows, which go into a spreadsheet under the columns of the list. */
    | {
        kind: 'rows'
        fileName: string
        send: (query: Query, page: PageRequest) => Promise<CallResult<Row[] | null>>
        columns: Column[]
        /** Cells that don't show their field as it is, by field. */
        cells?: Partial<Record<string, (row: Row) => unknown>>
        /** Columns left out beside the buttons and the numbering. */
        without?: string[]
      }
  )

/** A service may take minutes over a large list. */
const longestWait = 10 * 60_000
const failed = '导出失败，请稍后重试'

/**
 * Saves a list as a spreadsheet among the user's downloads; the pressed button waits. False when there is no file: the
 * search came to nothing, or the service or the user has refused.
 */
export const exportList = <Row extends object, Query extends object>(order: Export<Row, Query>) =>
  whileBusy(() => saveList(order))

async function saveList<Row extends object, Query extends object>(order: Export<Row, Query>): Promise<boolean> {
  const query = order.list ? await order.list.asked() : ({} as Query)
  if (!query || (order.ignored && !(await mayHoldMore(query, order.ignored)))) return false
  if (Number(order.list?.total) > Number(order.most)) {
    toast.error(`一次性最多导出${order.most}条数据`)
    return false
  }
  const page = { pageNumber: order.list?.page ?? 1, pageSize: order.list?.size ?? 0 }
  if (order.kind === 'address') {
    const result = await order.send(query, page)
    if (result.ok && order.okText && result.msg) toast.success(result.msg)
    return result.ok && fetchFile(result.data)
  }
  if (order.kind === 'file') {
    const result = await order.send(query, page)
    if (result.ok) saveFile(result.data, order.fileName)
    return result.ok
  }
  const result = await order.send(query, page)
  if (result.ok) saveFile(await writeSheet(result.data ?? [], order), order.fileName)
  return result.ok
}

/**
 * Before a file that can't be narrowed by all that its list is: false when the user wants no other rows in it. `ignored` has
 * the words for the fields of the query that the service leaves out.
 */
export async function mayHoldMore(query: object, ignored: Record<string, string>): Promise<boolean> {
  const isSet = (field: string) => [query[field as never]].flat().some((value) => (value ?? '') !== '')
  const words = Object.keys(ignored).flatMap((field) => (isSet(field) ? ignored[field] : []))
  return !words.length || ask(`导出不支持按${words.join('、')}筛选，文件中会包含更多数据。仍要导出吗？`)
}

/** Lets the browser fetch a file; a page in its place, an error most likely, never replaces this one or runs. */
export function fetchFile(address: string, problem = failed): boolean {
  const target = URL.parse(address, location.href)
  if (!target || !['http:', 'https:'].includes(target.protocol)) {
    toast.error(problem)
    return false
  }
  const frame = Object.assign(document.createElement('iframe'), { src: target.href, hidden: true })
  frame.setAttribute('sandbox', 'allow-downloads')
  frame.addEventListener('load', () => {
    frame.remove()
    toast.error(problem)
  })
  document.body.append(frame)
  setTimeout(() => frame.remove(), longestWait)
  return true
}

const buttonsAndNumbering = ['actions', 'operate', 'serialNumber']
/** In characters, of which a Chinese one takes two. */
const widthOf = (text: string) => Math.min(50, text.length + (text.match(/[^\0-\xFF]/g)?.length ?? 0) + 2)

async function writeSheet<Row extends object, Query extends object>(
  rows: Row[],
  { columns, cells = {}, without = [] }: Extract<Export<Row, Query>, { kind: 'rows' }>,
): Promise<Blob> {
  const { utils, write } = await import('@e965/xlsx')
  const shown = columns.filter(
    (column): column is Required<Column> =>
      !!column.field && !!column.title && ![...buttonsAndNumbering, ...without].includes(column.field),
  )
  const lines = rows.map((row) =>
    shown.map(({ field }) => (cells[field] ? cells[field](row) : row[field as keyof Row]) ?? ''),
  )
  const sheet = utils.aoa_to_sheet([shown.map(({ title }) => title), ...lines])
  sheet['!cols'] = shown.map(({ title }, index) => ({
    wch: Math.max(widthOf(title), ...lines.map((line) => widthOf(String(line[index])))),
  }))
  const book = utils.book_new(sheet, 'Sheet1')
  return new Blob([write(book, { type: 'array', bookType: 'xlsx', compression: true }) as ArrayBuffer])
}
