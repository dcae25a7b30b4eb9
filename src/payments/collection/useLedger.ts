import { computed, reactive, ref, shallowRef } from 'vue'
import { readServerClock } from '@/common/serverNow'
import type { CallResult } from '@/core/request'
import { readPaymentSettings } from '../card-payment/paymentSettings'
import type { Flow } from '../flow'

export interface Ledger<Info = unknown> {
  /** Undefined until the first load has come. */
  readonly info: Info | undefined
  /** The flows. */
  readonly rows: Flow[]
  readonly loading: boolean
  readonly failed: boolean
  readonly mayDeleteAudited: boolean
  /** Loads again and leaves the forms as they are. True when what is shown is the service's. */
  reload: () => Promise<boolean>
  /** Loads again and begins the forms anew: what is owed has changed. */
  restart: () => Promise<boolean>
  onLoaded: (listener: (isRestart: boolean) => void) => void
}

/** What is owed and what was paid, as the service has it: all that a payment dialog shows. It loads by itself. */
export function useLedger<Info extends { capitalFlows: Flow[] }>(load: () => Promise<CallResult<Info>>): Ledger<Info> {
  const info = shallowRef<Info>()
  const loading = ref(false)
  const failed = ref(false)
  const mayDeleteAudited = ref(false)
  const listeners: ((isRestart: boolean) => void)[] = []
  /** Outlasts a load that fails. */
  let wantsRestart = true
  let newest: Promise<boolean>

  // forms begin with the time in them, and ask for codes by the store's rule
  const prepared = Promise.all([
    readServerClock(),
    readPaymentSettings().then((settings) => (mayDeleteAudited.value = settings.mayDeleteAudited)),
  ])

  function show(result: CallResult<Info>) {
    loading.value = false
    failed.value = !result.ok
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
    const own: Promise<boolean> = Promise.all([load(), prepared]).then(([result]) =>
      own === newest ? show(result) : newest,
    )
    return (newest = own)
  }
  void reload()

  return reactive({
    info,
    rows: computed(() => info.value?.capitalFlows ?? []),
    loading,
    failed,
    mayDeleteAudited,
    reload,
    restart() {
      wantsRestart = true
      return reload()
    },
    onLoaded: (listener: (isRestart: boolean) => void) => void listeners.push(listener),
  }) as Ledger<Info>
}
