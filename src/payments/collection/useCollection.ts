import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { useClockTime } from '@/common/serverNow'
import { hasAllFiles, useFormControl, useLatest } from '@/core/blocks'
import { ask, toast } from '@/core/feedback'
import { once } from '@/core/helpers/turns'
import { ignoreSecondClick } from '@/core/presses'
import { mapData, notSent, type CallResult } from '@/core/request'
import { useUnsavedWork } from '@/core/unsavedWork'
import { useCardPayment } from '../card-payment/useCardPayment'
import { isCorrectable, type Flow } from '../flow'
import { decimal, isAbove, isPartOf, isTyped, proposal, sum, type Amount } from '../money'
import { isCardMethod } from '../pay-methods/payMethods.api'
import type { SentShare } from '../shares/sentShares'
import type { ShareRules } from '../shares/shareRules'
import { loadEarners } from '../shares/shares.api'
import { useShares, type EarnerGroup, type Shares } from '../shares/useShares'
import { blankCollection, fieldsOf, passes, type Check, type CollectionFields } from './collection'
import { correctionOf, takeInPayment, type Correction } from './correction'
import type { Ledger } from './useLedger'
import { useSingleBooking } from './useSingleBooking'

/** The form as it is sent; a correction also carries all other fields of its flow. */
export type CollectionBody = CollectionFields & { id?: number; memberId?: number; achievements: SentShare[] }

type Earners<Line> = EarnerGroup<Line>[] | Promise<CallResult<EarnerGroup<Line>[]>>

interface CollectionDefinition<Info, Line> {
  /** The customer's: where the search for cards begins, and codes go. */
  mobile: (info: Info) => string | Promise<string>
  /** What a new collection begins with, beside the user as payee, their store and the time. */
  start?: (info: Info) => Partial<CollectionFields>
  /** What the check `aboveOwed` compares the amount with; in a correction that and the former amount. */
  owed?: (info: Info) => Amount | undefined
  /** What is paid, where the order is paid in parts: the next one may cost the same. */
  about?: () => unknown
  /** What the form proposes, where that isn't all that is owed. */
  asked?: () => Amount | undefined
  /** The amount is held at what is owed while it is typed; in a correction at that plus the former amount. */
  holdsAmount?: boolean
  /** Waits for what the form has to know before it is checked. False when it can't be sent, which the user has been told. */
  prepare?: () => Promise<boolean>
  /** In the order in which they speak. */
  checks: Check[]
  /** False: only the choice of a card asks for a code. */
  asksCodeAtSave?: boolean
  /** The money is there already: no card pays. */
  isPaidAlready?: () => boolean
  shareRules: ShareRules
  /** Who earns from a new collection; asked again when another store takes the money. */
  earners?: (info: Info, form: CollectionFields) => Earners<Line>
  /** Who earns from a flow that is corrected, where it isn't one list for the whole flow. */
  storedEarners?: (flow: Flow) => Promise<CallResult<EarnerGroup<Line>[]>>
  send: (body: CollectionBody, info: Info, edited: Flow | undefined) => Promise<CallResult<unknown>>
}

/**
 * Taking money: the form with its shares and card, its checks, saving it once, and correcting a flow. `<CollectionForm>`
 * and `<FlowTable>` show it; `early-payment/` is the smallest use. Several may share a ledger.
 */
