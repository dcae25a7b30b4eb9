import { useEventListener } from '@vueuse/core'
import dayjs from 'dayjs'
import { onScopeDispose, shallowRef } from 'vue'
import { sendChange, useSingleSave } from '@/core/blocks'
import { isEqual } from '@/core/helpers/isEqual'
import { notSent, type CallResult } from '@/core/request'
import { flowStatus } from '@facts/money'
import type { Flow } from '../flow'
import { decimal, type Amount } from '../money'
import { isDeposit, type ServiceTrade } from '../service-payment/servicePayment.api'
import type { CollectionFields } from './collection'
import type { Ledger } from './useLedger'

/** What is booked, as the notices name it. */
type Deed = '收款' | '退款' | '充值'

const noticesOf = (word: Deed) =>
  ({
    unanswered: {
      type: 'error',
      text: `没有收到服务器的回应，这笔款项可能已经入账。请先核对${word}记录，不要重复${word}`,
    },
    found: { type: 'warning', text: `刚才的款项已经入账。现在这笔尚未保存，请核对${word}记录后再保存` },
    changed: { type: 'warning', text: `${word}记录刚刚有了变动，本次尚未保存。请核对后再保存` },
    maybeCorrected: {
      type: 'warning',
      text: `没有收到服务器的回应，修改可能已经生效。请核对${word}记录，再次保存不会重复入账`,
    },
  }) as const

/** What tells a flow from others, as far as its request names it. */
type Money = Pick<CollectionFields, 'received'> &
  Partial<Pick<CollectionFields, 'payMethodId' | 'paymentTime' | 'collectionTypeId'>> & { about?: unknown }

type Booked = Pick<Flow, 'id' | 'received'> & Partial<Flow>

/** Services list deposits apart from the payments, with ids of their own. */
function moneyIn({ rows, info }: Ledger): Booked[] {
  const deposits = (info as Partial<ServiceTrade> | undefined)?.tradeInfo?.filter(isDeposit) ?? []
  return [
    ...rows,
    ...deposits.map((deposit) => ({ ...deposit, id: -deposit.id, collectionTypeId: flowStatus.deposit })),
  ]
}

const stateOf = (flows: Booked[]) =>
  flows.map(({ id, received, cancelStatus }) => [id, received, cancelStatus]).join(';')

/** Services write times in several ways, some without seconds. */
function isSameTime(one: string, other: string) {
  const times = [dayjs(one), dayjs(other)] as const
  if (!times.every((time) => time.isValid())) return true
  return times[0].isSame(times[1], times.some((time) => time.second() === 0) ? 'minute' : 'second')
}

/** What either doesn't tell can't tell them apart: in doubt the money is there. */
const isAlike = <Value>(
  told: Value | null | undefined,
  wanted: Value | undefined,
  compare: (...both: [Value, Value]) => boolean,
) => told === undefined || told === null || wanted === undefined || compare(told, wanted)
const isOfDeposit = ({ collectionTypeId }: Partial<Money>) => Number(collectionTypeId) === flowStatus.deposit
/** Refunds may be listed below 0, and nobody has told what that of a gift says: maybe that nothing was received. */
const isRefundOf = (told: Amount, wanted: Amount) => decimal(told).isZero() || decimal(told).abs().eq(decimal(wanted))
const isSame = (flow: Money, money: Money, isRefund: boolean) =>
  isOfDeposit(flow) === isOfDeposit(money) &&
  isAlike(flow.received, money.received, isRefund ? isRefundOf : (one, other) => decimal(one).eq(decimal(other))) &&
  isAlike(flow.payMethodId, money.payMethodId, (one, other) => String(one) === String(other)) &&
  isAlike(flow.paymentTime, money.paymentTime, isSameTime) &&
  isAlike(flow.about, money.about, isEqual)

/**
 * Keeps money from being booked twice: nothing is sent unless the user has seen all flows that there are, those of another
 * cashier and their own whose answer got lost. `about` gives what is paid, where that may be one of several things.
 */
export function useSingleBooking<Outcome>(ledger: Ledger, word: Deed, about?: () => unknown) {
  const notices = noticesOf(word)
  const notice = shallowRef<(typeof notices)[keyof typeof notices]>()
  const single = useSingleSave<Money, Outcome, Booked>({
    async load() {
      if (!(await ledger.reload())) return notSent
      return ledger.hidesFlows ? { ok: false, why: 'refused', msg: '' } : { ok: true, data: moneyIn(ledger), msg: '' }
    },
    known: () => moneyIn(ledger),
    idOf: ({ id }) => id,
    isSame: (flow, money) => isSame(flow, money, word === '退款'),
    answerOf: (flow) => flow as Outcome,
    isMoney: true,
  })
  onScopeDispose(single.end)

  /** When the user was asked to look at what has changed. Who only goes on pressing hasn't. */
  let [askedAt, pressedAt] = [-Infinity, -Infinity]
  useEventListener(window, ['mousedown', 'keydown'], () => (pressedAt = performance.now()), true)

  /** False when there are flows that the user must look at first. */
  async function isSeen(isRepeated: boolean) {
    const seen = stateOf(moneyIn(ledger))
    const earlier = isRepeated ? 'notDone' : await single.look()
    if (earlier === 'unknown') return false
    // what was typed since an earlier one is another payment, and stays
    notice.value = earlier === 'notDone' ? undefined : notices.found
    if (!(await ledger.reload())) return false
    if (!notice.value && stateOf(moneyIn(ledger)) === seen) return true
    notice.value ??= notices.changed
    askedAt = performance.now()
    return false
  }

  /**
   * `ready` gives what is sent, as soon as the user has seen all flows. Undefined when nothing was sent. After a success the
   * caller restarts the ledger. A correction books nothing new, so it may always be sent again.
   */
  async function book<Sent extends Money>(
    ready: () => Sent | Promise<Sent | undefined>,
    request: (money: Sent) => Promise<CallResult<Outcome>>,
    { isCorrection = false } = {},
  ) {
    if (pressedAt > askedAt && pressedAt < askedAt + 1000) {
      askedAt = pressedAt
      return undefined
    }
    // with another time or remark or other shares it is still that money: the save asks whether to book it once more
    const last = isCorrection ? undefined : single.wanted.value
    const next = last && (await ready())
    const isRepeated = Boolean(
      last && next && isSame(last, { ...next, paymentTime: undefined, about: about?.() }, false),
    )
    if (!(isRepeated && single.doubt.value) && !(await isSeen(isRepeated))) return undefined

    const money = await ready()
    if (!money) return undefined
    const send = () => request(money)
    const result = await (isCorrection ? sendChange(send()) : single.save({ ...money, about: about?.() }, send))
    const isUnanswered = !result.ok && result.why === 'failed'
    notice.value = isUnanswered ? notices[isCorrection ? 'maybeCorrected' : 'unanswered'] : undefined
    if (!result.ok && ['failed', 'refused'].includes(result.why)) await ledger.reload()
    else if (!result.ok) askedAt = performance.now()
    return result
  }

  return {
    notice,
    /** Money that was sent without an answer, until the user has gone on from it. */
    unanswered: single.wanted,
    book,
    /** Another payment begins: what was said of a correction isn't about it. */
    dismiss() {
      if (notice.value === notices.maybeCorrected) notice.value = undefined
    },
  }
}
