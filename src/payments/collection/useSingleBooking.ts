import { shallowRef } from 'vue'
import { sendChange, useDoubt } from '@/core/blocks'
import { toast } from '@/core/feedback'
import type { CallResult } from '@/core/request'
import type { Flow } from '../flow'
import { decimal } from '../money'
import type { CollectionFields } from './collection'
import type { Ledger } from './useLedger'

const noticesOf = (word: string) =>
  ({
    unanswered: {
      type: 'error',
      text: `没有收到服务器的回应，这笔款项可能已经入账。请先核对${word}记录，不要重复${word}`,
    },
    notFound: { type: 'warning', text: `刚才没有收到服务器的回应，${word}记录中暂未查到这笔款项。请核对后再保存` },
    found: { type: 'success', text: `刚才的款项已经入账，请不要重复${word}` },
    changed: { type: 'warning', text: `${word}记录刚刚有了变动，本次尚未保存。请核对后再保存` },
    maybeCorrected: {
      type: 'warning',
      text: `没有收到服务器的回应，修改可能已经生效。请核对${word}记录，再次保存不会重复入账`,
    },
  }) as const

/** What tells a flow from others, as far as its request names it. */
type Money = Pick<CollectionFields, 'received'> & Partial<Pick<CollectionFields, 'payMethodId' | 'paymentTime'>>

const stateOf = (flows: Flow[]) => flows.map(({ id, received, cancelStatus }) => [id, received, cancelStatus]).join(';')

const isSame = (flow: Flow, money: Money) =>
  decimal(flow.received).eq(decimal(money.received)) &&
  (money.payMethodId === undefined || String(flow.payMethodId ?? '') === money.payMethodId) &&
  (money.paymentTime === undefined || flow.paymentTime === money.paymentTime)

/**
 * Keeps money from being booked twice. The service can't tell a payment that is sent again from a second one, so nothing
 * is sent unless the user has seen all flows that it has: those of another cashier, and their own whose answer got lost.
 * `booked` runs when a payment is known to have arrived, however late that is; `word` names what is booked in the notices.
 */
export function useSingleBooking(ledger: Ledger, booked: (flow: Flow) => void, word = '收款') {
  const notices = noticesOf(word)
  const notice = shallowRef<(typeof notices)[keyof typeof notices]>()
  const { doubt, send, arrived } = useDoubt(() => ledger.rows, { idOf: ({ id }) => id, isSame })

  ledger.onLoaded(() => {
    if (!doubt.value) return
    const found = arrived()
    notice.value = found ? notices.found : notices.notFound
    if (!found) return
    toast.success(notices.found.text) // in place of the one that advises another try
    booked(found.row)
  })

  /**
   * `ready` gives what is sent, as soon as the user has seen all flows. Undefined when nothing was sent. After a success the
   * caller restarts the ledger. A correction books nothing new, so it may always be sent again.
   */
  async function book<Sent extends Money, Outcome>(
    ready: () => Sent | Promise<Sent | undefined>,
    request: (money: Sent) => Promise<CallResult<Outcome>>,
    { isCorrection = false } = {},
  ) {
    const seen = stateOf(ledger.rows)
    if (!doubt.value) notice.value = undefined
    if (!(await ledger.reload())) return undefined
    if (stateOf(ledger.rows) !== seen) {
      if (notice.value !== notices.found) notice.value = notices.changed
      return undefined
    }

    const money = await ready()
    if (!money) return undefined
    const result = await (isCorrection ? sendChange(request(money)) : send(money, () => request(money)))
    const isUnanswered = !result.ok && result.why === 'failed'
    notice.value = isUnanswered ? notices[isCorrection ? 'maybeCorrected' : 'unanswered'] : undefined
    if (!result.ok && ['failed', 'refused'].includes(result.why)) await ledger.reload()
    return result
  }

  return { notice, book }
}
