import type { Document } from './documents'
import type { Fields } from './endpoint'

const isBlank = (value: unknown) =>
  value === undefined || value === null || value === '' || (Array.isArray(value) && !value.length)

/** 0 or 1, whichever type a switch is sent in. */
export const flagOf = (sent: unknown) => (Number(sent) === 1 ? 1 : 0)

/** Names of the paging fields in a request and of the page in its reply: they differ by service. */
const pageShapes = {
  content: { size: 'pageSize', number: ['pageNumber', 'pageNum'], rows: 'content', total: 'totalElements' },
  list: { size: 'pageSize', number: ['pageNum', 'pageNumber', 'page'], rows: 'list', total: 'total' },
  rows: { size: 'pageSize', number: ['pageNum', 'pageNumber'], rows: 'rows', total: 'total' },
} as const

type Shapes = typeof pageShapes
type Page<T, Shape extends keyof Shapes> = Record<Shapes[Shape]['rows'], T[]> &
  Record<Shapes[Shape]['total'] | 'totalPages', number>

export function pageOf<T, Shape extends keyof Shapes = 'content'>(
  rows: readonly T[],
  body: object,
  shape = 'content' as Shape,
) {
  const names = pageShapes[shape]
  const fields = body as Fields
  const size = Number(fields[names.size]) || 10
  const number = Number(names.number.map((name) => fields[name]).find((value) => !isBlank(value))) || 1
  return {
    [names.rows]: rows.slice((number - 1) * size, number * size),
    [names.total]: rows.length,
    totalPages: Math.ceil(rows.length / size),
  } as Page<T, Shape>
}

const bare = (text: unknown) =>
  String(text ?? '')
    .replaceAll(/\s/g, '')
    .toLowerCase()

/** Whether one of these texts contains what was searched for. Blanks make no difference, nor do capitals. */
export function mentions(searched: unknown, ...texts: (string | null | undefined)[]) {
  const wanted = bare(searched)
  return texts.some((text) => bare(text).includes(wanted))
}

/** Ids and codes as requests name them: one, a list, or a text that joins them with commas. */
export const idsOf = (sent: unknown): string[] =>
  (Array.isArray(sent) ? sent : String(sent ?? '').split(',')).map(String).filter((id) => id !== '' && id !== 'null')

/** Whether a request names one of these. */
export function isAmong(sent: unknown, ...own: unknown[]) {
  const ids = idsOf(sent)
  return own.some((one) => ids.includes(String(one)))
}

type Test<T> = (row: T, value: never) => boolean

/**
 * The rows that meet the request's conditions. A missing or empty field is no condition. `true` compares the row's field
 * of the same name, a name the field that it names: a list is met by one of its ids, a text by containing it, the rest
 * by equality of their texts.
 *
 *     filterRows(products, body, { productName: true, productTypeIds: 'productTypeId', lowPrice: (product, least) => … })
 */
export function filterRows<T extends object>(
  rows: readonly T[],
  body: object,
  conditions: Record<string, true | (keyof T & string) | Test<T>>,
): T[] {
  const active = Object.entries(conditions).filter(([name]) => !isBlank((body as Fields)[name]))
  return rows.filter((row) =>
    active.every(([name, test]) => {
      const value = (body as Fields)[name]
      if (typeof test === 'function') return test(row, value as never)
      const own = (row as Fields)[test === true ? name : test]
      if (Array.isArray(value)) return isAmong(value, ...[own].flat())
      return typeof own === 'string' && typeof value === 'string' ? mentions(value, own) : String(own) === String(value)
    }),
  )
}

/**
 * The fields of a form that is saved whole. The page drops empty texts before it sends, so a missing field is one that
 * was emptied; `blank` names every field of the form with its empty value.
 */
export function saveForm<T extends object>(body: object, blank: T): T {
  const known = Object.entries(blank).map(([name, empty]) => [name, (body as Fields)[name] ?? empty])
  return Object.fromEntries(known) as T
}

/** The fields of a form that saves only what it names; unknown fields are left out. */
export function mergeForm<T extends object>(body: object, names: (keyof T & string)[]): Partial<T> {
  const sent = body as Fields
  return Object.fromEntries(names.filter((name) => name in sent).map((name) => [name, sent[name]])) as Partial<T>
}

/** A tree of the rows by their `parentId`, children under `childKey`; rows without children get no such field. */
export function nest<T extends Document & { parentId: number }>(
  rows: readonly T[],
  childKey: string,
  parentId = 0,
): object[] {
  return rows
    .filter((row) => row.parentId === parentId)
    .map((row) => {
      const children = nest(rows, childKey, row.id)
      return children.length ? { ...row, [childKey]: children } : { ...row }
    })
}

/** Rows by what they share, in the order in which each group begins. */
export function groupBy<Row, Key>(rows: readonly Row[], keyOf: (row: Row) => Key) {
  const groups = new Map<Key, Row[]>()
  for (const row of rows) {
    const key = keyOf(row)
    const group = groups.get(key)
    if (group) group.push(row)
    else groups.set(key, [row])
  }
  return groups
}
