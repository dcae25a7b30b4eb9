import { shallowRef } from 'vue'
import { ask, toast } from '../feedback'
import { isEqual } from '../helpers/isEqual'
import { notSent, type CallResult } from '../request'

/** A save without an answer: what it wanted, and the records that were there before. A draft keeps it over a breakdown. */
export interface Doubt<Wanted> {
  wanted: Wanted
  knownIds: unknown[]
}
type Failure<Data> = Extract<CallResult<Data>, { ok: false }>

/** How a new record is found whose service can't tell whether it was saved. */
interface LookUp<Row, Wanted, Data> {
  /** A call of its own that no search limits. */
  load: (wanted: Wanted) => Promise<CallResult<Row[] | null | undefined>>
  idOf: (row: Row) => unknown
  /** By the fields that tell it from others. */
  isSame: (row: Row, wanted: Wanted) => boolean
  /** What the service would have answered. */
  answerOf: (row: Row) => Data
  /** The records that the user has before them, read a moment ago. */
  known?: () => readonly Row[]
  /** Where the user has corrected an amount, the earlier one is only looked for: sent again, it might be booked after all. */
  isMoney?: boolean
  /** What a window that died was waiting for. */
  left?: Doubt<Wanted>
}

/** A save that has turned out to be done. */
interface Earlier<Wanted, Data, Row> {
  wanted: Wanted
  data: Data
  msg: string
  /** Where records are looked up and it shows. */
  row?: Row
}

interface SaveOptions<Done, Data> {
  /**
   * Gets an earlier save that has been done while the user went on typing: what was typed since is a change of that record.
   * Without it, or where it gives nothing, the user chooses whether to save again.
   */
  follow?: (earlier: Done) => Promise<CallResult<Data> | undefined>
  /** What is wanted makes up all requests, and further ones may follow the first: sent again, each has its first key. */
  hasSteps?: boolean
}

const unansweredQuestion = '刚才的保存没有收到服务器的回应，可能已经生效。请先核对，确定还要再次保存吗？'
const anotherQuestion =
  '刚才填写的内容已经保存，之后的修改还没有。要把现在的内容再保存一次吗？如果是新增，会因此多出一条记录。'

/**
 * For what a service would add a second time: an order, a record, money. Without an answer the next save first brings
 * certainty about the last one. A service that knows saves again answers it; else the record is looked up, where a call is
 * given for that, or the user is asked to look.
 *
 *     const single = useSingleSave<Form>()
 *     const result = await single.save(copyOf(form), () => addRework(form))
 */
export function useSingleSave<Wanted, Data = unknown, Row = unknown>(lookUp?: LookUp<Row, Wanted, Data>) {
  const doubt = shallowRef(lookUp?.left)
  let failure: Failure<Data> | undefined
  /** The save has been done, and what was typed since isn't saved yet. */
  let behind: Earlier<Wanted, Data, Row> | undefined

  function end() {
    doubt.value = undefined
    failure?.forget?.()
    failure = undefined
  }

  /** Undefined when they can't be read. Whoever may not see them knows of none. */
  async function load(wanted: Wanted) {
    const result = await lookUp!.load(wanted)
    if (result.ok) return result.data ?? []
    return result.why === 'refused' ? [] : undefined
  }
  const isNew = ({ wanted, knownIds }: Doubt<Wanted>) => {
    const { idOf, isSame } = lookUp!
    return (row: Row) => !knownIds.includes(idOf(row)) && isSame(row, wanted)
  }

  const doneBefore = ({ data, msg }: Earlier<Wanted, Data, Row>): CallResult<Data> => ({ ok: true, data, msg })
  type Outcome = Earlier<Wanted, Data, Row> | 'notDone' | 'unknown'

  async function answered(open: Doubt<Wanted>, again: NonNullable<Failure<Data>['again']>): Promise<Outcome> {
    const answer = (await again()) as CallResult<Data>
    if (!answer.ok && answer.why !== 'refused') return 'unknown'
    // a step before the save may have got no answer, such as a check
    const isSaved = answer.ok && answer.isKept
    const rows = isSaved && lookUp ? await load(open.wanted) : []
    if (!rows) return 'unknown'
    end()
    if (!isSaved) return 'notDone'
    const { data, msg } = answer
    return { wanted: open.wanted, data, msg, row: lookUp && rows.find(isNew(open)) }
  }

  async function found(open: Doubt<Wanted>): Promise<Outcome> {
    const rows = await load(open.wanted)
    if (!rows) return 'unknown'
    const row = rows.find(isNew(open))
    if (!row) return 'notDone'
    end()
    return { wanted: open.wanted, data: lookUp!.answerOf(row), msg: '刚才的保存已经生效', row }
  }

  /** What has become of the last save, if it got no answer, before this one is sent. */
  async function settle(wanted: Wanted): Promise<Outcome> {
    const open = doubt.value
    if (!open) return 'notDone'
    const isCorrected = lookUp?.isMoney && !isEqual(open.wanted, wanted)
    if (failure?.again && !isCorrected) return answered(open, failure.again)
    if (lookUp) return found(open)
    return (await ask(unansweredQuestion, { confirm: '再次保存' })) ? 'notDone' : 'unknown'
  }

  async function save(
    wanted: Wanted,
    request: () => Promise<CallResult<Data>>,
    { follow, hasSteps }: SaveOptions<Earlier<Wanted, Data, Row>, Data> = {},
  ): Promise<CallResult<Data>> {
    const isRepeated = hasSteps && failure?.again !== undefined && isEqual(doubt.value?.wanted, wanted)
    const earlier = behind ?? (isRepeated ? 'notDone' : await settle(wanted))
    if (earlier === 'unknown') return notSent
    if (earlier !== 'notDone') {
      behind = earlier
      const isWhole = isEqual(earlier.wanted, wanted)
      const followed = isWhole ? doneBefore(earlier) : await follow?.(earlier)
      if (followed?.ok) behind = undefined
      if (followed) return followed
      if (!(await ask(anotherQuestion, { confirm: '再次保存' }))) return notSent
      behind = undefined
    }

    if (!isRepeated) {
      const known = lookUp ? (lookUp.known?.() ?? (await load(wanted))) : []
      if (!known) return notSent
      doubt.value = { wanted, knownIds: lookUp ? known.map(lookUp.idOf) : [] }
    }
    const result = await request()
    // without a key it was no save, or another piece sees to it
    const isOpen = !result.ok && result.why === 'failed' && result.forget
    failure = isOpen ? result : undefined
    if (!isOpen) {
      doubt.value = undefined
      return result
    }
    const arrived = lookUp && !result.again ? await found(doubt.value!) : 'unknown'
    if (typeof arrived === 'object') return doneBefore(arrived)
    if (result.again || lookUp) toast.warning('没有收到服务器的回应，可能已经保存。再次保存时会先核对，不会重复')
    else toast.warning('没有收到服务器的回应，可能已经保存。请先核对，再决定是否重新保存')
    return { ...result, again: undefined, forget: undefined }
  }

  /** The same by looking alone, before something else is begun: what never arrived isn't wanted any more. */
  async function look(): Promise<Outcome> {
    const outcome = behind ?? (doubt.value ? await found(doubt.value) : 'notDone')
    if (outcome === 'unknown') return outcome
    behind = undefined
    end()
    return outcome
  }

  return {
    doubt,
    save,
    look,
    /** What is saved next is something else. */
    forget() {
      doubt.value = failure = behind = undefined
    },
    /** The same, and even an equal one is a second one: the user has seen what there is. */
    end,
  }
}
