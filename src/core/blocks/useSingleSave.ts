import { shallowRef } from 'vue'
import { toast } from '../feedback'
import { isEqual } from '../helpers/isEqual'
import type { CallResult } from '../request'
import type { List } from './listLoads'

/** A save without an answer: what it wanted, and the records that were there before. A draft keeps it over a breakdown. */
export interface Doubt<Wanted> {
  wanted: Wanted
  knownIds: unknown[]
}

interface Records<Row, Wanted> {
  idOf: (row: Row) => unknown
  /** Whether a record may have come of the save, as far as its request tells. */
  isSame: (row: Row, wanted: Wanted) => boolean
  /** What a window that died was waiting for. */
  left?: Doubt<Wanted>
}

/** Sends what adds a record, and knows of the last one without an answer whether it arrived. */
export function useDoubt<Row, Wanted>(rows: () => readonly Row[], { idOf, isSame, left }: Records<Row, Wanted>) {
  const doubt = shallowRef(left)
  let wasDone: (() => void) | undefined
  let isSending = false

  /** The record that has come of it, where one shows by now. */
  function find() {
    if (!doubt.value || isSending) return undefined
    const { wanted, knownIds } = doubt.value
    const row = rows().find((one) => !knownIds.includes(idOf(one)) && isSame(one, wanted))
    return row && { row, wanted }
  }
  /** What has become of the save is known. */
  function end() {
    doubt.value = undefined
    wasDone?.()
  }

  return {
    doubt,
    find,
    end,
    async send<Saved>(wanted: Wanted, request: () => Promise<CallResult<Saved>>) {
      doubt.value = { wanted, knownIds: rows().map(idOf) }
      isSending = true
      const result = await request().finally(() => (isSending = false))
      if (result.ok || result.why !== 'failed') doubt.value = undefined
      else wasDone = result.wasDone
      return result
    },
    /** As `find`; the doubt is over then. */
    arrived() {
      const record = find()
      if (record) end()
      return record
    },
  }
}

type Saved<Row, Data> =
  /** Without `data` it's known only by its row: the answer was lost. */
  | { ok: true; msg: string; data: Data | undefined; row?: Row }
  /** With a `row`, an earlier version has arrived: what was changed since is a change of that one. */
  | (Extract<CallResult<Data>, { ok: false }> & { row?: Row })

const notSent = { ok: false, why: 'failed', msg: '' } as const

/** Those on the screen, or a call that finds the ones like what is wanted. */
type Source<Row, Wanted> =
  | Pick<List<Row>, 'rows' | 'failed' | 'loading' | 'reload'>
  | ((wanted: Wanted) => Promise<CallResult<Row[] | null | undefined>>)

/**
 * For what a service adds a second time when it is sent again: an order, a booking, a record, money. When an answer gets
 * lost, the records are looked at, at once and again before the next try: a new one that fits is the one that was sent.
 *
 *     const single = useSingleSave(reworks, { idOf: ({ id }) => id, isSame: (row, form) => row.remark === form.remark })
 *     const result = await single.save(form, () => saveRework(form))
 */
export function useSingleSave<Row, Wanted>(source: Source<Row, Wanted>, records: Records<Row, Wanted>) {
  const list = typeof source === 'function' ? undefined : source
  let found: Row[] = []
  const { doubt, send, find, end, arrived } = useDoubt(() => list?.rows ?? found, records)

  /** False when they can't be read. Who may not see them has only the key of the request to rely on. */
  async function read(wanted: Wanted) {
    if (typeof source === 'function') {
      const result = await source(wanted)
      found = (result.ok && result.data) || []
      return result.ok || result.why === 'refused'
    }
    await source.reload()
    return !source.failed && !source.loading
  }

  /** The record of the save without an answer, where it shows by now; the user hears whether it is what they want. */
  function look(wanted: Wanted) {
    const record = arrived()
    if (!record) return undefined
    const isWanted = isEqual(record.wanted, wanted)
    if (isWanted) toast.success('刚才的保存已经生效')
    else toast.warning('刚才的保存已经生效，之后的修改尚未保存，请核对')
    return { ...record, isWanted }
  }

  async function save<Data>(wanted: Wanted, request: () => Promise<CallResult<Data>>): Promise<Saved<Row, Data>> {
    if (doubt.value) {
      if (!(await read(doubt.value.wanted))) return notSent
      const earlier = look(wanted)
      if (earlier)
        return earlier.isWanted
          ? { ok: true, msg: '', data: undefined, row: earlier.row }
          : { ...notSent, row: earlier.row }
    }
    const isKnown = list && !list.failed && !list.loading
    if (!isKnown && !(await read(wanted))) return notSent

    const result = await send(wanted, request)
    if (result.ok || result.why !== 'failed') return result
    const isRead = await read(wanted)
    const arrival = isRead ? look(wanted) : undefined
    if (arrival) return { ok: true, msg: '', data: undefined, row: arrival.row }
    if (!isRead) toast.warning('没有收到服务器的回应，可能已经保存。再次保存时会先核对，不会重复')
    return result
  }

  /** Before something else is begun: what has come of a save without an answer. False while that can't be told. */
  async function settle() {
    if (!doubt.value) return undefined
    if (!(await read(doubt.value.wanted))) return false
    const record = find()
    end()
    return record
  }

  return { doubt, look, save, settle }
}
