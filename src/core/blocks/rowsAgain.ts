import { toast } from '../feedback'
import { isEqual } from '../helpers/isEqual'
import { notSent, type CallResult } from '../request'
import type { List } from './listLoads'

type Rows<Row> = Pick<List<Row>, 'rows' | 'failed' | 'refresh'>
type IdOf<Row> = (row: Row) => unknown
interface Known {
  id: unknown
}
const usualId = (row: unknown) => (row as Known).id

/**
 * For a verdict on rows of a list that may have stood there for a while: what it returns loads them again, and sends the
 * verdict only when they still are what the user sees. Otherwise the list shows what has become of them, and the next try
 * is about that.
 *
 *     runAction({ send: asSeen(list, [row], () => approve(row.id)), after: list.reload })
 */
export function asSeen<Row extends Known, Args extends unknown[], Result>(
  list: Rows<Row>,
  rows: readonly Row[],
  send: (...args: Args) => Promise<CallResult<Result>>,
): (...args: Args) => Promise<CallResult<Result>>
export function asSeen<Row extends object, Args extends unknown[], Result>(
  list: Rows<Row>,
  rows: readonly Row[],
  send: (...args: Args) => Promise<CallResult<Result>>,
  idOf: IdOf<Row>,
): (...args: Args) => Promise<CallResult<Result>>
export function asSeen<Row extends object, Args extends unknown[], Result>(
  list: Rows<Row>,
  rows: readonly Row[],
  send: (...args: Args) => Promise<CallResult<Result>>,
  idOf: IdOf<Row> = usualId,
) {
  const look = () => rows.map((seen) => list.rows.filter((row) => idOf(row) === idOf(seen)))
  let seen = look()
  return async (...args: Args): Promise<CallResult<Result>> => {
    await list.refresh()
    if (list.failed) return notSent // nobody knows what they are now
    const now = look()
    const areAllThere = now.every(({ length }) => length > 0)
    if (areAllThere && isEqual(now, seen)) return send(...args)
    seen = now
    const news = areAllThere ? '记录刚刚有了变动' : '记录刚刚有了变动，已不在当前列表中'
    toast.warning(`${news}，本次尚未提交。请核对后再操作`)
    return notSent
  }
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
    await list.refresh()
    if (list.failed) return notSent
    return send(list.rows.find((one) => idOf(one) === idOf(row)) ?? row).finally(() => void list.refresh())
  }
  const saving = (lastSaves.get(list) ?? Promise.resolve()).then(save)
  lastSaves.set(
    list,
    saving.catch(() => {}),
  )
  return saving
}
