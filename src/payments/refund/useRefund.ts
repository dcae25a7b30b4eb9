import { reactive, ref, watch } from 'vue'
import { useClockTime } from '@/common/serverNow'
import { hasAllFiles, useFormControl } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { isEqual } from '@/core/helpers/isEqual'
import { omit } from '@/core/helpers/omit'
import { once } from '@/core/helpers/turns'
import { ignoreSecondClick } from '@/core/presses'
import { notSent, type CallResult } from '@/core/request'
import { useUnsavedWork } from '@/core/unsavedWork'
import type { CardPayment } from '../card-payment/useCardPayment'
import { blankCollection, passes, type Check, type CollectionFields } from '../collection/collection'
import type { Ledger } from '../collection/useLedger'
import { useSingleBooking } from '../collection/useSingleBooking'
import { isAbove, type Amount } from '../money'
import type { SentShare } from '../shares/sentShares'
import type { ShareRules } from '../shares/shareRules'
import { useShares } from '../shares/useShares'
import { useUnseenAmount } from '../unseenAmount'
import type { RefundEarner } from './refund.api'

export type RefundBody = Omit<CollectionFields, 'collectionTypeId' | 'collectionType'> & {
  imgUrl: string
  achievements: SentShare[]
}

interface RefundDefinition<Outcome> {
  /** Where the money may go back to a member card. */
  card?: CardPayment
  /** The store that gives it back; the user's unless given. */
  storeId?: () => number
  /** Loads what must be known before the form is checked. False, with a word to the user, when it can't be. */
  prepare?: () => Promise<boolean>
  /** What the money goes back for, where that may be one of several things. */
  about?: () => unknown
  /** What can go back by a method: proposed when that is chosen. */
  most?: (payMethodId: string) => Amount
  /** The amount is held at it while it is typed. */
  holdsAmount?: boolean
  /** In place of the usual checks, in the order in which they speak. */
  checks?: () => Check[]
  /** What else stands against a refund, once its fields are filled. */
  check?: () => string | undefined
  shareRules: ShareRules
  /** Whom the service takes it from, where it tells. */
  earners: () => readonly RefundEarner[] | null | undefined
  pictureSeparator: string
  send: (body: RefundBody) => Promise<CallResult<Outcome>>
  /** The service's own words unless given. */
  okText?: string
  /** The money has gone back. */
  refunded: (outcome: Outcome) => unknown
}

/** Giving money back, once: the form with its shares and pictures, and its checks. `<RefundFields>` shows it. */
export function useRefund<Outcome>(ledger: Ledger, definition: RefundDefinition<Outcome>) {
  const { card, most } = definition
  const blank = () => ({ ...blankCollection(), pictures: [] as string[] })
  const form = reactive(blank())
  const { control, hold } = useFormControl()
  const shares = useShares(definition.shareRules)
  const saving = ref(false)
  const stampTime = useClockTime(() => form, 'paymentTime')
  const storeId = definition.storeId ?? (() => form.storeId)
  useUnsavedWork(() => form.received !== '' || form.remark !== '' || form.pictures.length > 0)

  /** What somebody has typed; nothing for all that can go back. */
  let typed: Amount = ''
  watch(
    () => form.received,
    (received) => (typed = received),
    { flush: 'sync' },
  )
  watch(() => Number(form.received), shares.follow, { flush: 'sync' })
  function shareAnew() {
    shares.set([{ earners: [...(definition.earners() ?? [])] }])
    shares.follow(form.received)
  }
  function reset() {
    // another refund has a time of its own, also when it begins within the same second
    Object.assign(form, { paymentTime: '' }, blank())
    card?.reset()
    shareAnew()
  }
  ledger.onLoaded((isRestart) => isRestart && reset())

  const { notice, unanswered, book } = useSingleBooking<Outcome>(ledger, '退款', definition.about)

  /** The refund without an answer, while the form is about it: it stays as it was sent, or it wouldn't be known again. */
  const sent = () => (isEqual(unanswered.value?.about, definition.about?.()) ? unanswered.value : undefined)
  /** What can go back now. */
  const mostNow = () => (form.payMethodId && !sent() ? most?.(form.payMethodId) : undefined)
  function propose() {
    const [wanted, limit] = [typed, mostNow()]
    if (limit === undefined) return
    form.received = wanted === '' || (definition.holdsAmount && isAbove(wanted, limit)) ? limit : wanted
    typed = wanted
  }
  watch(() => form.payMethodId, propose)
  watch(
    () => definition.about?.(),
    () => {
      const last = sent()
      if (!last) return propose()
      // whatever was proposed or typed elsewhere meanwhile
      form.received = last.received
      typed = ''
    },
  )

  // after the field has shown what was typed, or it wouldn't notice that the amount was put back
  watch(
    () => [form.received, definition.holdsAmount ? mostNow() : undefined] as const,
    ([received, limit], [before]) => {
      // that less can go back by now doesn't lower what was typed
      if ((received !== before || typed === '') && limit !== undefined && isAbove(received, limit)) propose()
    },
    { flush: 'post' },
  )

  const usualChecks = (): Check[] => [
    [() => form.received === '', 'error', '请输入退款金额'],
    ['notNumber', 'warning', '请输入有效的退款金额'],
    [() => !isAbove(form.received, 0), 'error', `可退金额为${form.received}，不可进行退款操作`],
    ['noMethod', 'error', '请选择退款方式'],
    ['noTime', 'error', '请选择退款时间'],
  ]

  const unseenAmount = useUnseenAmount(() => form.received)
  async function send() {
    const unseen = unseenAmount()
    if (unseen) return void toast.warning(unseen)
    if (definition.prepare && !(await definition.prepare())) return
    if (!passes(definition.checks?.() ?? usualChecks(), form)) return
    const objection = definition.check?.()
    if (objection) return void toast.error(objection)
    if (card && !(await card.isReady(form.payMethodId, { asksCode: false }))) return
    stampTime()
    const body = {
      ...omit(form, 'collectionTypeId', 'collectionType', 'pictures'),
      storeId: storeId(),
      received: Number(form.received),
      remark: shares.remarkWith(form.remark),
      imgUrl: form.pictures.join(definition.pictureSeparator),
      achievements: shares.sent(),
    }
    const result = await book(
      () => body,
      async () => {
        const limit = most?.(body.payMethodId)
        if (limit === undefined || !isAbove(body.received, limit)) return definition.send(body)
        toast.warning(`最多可退${limit}元`)
        return notSent
      },
    )
    if (!result?.ok) return
    toast.success(definition.okText ?? (result.msg || '退款成功'))
    // emptied at once: should the refunds not load, nothing is left that could be sent again
    reset()
    await ledger.restart()
    await definition.refunded(result.data)
  }

  return reactive({
    form,
    hold,
    shares,
    card,
    saving,
    /** What the user must know about the last save. */
    notice,
    storeId,
    /** Other money goes back, on which others have earned. */
    shareAnew,
    save: once(saving)(async () => {
      if (!ledger.info) return
      ignoreSecondClick()
      if (await hasAllFiles(() => control.value)) await send()
    }),
  })
}

export type Refund = ReturnType<typeof useRefund>
