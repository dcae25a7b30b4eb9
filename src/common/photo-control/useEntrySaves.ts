import { unref, type MaybeRef } from 'vue'
import {
  askDespite,
  isClash,
  loadRound,
  takeInRound,
  type ArrangedRound,
  type ClashReply,
  type RoundKey,
} from '@/common/rounds'
import { missingPart, placeTaken, textOfBooking, whyNoPlace, type Booking, type BookingKind } from '@/common/slots'
import { sendChange, unanswered, useSingleSave, type Texts } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { copyOf } from '@/core/helpers/copyOf'
import { mapData, notSent, type CallResult } from '@/core/request'
import { giveWay, type Entry, type Placing } from './entries'

/** The round that entries belong to. */
export interface RoundInWork {
  key: RoundKey
  reload: () => Promise<unknown>
}

/** As `takeInRound` takes them. */
export interface EntryWords {
  labels: Record<string, string>
  texts: Texts
}

interface EntrySource<Own> extends EntryWords {
  kind: MaybeRef<BookingKind>
  /** The stored ones. */
  entriesIn: (round: ArrangedRound) => Own[]
  areShootings?: boolean
  /** Told after a save in place of the service's words. */
  okText?: string
}

/** They go by the entry as it is when they are called: a colleague's changes may have come into it. */
interface Requests<Own> {
  /** Why these entries don't fit together, or beside the others. */
  obstacle?: () => string | undefined
  /** Asks whether the staff are free. */
  check?: (entry: Own) => Promise<CallResult<ClashReply | null>>
  send: (entry: Own) => Promise<CallResult<unknown>>
}

const usualTexts = {
  booking: textOfBooking,
  isUseSchedule: (takesPlace: number) => (takesPlace === 1 ? '是' : '否'),
  storeId: () => undefined,
}
async function all<Entry>(entries: readonly Entry[], step: (entry: Entry) => Promise<boolean>) {
  for (const entry of entries) if (!(await step(entry))) return false
  return true
}
/** A free time is chosen to the second, and told to the minute. */
const startsAlike = (told: Booking, chosen: Booking) =>
  told.day === chosen.day && told.start === chosen.start.slice(0, 5)

/**
 * The one road of shootings, appointments and the pickup, alone or several at once. Each saves once at a time, whatever the
 * others do; none is stored twice, and none takes back what a colleague has changed meanwhile.
 */
export function useEntrySaves<Own extends Entry<Placing>>(
  round: RoundInWork,
  { kind, entriesIn, areShootings, okText, labels, texts }: EntrySource<Own>,
) {
  const load = async () => mapData(await loadRound(round.key), entriesIn)
  const newSingle = () =>
    useSingleSave<Own['form'], unknown, Own>({
      load,
      idOf: ({ id }) => id,
      isSame: ({ form }, wanted) => startsAlike(form.booking, wanted.booking),
      answerOf: () => null,
    })
  const singles = new Map<Own['key'], ReturnType<typeof newSingle>>()

  /** The entry is that one now, with what the user has typed. What a save without an answer has come to is known by that. */
  function follow(entry: Own, stored: Own, form = entry.form) {
    const { key, untouched, state } = entry
    return Object.assign(entry, stored, { form, key, untouched, state, sent: entry.sent && stored.was })
  }

  function add(entry: Own, send: () => Promise<CallResult<unknown>>) {
    const single = singles.get(entry.key) ?? newSingle()
    singles.set(entry.key, single)
    return single.save(copyOf(entry.form), send, {
      async follow({ row }) {
        if (!row) return undefined
        follow(entry, row)
        return sendChange(send())
      },
    })
  }

  /** False when the entry isn't to be saved now. */
  async function takeIn(entry: Own) {
    if (!entry.id) return true
    let stored: Own | undefined
    const taken = await takeInRound<Own['form']>({
      key: round.key,
      photoIds: areShootings ? [entry.id] : [],
      was: entry.was,
      mine: entry.form,
      sent: entry.sent,
      formOf(now) {
        stored = entriesIn(now).find(({ id }) => id === entry.id)
        return stored?.was
      },
      giveWay: () => giveWay(entry, round),
      labels,
      texts: { ...usualTexts, ...texts },
    })
    if (taken) follow(entry, stored!, taken.mine)
    return Boolean(taken)
  }

  /** An entry whose place is gone becomes one that takes none, and the next save goes through. */
  async function hasPlace({ id, form, was }: Own) {
    const placeOf = (own: Placing) => ({ ...own, teamId: own.team?.teamId })
    const obstacle = await whyNoPlace(unref(kind), round.key, placeOf(form), id ? placeOf(was) : undefined)
    if (obstacle === placeTaken) form.isUseSchedule = 0
    if (obstacle) toast.warning(obstacle)
    return !obstacle
  }

  async function areFree(entries: Own[], check: Requests<Own>['check']) {
    const checks = await Promise.all(check ? entries.map(check) : [])
    if (!checks.every(({ ok }) => ok)) return false
    const clashes = checks.flatMap((checked) => (checked.ok && isClash(checked.data) ? [checked.data.msg] : []))
    if (!clashes.length) return true
    // the question may stand there for a while
    return (await askDespite([...new Set(clashes)].join('；'))) && all(entries, takeIn)
  }

  /** Goes on from what is stored, also where the round can't be loaded anew. What was added gets its id by that alone. */
  function settle(entry: Own) {
    const stored = { was: copyOf(entry.form), untouched: copyOf(entry.form), state: 'open' }
    Object.assign(entry, entry.id ? stored : { state: 'saved' })
  }

  async function store(entries: Own[], { obstacle, check, send }: Requests<Own>) {
    let result: CallResult<unknown> = notSent
    if (!(await all(entries, takeIn)) || !(await all(entries, hasPlace))) return result
    const fault = obstacle?.()
    if (fault) toast.warning(fault)
    if (fault || !(await areFree(entries, check))) return result
    let isStored = false
    for (const entry of entries) {
      result = await (entry.id ? sendChange(send(entry)) : add(entry, () => send(entry)))
      entry.sent = unanswered(result, copyOf(entry.form))
      if (!result.ok && result.msg === placeTaken) entry.form.isUseSchedule = 0
      if (!result.ok) break
      isStored = true
      settle(entry)
      toast.success(okText || result.msg || '保存成功')
    }
    if (isStored) await round.reload()
    return result
  }

  /** Says what has become of the last request. */
  return async function save(entries: Own[], requests: Requests<Own>) {
    const gap = entries.map(({ form }) => missingPart(unref(kind), form.booking)).find(Boolean)
    if (gap) toast.warning(gap)
    if (gap || entries.some(({ state }) => state !== 'open')) return notSent
    for (const entry of entries) entry.state = 'saving'
    try {
      return await store(entries, requests)
    } finally {
      for (const entry of entries) if (entry.state === 'saving') entry.state = 'open'
    }
  }
}
