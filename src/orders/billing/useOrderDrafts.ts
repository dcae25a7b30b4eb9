import { watchDebounced } from '@vueuse/core'
import { computed, getCurrentScope, ref } from 'vue'
import { signedInUser } from '@/common/session'
import { copyOf } from '@/core/helpers/copyOf'
import { latestWrite } from '@/core/helpers/latestWrite'
import { idFrom } from '@/core/helpers/numbers'
import { localValue } from '@/core/storage'
import { useUnsavedWork } from '@/core/unsavedWork'
import type { OrderForm } from '../order-form/useOrderForm'
import { typeOf } from '../order/changes'
import type { OrderDocument } from '../order/document'
import { documentOf } from '../order/documentOf'
import { linesOf, type Order, type OrderHead } from '../order/order'
import { loadDraft, saveDraft } from '../order/order.api'
import { readOrder } from '../order/readOrder'

/** What a draft is known by. Service types are their store's. */
type Unfinished = { serviceTypeId: number; storeId: number; isBlank?: boolean }
/** By store and user: those that there are, the one worked on last at the end. The form opens with it. */
const unfinishedOrders = localValue<Record<string, Unfinished[]>>('unfinishedOrders')

/** Such a draft only says that there is none. */
const isBlank = (order: Order) =>
  !order.customer.name &&
  !order.customer.mobile &&
  !order.head.seryName &&
  !order.head.remark &&
  !order.babies.length &&
  !linesOf(order, 'spots').some(({ scenicId }) => scenicId) &&
  !linesOf(order, 'products').length &&
  !linesOf(order, 'services').length

/** Parks a new order on the order service while it is typed, as the draft of its service type. */
export function useOrderDrafts(form: OrderForm, isPaused: () => boolean) {
  const { clerkId, storeId } = signedInUser()
  const user = `${storeId}-${clerkId}`
  const unfinished = (except: unknown[] = []) =>
    (unfinishedOrders.get()?.[user] ?? []).filter(({ serviceTypeId }) => !except.includes(serviceTypeId))
  const note = (orders: Unfinished[]) => unfinishedOrders.set({ ...unfinishedOrders.get(), [user]: orders })
  function noteLast({ head }: Order, isBlank: boolean) {
    const serviceTypeId = idFrom(head.serviceTypeId)
    note([...unfinished([serviceTypeId]), { serviceTypeId, storeId: Number(head.storeId), isBlank }])
  }

  const typed = computed(() => JSON.stringify(form.order))
  const parked = ref(typed.value)
  const state = ref<'none' | 'kept' | 'failed'>('none')
  const isAhead = () => typed.value !== parked.value

  const writer = latestWrite(async (order: Order) => {
    // a service that is away is named once, and not at every letter
    const { ok } = await saveDraft(documentOf(order), state.value === 'failed')
    state.value = ok ? 'kept' : 'failed'
    if (ok) parked.value = JSON.stringify(order)
    return ok
  })

  async function park() {
    if (!form.order.head.serviceTypeId || !isAhead()) return writer.settled().then(() => true)
    noteLast(form.order, isBlank(form.order))
    return writer.write(copyOf(form.order))
  }
  const screen = getCurrentScope()!
  // whoever leaves has parked already, or has given it up
  const parkInTime = () => screen.active && !isPaused() && park()
  watchDebounced([typed, isPaused], parkInTime, { debounce: 400, maxWait: 1500 })
  useUnsavedWork(isAhead, { keep: () => (isPaused() ? Promise.resolve(false) : park()) })

  return {
    state,
    park,
    /** No draft is on its way any more. */
    settled: writer.settled,
    lastUnfinished: () => unfinished().findLast((one) => !one.isBlank) ?? unfinished().at(-1),
    isLeft: (head: OrderHead) => unfinished().some((one) => one.serviceTypeId === head.serviceTypeId && !one.isBlank),

    /** What stands in the form needs no parking. */
    markAsParked() {
      writer.drop()
      parked.value = typed.value
    },

    /** The draft of the order's service type, laid over the order: parts that it lacks stay. */
    async draftOver(order: Order) {
      const { serviceTypeId, serviceType, serviceTypeName } = order.head
      const result = await loadDraft(idFrom(serviceTypeId))
      if (!result.ok || !result.data || isBlank(readOrder(result.data))) return undefined
      noteLast(order, false) // it may have been begun at another computer
      const given = Object.entries(result.data).filter(([, part]) => part !== null)
      const draft = readOrder({ ...documentOf(order), ...(Object.fromEntries(given) as OrderDocument) })
      Object.assign(draft.head, { serviceTypeId, serviceType, serviceTypeName })
      state.value = 'kept'
      return draft
    },

    /** After the save: also the drafts that the order has left under the service types that it had before. */
    async forget(saved: Order, { head: blankHead, ...blank }: Order) {
      const heads = [saved.head]
      for (const { serviceTypeId } of unfinished([saved.head.serviceTypeId])) {
        const draft = await loadDraft(serviceTypeId)
        if (draft.ok && draft.data?.storeCustomer?.mobile === saved.customer.mobile)
          heads.push(readOrder(draft.data).head)
      }
      note(unfinished(heads.map(({ serviceTypeId }) => serviceTypeId)))
      state.value = 'none'
      await Promise.all(
        heads.map((head) => saveDraft(documentOf({ ...blank, head: { ...blankHead, ...typeOf(head) } }), false)),
      )
    },
  }
}
