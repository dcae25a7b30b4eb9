import { computed, reactive, ref, shallowRef } from 'vue'
import { whyNotOpen } from '@/common/order-detail/whyNotOpen'
import { loadPackage } from '@/common/packageRounds'
import { signedInUser } from '@/common/session'
import { loadGroupStores } from '@/common/stores'
import { useLatest } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { copyOf } from '@/core/helpers/copyOf'
import { isEqual } from '@/core/helpers/isEqual'
import { ignoreSecondClick } from '@/core/presses'
import { can } from '@/core/session'
import { newOrder, takePackage } from '../order/changes'
import type { OrderPackage } from '../order/document'
import { asksFor, isServiceOrder, linesOf, type Order, type OrderParts, type Product } from '../order/order'
import { loadOrder } from '../order/order.api'
import { orderLocks, type OrderPage } from './orderLocks'
import { useOrderTypes } from './useOrderTypes'
import { useSharedSave } from './useSharedSave'

interface Options {
  page: OrderPage
  /** None for a new order. */
  orderId?: number
  isReadOnly?: boolean
}

/**
 * An order while a page shows or changes it; the sections take this as their `form`, inside an `el-form` whose model is
 * `form.order`. The page calls `load`, and again after each `save`: new lines get their ids that way.
 */
export function useOrderForm({ page, orderId, isReadOnly = false }: Options) {
  const user = signedInUser()
  const order = ref(newOrder(user))
  /** The stored order as it came. */
  const loaded = shallowRef<Order>()
  const loading = ref(false)
  const failed = ref(false)
  const { load: loadTypes, findType, ...types } = useOrderTypes(order, Boolean(orderId))
  const { save, forgetLost } = useSharedSave(orderId, order, loaded)
  /** Whoever may not change the order looks at it. */
  const isLookedAt = computed(() => isReadOnly || Boolean(loaded.value && whyNotOpen(loaded.value.head)))

  const isService = computed(() => isServiceOrder(order.value))
  const isChanged = computed(() => loaded.value !== undefined && !isEqual(order.value, loaded.value))
  const shows = (part: keyof OrderParts) => asksFor(types.type.value, part)

  /** The order if it is a stored one, and the service types of its store: what others have to say is no part of it. */
  async function loadParts() {
    if (!orderId) return { hasTypes: await loadTypes(user.storeId) }
    // tells how rounds in other stores are booked; nobody waits for it
    void loadGroupStores({ quiet: true })
    // most orders are the user's store's
    const early = loadTypes(user.storeId, { quiet: true })
    const stored = await loadOrder(orderId)
    const storeId = (stored.ok && stored.data.head.storeId) || user.storeId
    if (storeId === user.storeId) await early
    return { hasTypes: !stored.ok || (await loadTypes(storeId)), stored }
  }

  const latest = useLatest()
  /** What was changed in the form is given up. */
  async function load() {
    loading.value = true
    const parts = await latest(loadParts())
    if (!parts) return false
    const { hasTypes, stored } = parts
    loading.value = false
    failed.value = !hasTypes || stored?.ok === false
    if (stored?.ok) take(stored.data)
    // what stands in the form may have been saved just now, and must not be saved again
    else if (stored) loaded.value = undefined
    return !failed.value
  }

  function take(stored: Order) {
    forgetLost()
    loaded.value = stored
    order.value = copyOf(stored)
    findType()
  }

  /** Shows what colleagues have changed meanwhile, unless something was changed here. */
  async function refresh() {
    const before = loaded.value
    if (!orderId || !before || loading.value || isChanged.value) return
    const stored = await loadOrder(orderId)
    const isUntouched = loaded.value === before && !isChanged.value
    if (stored.ok && isUntouched && !isEqual(stored.data, before)) take(stored.data)
  }

  /** The store that the order belongs to, where that isn't the user's: it brings its own choices. */
  const otherStoreId = computed(() => {
    const { storeId } = order.value.head
    return storeId && storeId !== user.storeId ? storeId : undefined
  })

  /** The same of the customer, who came through a channel of their store. A new one will be the order's. */
  const customerStoreId = computed(() => {
    const { head, customer } = loaded.value ?? order.value
    const { storeId } = customer.customerId ? customer : head
    return storeId && storeId !== user.storeId ? storeId : undefined
  })

  /** What was agreed on besides the former package goes with its products, and may be wanted again. */
  async function tellOfExtras(formerId: number | '', before: Product[], now: Product[]) {
    const gone = before.filter((line) => !now.includes(line))
    if (!gone.length) return
    const former = formerId ? await loadPackage<OrderPackage>(formerId, otherStoreId.value, { quiet: true }) : undefined
    if (former?.ok === false) return
    const rounds = former?.data?.seryGrowProducts ?? []
    const ofPackage = rounds.flatMap(({ seryProducts }) => (seryProducts ?? []).map(({ productId }) => productId))
    const extras = gone.filter(({ productId }) => !ofPackage.includes(productId)).map(({ productName }) => productName)
    if (extras.length) toast.warning(`另外添加的${extras.join('、')}已由新套系的产品取代，仍需要的请重新添加`)
  }

  /** The chosen package while it loads, with the price that was agreed on meanwhile: it counts as a whole, or not at all. */
  const chosenPackage = ref<Pick<Order['head'], 'seryId' | 'seryName' | 'seryPrice'> & { isWanted: () => boolean }>()
  /** The user goes on meanwhile: another order or store, or a service order, doesn't take it. */
  const coming = computed(() => (chosenPackage.value?.isWanted() ? chosenPackage.value : undefined))
  const latestPackage = useLatest()
  /** False where it couldn't be had. */
  async function choosePackage(seryId: number, chosen: { seryTypeId: number; seryType: string; seryName: string }) {
    const target = order.value
    const { storeId } = target.head
    const isWanted = () => order.value === target && target.head.storeId === storeId && !isService.value
    chosenPackage.value = { seryId, seryName: chosen.seryName, seryPrice: '', isWanted }
    const result = await latestPackage(loadPackage<OrderPackage>(seryId, otherStoreId.value))
    if (!result) return true
    const taken = coming.value
    chosenPackage.value = undefined
    if (!taken) return true
    if (!result.ok || !result.data) return false
    const isEditor = page === 'editor' || page === 'customers'
    const keepsRights = isEditor && Boolean(loaded.value?.head.seryId) // the first package brings them
    const keepsServices = isEditor || (page === 'detail' && !shows('isShowServiceInfo'))
    const [formerId, products] = [target.head.seryId, linesOf(target, 'products')]
    takePackage(target, seryId, result.data, { keepsRights, keepsServices })
    void tellOfExtras(formerId, products, linesOf(target, 'products'))
    // a service may leave the name to the list that it was chosen from
    Object.assign(target.head, chosen, result.data.seryName && { seryName: result.data.seryName })
    if (taken.seryPrice !== '') target.head.seryPrice = taken.seryPrice
    return true
  }

  /** For a save that has to wait: it takes nothing along that came after this look and that the user hasn't seen. */
  function look() {
    const { customer, rounds } = order.value
    return function isAsSeen() {
      const isSame = order.value.customer === customer && order.value.rounds === rounds
      if (!isSame) {
        ignoreSecondClick() // it would save what nobody has looked at
        toast.warning('订单刚刚载入了新的内容，请核对后再保存')
      }
      return isSame
    }
  }

  return reactive({
    page,
    order,
    loaded,
    loading,
    failed,
    isChanged,
    isService,
    coming,
    isTakingPackage: computed(() => coming.value !== undefined),
    otherStoreId,
    customerStoreId,
    loadTypes,
    ...types,
    locks: computed(() => orderLocks(order.value, page, can, isLookedAt.value)),
    shows,
    load,
    refresh,
    look,
    save,
    choosePackage,
    /** A stored line goes to another round as itself, with all that hangs on it. */
    movesLines: page === 'editor' || page === 'customers',
  })
}

export type OrderForm = ReturnType<typeof useOrderForm>