export function useCollection<Info, Line = unknown>(
  ledger: Ledger<Info>,
  definition: CollectionDefinition<Info, Line>,
) {
  const form = reactive(blankCollection())
  const { control, hold } = useFormControl()
  const stampTime = useClockTime(() => form, 'paymentTime')
  /** But for an amount that the form proposes. */
  const contents = () => JSON.stringify({ ...form, received: isTyped(form.received) && form.received })
  /** What it began with. */
  let untouched = contents()
  useUnsavedWork(() => contents() !== untouched)
  /** Whoever still presses for the last payment doesn't mean the next one, which the form may propose as a whole. */
  let lastBooked = -Infinity
  const isStillPressing = () => performance.now() - lastBooked < 2000 && contents() === untouched
  const edited = shallowRef<Flow>()
  const saving = ref(false)
  const shares = useShares<Line>(definition.shareRules)
  const card = useCardPayment(() => (ledger.info ? definition.mobile(ledger.info) : ''))
  const owed = computed(() => (ledger.info && definition.owed?.(ledger.info)) ?? undefined)
  /** A correction may keep its former amount, even where too much was paid. */
  const most = () => {
    if (owed.value === undefined || !edited.value) return owed.value
    return sum(isAbove(owed.value, 0) ? owed.value : 0, edited.value.received)
  }

  const sharesState = ref<'ready' | 'loading' | 'failed'>('ready')
  const latest = useLatest()
  let sharesLoad = Promise.resolve()
  /** The flow that is corrected, as it was when the user began. */
  let was: Correction | undefined

  const earnersOf = async (flow: Flow): Promise<CallResult<EarnerGroup<Line>[]>> =>
    definition.storedEarners
      ? definition.storedEarners(flow)
      : mapData(await loadEarners(flow.id), (earners) => [{ earners }])

  const wantedEarners = (): Earners<Line> =>
    edited.value
      ? earnersOf(edited.value)
      : ((ledger.info && definition.earners?.(ledger.info, form)) ?? [{ earners: [] }])

  async function takeEarners(wanted: Earners<Line>) {
    shares.set(Array.isArray(wanted) ? wanted : [{ earners: [] }], form.received)
    sharesState.value = Array.isArray(wanted) ? 'ready' : 'loading'
    const result = await latest(Promise.resolve(wanted))
    if (!result || Array.isArray(result)) return
    // a store whose setting is refused has told so: it splits nothing by itself
    const isSettled = result.ok || (result.why === 'refused' && !edited.value)
    sharesState.value = isSettled ? 'ready' : 'failed'
    if (!result.ok) return
    shares.set(result.data, form.received)
    const flow = edited.value
    if (flow) was = correctionOf(fieldsOf(flow), flow.memberId, result.data)
  }
  const loadShares = () => (sharesLoad = takeEarners(wantedEarners()))

  function fill(fields: CollectionFields, flow?: Flow) {
    edited.value = flow
    // another payment has a time of its own, also when it begins within the same second
    Object.assign(form, { paymentTime: '' }, fields, { received: proposal(fields.received) })
    untouched = contents()
    card.reset(flow?.memberId)
    dismiss()
    control.value?.$el.dispatchEvent(new Event('reset')) // what names nothing in its fields was typed for the former one
  }

  function reset() {
    fill({ ...blankCollection(), ...(ledger.info && definition.start?.(ledger.info)) })
    void loadShares()
  }
  /** Another flow or line that comes or goes takes nothing of it back. */
  const isBegun = () =>
    edited.value ? ledger.rows.some(({ id }) => id === edited.value!.id) : contents() !== untouched || shares.isEdited()
  ledger.onLoaded((isRestart) => {
    if (!isRestart) return
    if (!isBegun()) reset()
    else if (!shares.isEdited() && !shares.groups[0]?.rows.length) void loadShares()
  })

  const { notice, unanswered, book, dismiss } = useSingleBooking(ledger, '收款', definition.about)

  // what was proposed goes with what is owed; that of several lines, which nobody can type, after a save, too, unless
  // somebody has set their shares: these would go
  const followsSave = () => saving.value && shares.groups.length > 1 && !shares.isEdited()
  watch([() => proposal(definition.asked?.() ?? owed.value), followsSave], ([now]) => {
    const isFixed = edited.value || saving.value || definition.isPaidAlready?.()
    if (isFixed || typeof form.received !== 'number' || form.received === now) return
    form.received = now
    if (shares.groups[1]) void loadShares() // each line has a part of its own
  })
  // after the field has shown what was typed, or it wouldn't notice that the amount was put back
  watch(
    () => form.received,
    (received) => {
      const limit = most()
      if (definition.holdsAmount && limit !== undefined && isAbove(received, limit)) form.received = limit
    },
    { flush: 'post' },
  )
  // at once: a colleague's amount comes in right before the form is sent
  watch(() => form.received, shares.follow, { flush: 'sync' })

  const bodyOf = (flow: Flow | undefined) => ({
    ...flow,
    ...form,
    received: decimal(form.received).toNumber(),
    remark: shares.remarkWith(form.remark),
    memberId: card.memberIdFor(form.payMethodId),
    ...(!isCardMethod(form.payMethodId) && { cardNumber: undefined }),
    achievements: shares.sent(),
  })

  /** A correction, with what colleagues have changed of its flow. */
  async function correctedBody(former: Flow) {
    const flow = ledger.rows.find(({ id }) => id === former.id)
    if (!flow || !isCorrectable(flow)) {
      toast.warning('这笔款项刚刚被审核、退款或删除，不能再修改')
      return undefined
    }
    if (!was) return bodyOf(former)
    const groups = shares.groups.map(({ rows }) => ({ earners: rows }))
    const mine = correctionOf(form, card.memberIdFor(form.payMethodId), groups)
    const taken = await takeInPayment(was, mine, flow, () => earnersOf(flow))
    if (!taken) return undefined
    was = taken.was
    edited.value = flow
    Object.assign(form, taken.fields)
    if (card.memberIdFor(form.payMethodId) !== taken.memberId) card.reset(taken.memberId)
    if (taken.groups) shares.set(taken.groups, form.received)
    return bodyOf(flow)
  }

  async function send() {
    if (definition.prepare && !(await definition.prepare())) return
    const info = ledger.info!
    const isSound = () => passes(definition.checks, form, most())
    if (!isSound()) return
    const takesMore = edited.value !== undefined && isAbove(form.received, edited.value.received)
    const asksCode = takesMore || definition.asksCodeAtSave
    if (!definition.isPaidAlready?.() && !(await card.isReady(form.payMethodId, { asksCode }))) return
    await sharesLoad
    const isUnshared = () => sharesState.value === 'failed' && shares.groups.every(({ rows }) => !rows.length)
    if (isUnshared()) await loadShares()
    // a correction would replace the shares that are stored
    if (edited.value && sharesState.value === 'failed')
      return void toast.warning('业绩分配加载失败，请重新加载后再保存')
    // nobody loses their share to a broken connection unasked, and no customer waits for it
    if (isUnshared() && !(await ask('业绩分配加载失败，本次收款将不分配业绩。仍要收款吗？'))) return

    const flow = edited.value
    if (!flow && !definition.isPaidAlready?.()) stampTime()
    const last = unanswered.value
    const result = await book(
      () => (flow ? correctedBody(flow) : bodyOf(undefined)),
      // what is owed was read anew right before
      async (body) => (isSound() ? definition.send(body, info, flow) : notSent),
      { isCorrection: Boolean(flow) },
    )
    // the card's holder has agreed to the last one, not to this one
    if (last && !unanswered.value && !flow) card.reset()
    if (!result?.ok) return
    toast.success(result.msg || '保存成功')
    // emptied at once: should the flows not load, nothing is left that could be sent again
    fill({ ...blankCollection(), ...definition.start?.(info), received: '' })
    shares.set([{ earners: [] }])
    await ledger.restart()
    lastBooked = performance.now()
  }

  return reactive({
    form,
    hold,
    /** The flow that is being corrected. */
    edited,
    saving,
    /** What the user must know about the last save. */
    notice,
    card,
    shares,
    sharesState,
    isBegun,
    /** What is owed for whatever was chosen, unless somebody has typed a part of it. */
    propose(amount: Amount) {
      if (!isTyped(form.received) || !isPartOf(form.received, amount)) form.received = proposal(amount)
    },
    /** Builds the shares anew: something else is paid now. */
    loadShares,
    /** Begins a new collection, and ends a correction. */
    reset,
    /** Ends a correction, and leaves what is paid and its shares to the caller. */
    begin(fields: Partial<CollectionFields> = {}) {
      fill({ ...blankCollection(), ...fields })
      shares.set([])
    },
    edit(flow: Flow) {
      fill(fieldsOf(flow), flow)
      void loadShares()
    },
    /** Another store has other methods and may split otherwise. */
    changeStore(storeId: number) {
      Object.assign(form, { storeId, payMethodId: '', payMethod: '' })
      card.forget()
      if (!edited.value) void loadShares()
    },
    save: once(saving)(async () => {
      if (!ledger.info || isStillPressing()) return
      ignoreSecondClick()
      if (await hasAllFiles(() => control.value)) await send()
    }),
  })
}

export type LineCollection<Line> = ReturnType<typeof useCollection<unknown, Line>>

/** As the form and the table see it, whatever lines it pays. */
export type Collection = Omit<ReturnType<typeof useCollection<unknown>>, 'shares'> & { shares: Shares }
