import { computed, reactive, ref, shallowRef } from 'vue'
import { toast } from '@/core/feedback'
import { isEqual } from '@/core/helpers/isEqual'
import { notOffered, notSent, type CallResult } from '@/core/request'
import { readPaymentSettings } from '../card-payment/paymentSettings'
import { moneyOf, type Flow } from '../flow'

export interface Ledger<Info = unknown> {
  /** Undefined until the first load has come. */
  readonly info: Info | undefined
  /** The flows. */
  readonly rows: Flow[]
  /** The user may not see them: none being there says nothing. */
  readonly hidesFlows: boolean
  readonly loading: boolean
  /** The last load came to nothing. A text says why, where trying again is no use. */
  readonly failed: boolean | string
  readonly mayDeleteAudited: boolean
  /** Loads again and leaves the forms as they are. True when what is shown is the service's. */
  reload: () => Promise<boolean>
  /** Loads again, since what is owed has changed, and begins the forms anew in which nobody has typed. */
  restart: () => Promise<boolean>
  onLoaded: (listener: (isRestart: boolean) => void) => void
  /** Sends what depends on the money as it is now: `objection` looks at it anew, and its words hold it back. */
  sendIfSound: <Outcome>(
    objection: () => string | undefined,
    send: () => Promise<CallResult<Outcome>>,
  ) => Promise<CallResult<Outcome>>
  /** Sends the end of a flow, unless a colleague has changed it since it was shown: then the user looks at it first. */
  endFlow: <Outcome>(flow: Flow, send: (flow: Flow) => Promise<CallResult<Outcome>>) => Promise<CallResult<Outcome>>
}

/** What is owed and what was paid, as the service has it: all that a payment dialog shows. It loads by itself. */
export function useLedger<Info extends { capitalFlows: Flow[]; hidesFlows?: boolean }>(
  load: () => Promise<CallResult<Info>>,
): Ledger<Info> {
  const info = shallowRef<Info>()
  const loading = ref(false)
  const failed = ref<boolean | string>(false)
  const mayDeleteAudited = ref(false)
  const listeners: ((isRestart: boolean) => void)[] = []
  /** Outlasts a load that fails. */
  let wantsRestart = true
  let newest: Promise<boolean>

  // brings the store's rules up to date; what is owed doesn't wait for them
  void readPaymentSettings().then((settings) => (mayDeleteAudited.value = settings.mayDeleteAudited))

  function show(result: CallResult<Info>) {
    loading.value = false
    failed.value = !result.ok && (result.msg === notOffered ? notOffered : true)
    if (!result.ok) return false
    info.value = result.data
    const isRestart = wantsRestart
    wantsRestart = false
    for (const listener of listeners) listener(isRestart)
    return true
  }

  function reload() {
    loading.value = true
    // whoever waits for an overtaken load gets the outcome of the newest
    const own: Promise<boolean> = load().then((result) => (own === newest ? show(result) : newest))
    newest = own
    return own
  }
  void reload()

  async function sendIfSound<Outcome>(objection: () => string | undefined, send: () => Promise<CallResult<Outcome>>) {
    if (!(await reload())) return notSent
    const fault = objection()
    if (fault) {
      toast.warning(fault)
      return notSent
    }
    const result = await send()
    // it may have been done all the same
    if (!result.ok) await reload()
    return result
  }

  const endFlow = <Outcome>(flow: Flow, send: (flow: Flow) => Promise<CallResult<Outcome>>) =>
    sendIfSound(
      () => {
        const now = info.value?.capitalFlows.find(({ id }) => id === flow.id)
        const isSame = !now || isEqual(moneyOf(now), moneyOf(flow))
        return isSame ? undefined : '这笔款项刚刚有了变动，本次尚未提交。请核对后再操作'
      },
      () => send(flow),
    )

  return reactive({
    info,
    rows: computed(() => info.value?.capitalFlows ?? []),
    hidesFlows: computed(() => Boolean(info.value?.hidesFlows)),
    loading,
    failed,
    mayDeleteAudited,
    reload,
    restart() {
      wantsRestart = true
      return reload()
    },
    onLoaded: (listener: (isRestart: boolean) => void) => void listeners.push(listener),
    sendIfSound,
    endFlow,
  }) as Ledger<Info>
}
