import { toast } from '../feedback'
import { isEqual } from '../helpers/isEqual'
import { notSent, type CallResult } from '../request'
import type { List } from './listLoads'
import { sendChange } from './takeInChanges'
import type { PagedList } from './usePagedList'

type Rows<Row> = Pick<List<Row>, 'rows' | 'failed' | 'refresh'>
/** One without pages has nothing beside it. */
type PagedRows<Row> = Rows<Row> & Partial<Pick<PagedList<Row>, 'beside'>>
export type RowsAgain<Row> = Pick<List<Row>, 'rows' | 'failed'> &
  Partial<Pick<PagedList<Row>, 'refresh' | 'reload' | 'beside'>>
interface Known {
  id: unknown
}
type IdOf<Row> = (row: Row) => unknown
const usualId = (row: unknown) => (row as Known).id

/** The rows as they are now, with the next page's and the last one's where some have moved there. */
async function findAgain<Row>(list: RowsAgain<Row>, areFound: (rows: readonly Row[]) => boolean) {
  await (list.refresh ?? list.reload)?.()
  if (list.failed) return undefined
  let { rows } = list
  for (const step of [1, -1] as const) {
    if (areFound(rows) || !list.beside) return rows
    const more = await list.beside(step)
    if (!more) return undefined
    rows = [...rows, ...more]
  }
  return rows
}

/**
 * One row as it is now. Undefined while nobody can tell, and where a colleague has moved or deleted it: the user hears of
 * that, since a save of what the list still shows would put it back. `left` stands for a row that the user's own save may have
 * taken out of the list, as a new name does where the old one was searched for.
 */
export async function rowAgain<Row, Left = never>(list: RowsAgain<Row>, isMeant: (row: Row) => boolean, left?: Left) {
  const rows = await findAgain(list, (found) => found.some(isMeant))
  const now = rows && (rows.find(isMeant) ?? left)
  if (rows && !now) toast.warning('该内容已不在当前列表中，可能被同事移动或删除。请重新查找后再修改')
  return now
}

/**
 * For a verdict on rows of a list that may have stood there for a while: what it returns loads them again, and sends the
 * verdict only when what it is `about` still is as the user sees it. Otherwise the list shows what has become of them, and
 * the next try is about that. Whatever else changes by itself, counts or signed addresses, holds up nobody.
 *
 *     const judged = ({ auditStatus, amount }: Flow) => [auditStatus, amount]
 *     runAction({ send: asSeen(list, [row], judged, () => approve(row.id)), after: list.reload })
 */
export function asSeen<Row extends Known, Args extends unknown[], Result>(
  list: PagedRows<Row>,
  rows: readonly Row[],
  about: (row: Row) => unknown,
  send: (...args: Args) => Promise<CallResult<Result>>,
): (...args: Args) => Promise<CallResult<Result>>
export function asSeen<Row extends object, Args extends unknown[], Result>(
  list: PagedRows<Row>,
  rows: readonly Row[],
  about: (row: Row) => unknown,
  send: (...args: Args) => Promise<CallResult<Result>>,
  idOf: IdOf<Row>,
): (...args: Args) => Promise<CallResult<Result>>
export function asSeen<Row extends object, Args extends unknown[], Result>(
  list: PagedRows<Row>,
  rows: readonly Row[],
  about: (row: Row) => unknown,
  send: (...args: Args) => Promise<CallResult<Result>>,
  idOf: IdOf<Row> = usualId,
) {
  const lookIn = (found: readonly Row[]) =>
    rows.map((seen) => found.filter((row) => idOf(row) === idOf(seen)).map(about))
  const areFound = (found: readonly Row[]) => lookIn(found).every(({ length }) => length > 0)
  let seen = lookIn(list.rows)
  return async (...args: Args): Promise<CallResult<Result>> => {
    const found = await findAgain(list, areFound)
    if (!found) return notSent // nobody knows what they are now
    const now = lookIn(found)
    const areAllThere = areFound(found)
    if (areAllThere && isEqual(now, seen)) return send(...args)
    seen = now
    const news = areAllThere ? '记录刚刚有了变动' : '记录刚刚有了变动，已不在当前列表中'
    toast.warning(`${news}，本次尚未提交。请核对后再操作`)
    return notSent
  }
}

/**
 * For what is done with a row once: it is redeemed, shipped, sent to customers. A colleague may have been quicker, and
 * `done` says so then, however often the user tries: another time would give something away twice.
 *
 *     const shipped = ({ status }: Order) => (status === 2 ? '该订单已经发货' : undefined)
 *     runAction({ send: onlyOnce(list, row, shipped, () => ship(row.id)), after: list.reload })
 */
export function onlyOnce<Row extends object, Args extends unknown[], Result>(
  list: PagedRows<Row>,
  row: Row,
  done: (row: Row) => string | undefined,
  send: (...args: Args) => Promise<CallResult<Result>>,
  { idOf = usualId, about }: { idOf?: IdOf<Row>; about?: (row: Row) => unknown } = {},
) {
  let why: string | undefined
  function look(now: Row) {
    why = done(now)
    return [why, about?.(now)]
  }
  function sendOnce(...args: Args): Promise<CallResult<Result>> {
    if (!why) return send(...args)
    toast.warning(why)
    return Promise.resolve(notSent)
  }
  return asSeen(list, [row], look, sendOnce, idOf)
}

/** The last save of each list that `asNow` has sent. */
const lastSaves = new WeakMap<object, Promise<unknown>>()

/**
 * For one thing of a row that the service saves with all of it, or only turns over: `send` gets the row as it is now,
 * whatever the list still shows, and the list shows what has come of it. One after the other: each save begins with what
 * the one before has left.
 */
export function asNow<Row extends Known>(
  list: Rows<Row>,
  row: Row,
  send: (now: Row) => Promise<CallResult<unknown>>,
): Promise<CallResult<unknown>>
export function asNow<Row extends object>(
  list: Rows<Row>,
  row: Row,
  send: (now: Row) => Promise<CallResult<unknown>>,
  idOf: IdOf<Row>,
): Promise<CallResult<unknown>>
export function asNow<Row extends object>(
  list: Rows<Row>,
  row: Row,
  send: (now: Row) => Promise<CallResult<unknown>>,
  idOf: IdOf<Row> = usualId,
) {
  async function save() {
    const now = await rowAgain(list, (one) => idOf(one) === idOf(row))
    return now ? sendChange(send(now)).finally(() => void list.refresh()) : notSent
  }
  const saving = (lastSaves.get(list) ?? Promise.resolve()).then(save)
  lastSaves.set(
    list,
    saving.catch(() => {}),
  )
  return saving
}
