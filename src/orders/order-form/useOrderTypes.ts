import { computed, shallowReactive, type Ref } from 'vue'
import { isServiceOrder as isForServices } from '@/common/order-lists'
import { signedInUser } from '@/common/session'
import { loadGroupStores } from '@/common/stores'
import { isServiceOrder, type Order, type ServiceType } from '../order/order'
import { loadServiceTypes } from '../order/order.api'

const isEnabled = ({ status }: ServiceType) => status === 1

/** The service type of an order, and those that it can be given. Each store has its own, which are loaded when they are wanted. */
export function useOrderTypes(order: Ref<Order>, isStored: boolean) {
  const user = signedInUser()
  const byStore = shallowReactive(new Map<number, ServiceType[]>())

  /** False when they don't come. */
  async function load(storeId: number, how?: { quiet: boolean }) {
    if (byStore.has(storeId)) return true
    const result = await loadServiceTypes(storeId, how)
    if (result.ok) byStore.set(storeId, result.data ?? [])
    return result.ok
  }

  const type = computed(() =>
    [...byStore.values()].flat().find(({ serviceId }) => serviceId === order.value.head.serviceTypeId),
  )

  /** An order may have the type of a further store. Until one tells it, all parts of the order are shown. */
  async function lookElsewhere() {
    const group = await loadGroupStores({ quiet: true })
    const storeIds = [user.storeId, ...((group.ok && group.data) || []).map(({ id }) => id)]
    for (const storeId of storeIds) void load(storeId, { quiet: true })
  }

  const typesOf = (storeId: unknown) => (byStore.get(Number(storeId)) ?? []).filter(isEnabled)
  /** Those of the store that the order's own type belongs to. */
  const offered = computed(() => {
    const own = [...byStore.keys()].find((storeId) => byStore.get(storeId)!.includes(type.value!))
    return typesOf(own ?? (order.value.head.storeId || user.storeId))
  })

  return {
    load,
    /** For a stored order; nothing waits for it. */
    findType: () => void (type.value ?? lookElsewhere()),
    /** The order's service type. */
    type,
    /** The enabled ones of a store that was loaded. */
    typesOf,
    /** What the order may become; a stored one stays a shooting order or a service order. */
    typeChoices: computed(() =>
      offered.value.filter((one) => !isStored || isForServices(one) === isServiceOrder(order.value)),
    ),
    /** What a single round may be. */
    roundTypes: computed(() => offered.value.filter((one) => !isForServices(one))),
  }
}
