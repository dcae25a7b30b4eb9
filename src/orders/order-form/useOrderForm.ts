import { computed, reactive, ref, shallowRef } from 'vue'
import { sendChange, takeInChanges, useLatest } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { copyOf } from '@/core/helpers/copyOf'
import { isEqual } from '@/core/helpers/isEqual'
import { notSent, type CallResult } from '@/core/request'
import { can, signedInUser } from '@/core/session'
import { loadGroupStores } from '@/common/stores'
import { newOrder, takePackage } from '../order/changes'
import { asksFor, isServiceOrder, serviceKinds, type Order, type OrderParts, type ServiceType } from '../order/order'
import { loadOrder, loadPackage, loadServiceTypes } from '../order/order.api'
import { forgetRemovedIds, hasArrived, lostSaveOf, sharingOf, type LostSave } from '../order/sharing'
import { orderLocks, type OrderPage } from './orderLocks'

interface Options {
  page: OrderPage
  /** None for a new order. */
  orderId?: number
  isReadOnly?: boolean
}

const isEnabled = ({ status }: ServiceType) => status === 1
const isForServices = ({ serviceType }: ServiceType) => serviceType === serviceKinds.service

/**
 * An order while a page shows or changes it; the sections take this as their `form`, inside an `el-form` whose model is
 * `form.order`. The page calls `load`, and again after each `save`: new lines get their ids that way.
 */
export function useOrderForm({ page, orderId, isReadOnly = false }: Options) {
  const user = signedInUser()
  const order = ref(newOrder(user))
  /** The stored order as it came. */
  const loaded = shallowRef<Order>()
  const types = shallowRef<ServiceType[]>([])
  const loading = ref(false)
  const failed = ref(false)

  const type = computed(() => types.value.find(({ serviceId }) => serviceId === order.value.head.serviceTypeId))
  const isService = computed(() => isServiceOrder(order.value))
  const isChanged = computed(() => loaded.value !== undefined && !isEqual(order.value, loaded.value))
  const shows = (part: keyof OrderParts) => asksFor(type.value, part)

  /** An order may belong to any store of the group. */
  async function loadTypes() {
    const group = user.storeGroupId ? await loadGroupStores(user.storeGroupId) : undefined
    if (group && !group.ok) return false
    const storeIds = new Set([user.storeId, ...(group?.data ?? []).map(({ id }) => id)])
    const results = await Promise.all([...storeIds].map(loadServiceTypes))
    if (!results.every(({ ok }) => ok)) return false
    types.value = results.flatMap((result) => (result.ok && result.data) || [])
    return true
  }

  const latest = useLatest()
  /** The service types, and the order if it is a stored one; what was changed in the form is given up. */
  async function load() {
    loading.value = true
    const results = await latest(
      Promise.all([types.value.length > 0 || loadTypes(), orderId ? loadOrder(orderId) : undefined]),
    )
    if (!results) return false
    const [hasTypes, stored] = results
    loading.value = false
    failed.value = !hasTypes || stored?.ok === false
    if (stored?.ok) take(stored.data)
    // what stands in the form may have been saved just now, and must not be saved again
    else if (stored) loaded.value = undefined
    return !failed.value
  }

  function take(stored: Order) {
    lost = undefined
    loaded.value = stored
    order.value = copyOf(stored)
  }

  /** Shows what colleagues have changed meanwhile, unless something was changed here. */
  async function refresh() {
    const before = loaded.value
    if (!orderId || !before || loading.value || isChanged.value) return
    const stored = await loadOrder(orderId)
    const isUntouched = loaded.value === before && !isChanged.value
    if (stored.ok && isUntouched && !isEqual(stored.data, before)) take(stored.data)
  }

  let lost: LostSave | undefined

  /** False where the order can't be read, or the user wants to look at a colleague's change first. */
  async function takeInColleagues() {
    const stored = await loadOrder(orderId!)
    let was = loaded.value!
    if (stored.ok && lost && hasArrived(lost, was, stored.data)) was = lost.sent
    const mine = copyOf(order.value)
    const read = () => Promise.resolve(stored)
    const taken = await takeInChanges({ was, mine, read, ...sharingOf(was) })
    if (!taken) return false
    if (isEqual(taken.was, loaded.value)) return true
    loaded.value = taken.was
    order.value = copyOf(taken.mine)
    forgetRemovedIds(order.value, taken.was)
    return true
  }

  /**
   * Saves the stored order, whole or in part, without taking back what colleagues have changed meanwhile, and without
   * doing it again if only the answer got lost. Load it anew afterwards.
   */
  async function save(
    send: (order: Order, loaded: Order) => Promise<CallResult<unknown>>,
  ): Promise<CallResult<unknown>> {
    if (!(await takeInColleagues())) return notSent
    const result = await sendChange(send(order.value, loaded.value!))
    lost = undefined
    if (result.ok || result.why !== 'failed') return result
    lost = lostSaveOf(order.value)
    const stored = await loadOrder(orderId!)
    if (!stored.ok || !hasArrived(lost, loaded.value!, stored.data)) return result
    toast.success('刚才的保存已经生效')
    return { ok: true, data: undefined, msg: '' }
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

  const isTakingPackage = ref(false)
  const latestPackage = useLatest()
  async function choosePackage(seryId: number, packageType?: { seryTypeId: number; seryType: string }) {
    const target = order.value
    isTakingPackage.value = true
    const result = await latestPackage(loadPackage(seryId, otherStoreId.value))
    if (!result) return
    isTakingPackage.value = false
    if (!result.ok || !result.data || order.value !== target) return
    const keepsServices =
      page === 'editor' || page === 'customers' || (page === 'detail' && !shows('isShowServiceInfo'))
    takePackage(target, seryId, result.data, { keepsServices })
    Object.assign(target.head, packageType)
  }

  const enabledTypes = computed(() => types.value.filter(isEnabled))
  /** Those of the store that the order's type belongs to. */
  const offeredTypes = computed(() =>
    enabledTypes.value.filter(({ storeId }) => storeId === (type.value?.storeId ?? user.storeId)),
  )
  const roundTypes = computed(() => offeredTypes.value.filter((one) => !isForServices(one)))

  return reactive({
    page,
    order,
    loaded,
    loading,
    failed,
    isChanged,
    isService,
    isTakingPackage,
    otherStoreId,
    customerStoreId,
    /** Of all stores of the group. */
    enabledTypes,
    /** The order's service type. */
    type,
    /** What the order may become; a stored one stays a shooting order or a service order. */
    typeChoices: computed(() => offeredTypes.value.filter((one) => !orderId || isForServices(one) === isService.value)),
    /** What a single round may be. */
    roundTypes,
    locks: computed(() => orderLocks(order.value, page, can, isReadOnly)),
    shows,
    load,
    refresh,
    save,
    choosePackage,
  })
}

export type OrderForm = ReturnType<typeof useOrderForm>
