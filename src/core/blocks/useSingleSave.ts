import { computed, shallowRef } from 'vue'
import { ask, toast } from '../feedback'
import { isEqual } from '../helpers/isEqual'
import { notSent, type CallResult } from '../request'
import { afterAnswer, settled, stepBefore, type Doubt, type Earlier, type LastSave, type Step } from './lastSave'
import { refreshShown } from './useShown'

export type { Doubt }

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
  isMoney?: boolean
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
 * certainty about the last one, in the way that `stepBefore` chooses.
 *
 *     const single = useSingleSave<Form>()
 *     const result = await single.save(copyOf(form), () => addRework(form))
 */
export function useSingleSave<Wanted, Data = unknown, Row = unknown>(lookUp?: LookUp<Row, Wanted, Data>) {
  type Done = Earlier<Wanted, Data, Row>
  type Outcome = Done | 'notDone' | 'unknown'
  const last = shallowRef<LastSave<Wanted, Data, Row>>(settled)
  const doubt = computed(() => (last.value.is === 'open' ? last.value.doubt : undefined))

  /** The last one's outcome is known: even an equal one is a second one from here on. */
  function end() {
    if (last.value.is === 'open') last.value.failure?.end?.()
    last.value = settled
  }

  /** Undefined when they can't be read; `hidden` has none of those that the user may not see. */
  async function load(wanted: Wanted, hidden: Row[] = []) {
    const result = await lookUp!.load(wanted)
    if (result.ok) return result.data ?? []
    if (result.isEmpty) return []
    return result.why === 'refused' ? hidden : undefined
  }
  const isNew = ({ wanted, knownIds }: Doubt<Wanted>) => {
    const { idOf, isSame } = lookUp!
    return (row: Row) => !knownIds.includes(idOf(row)) && isSame(row, wanted)
  }

  async function askService(open: Doubt<Wanted>, again: () => Promise<CallResult<unknown>>): Promise<Outcome> {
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

  /** Where the user may not see the records, none being there says nothing of the last save. */
  async function lookFor(open: Doubt<Wanted>): Promise<Outcome | 'hidden'> {
    const hidden: Row[] = []
    const rows = await load(open.wanted, hidden)
    if (!rows) return 'unknown'
    if (rows === hidden) return 'hidden'
    const row = rows.find(isNew(open))
    if (!row) return 'notDone'
    end()
    return { wanted: open.wanted, data: lookUp!.answerOf(row), msg: '刚才的保存已经生效', row }
  }

  async function outcomeBy(step: Step): Promise<Outcome> {
    if (last.value.is === 'done') return last.value.earlier
    if (last.value.is === 'settled') return 'notDone'
    const { doubt: open, failure } = last.value
    if (step === 'askService') return askService(open, failure!.again!)
    const found = step === 'lookUp' ? await lookFor(open) : 'hidden'
    if (found !== 'hidden') return found
    return (await ask(unansweredQuestion, { confirm: '再次保存' })) ? 'notDone' : 'unknown'
  }

  const resultOf = ({ data, msg }: Done): CallResult<Data> => ({ ok: true, data, msg })

  /** Undefined where the user wants what is in the form to be saved besides. */
  async function goOnFrom(earlier: Done, wanted: Wanted, follow?: SaveOptions<Done, Data>['follow']) {
    last.value = { is: 'done', earlier }
    const isWhole = isEqual(earlier.wanted, wanted)
    const result = isWhole ? resultOf(earlier) : await follow?.(earlier)
    if (result && !result.ok) return result
    if (!result && !(await ask(anotherQuestion, { confirm: '再次保存' }))) return notSent
    last.value = settled
    return result
  }

  async function save(
    wanted: Wanted,
    request: () => Promise<CallResult<Data>>,
    { follow, hasSteps }: SaveOptions<Done, Data> = {},
  ): Promise<CallResult<Data>> {
    const step = stepBefore(last.value, wanted, { canLookUp: Boolean(lookUp), isMoney: lookUp?.isMoney, hasSteps })
    if (step !== 'sendAgain') {
      const outcome = await outcomeBy(step)
      if (outcome === 'unknown') return notSent
      const result = outcome === 'notDone' ? undefined : await goOnFrom(outcome, wanted, follow)
      if (result) return result

      const known = lookUp ? (lookUp.known?.() ?? (await load(wanted))) : []
      if (!known) return notSent
      if (!isEqual(doubt.value?.wanted, wanted)) end() // wanted again later, the last one is a new one
      last.value = { is: 'open', doubt: { wanted, knownIds: lookUp ? known.map(lookUp.idOf) : [] } }
    }
    const sent = doubt.value!
    const result = await request()
    last.value = afterAnswer(sent, result)
    if (result.ok || !doubt.value) return result

    const arrived = lookUp && !result.again ? await lookFor(sent) : 'unknown'
    if (typeof arrived === 'object') return resultOf(arrived)
    if (result.again || lookUp) toast.warning('没有收到服务器的回应，可能已经保存。再次保存时会先核对，不会重复')
    else toast.warning('没有收到服务器的回应，可能已经保存。请先核对，再决定是否重新保存')
    refreshShown()
    return { ...result, again: undefined, end: undefined }
  }

  return {
    /** The save that nobody knows the outcome of. */
    doubt,
    /** What the last one wanted, until the user has gone on from it. */
    wanted: computed(() => (last.value.is === 'done' ? last.value.earlier.wanted : doubt.value?.wanted)),
    save,
    /**
     * What has become of it, by looking alone, before something else is begun: what never arrived isn't wanted any more.
     * `left` is what a window that died was waiting for.
     */
    async look(left?: Doubt<Wanted>): Promise<Outcome> {
      if (left) last.value = { is: 'open', doubt: left }
      const outcome = await outcomeBy('lookUp')
      if (outcome !== 'unknown') end()
      return outcome
    },
    /** What is saved next is something else. An equal one is still the last one to a service that keeps keys. */
    moveOn: () => void (last.value = settled),
    end,
  }
}
