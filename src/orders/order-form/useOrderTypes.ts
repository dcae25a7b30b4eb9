import { computed, shallowRef, type Ref } from 'vue'
import { isServiceOrder as isForServices } from '@/common/order-lists'
import { signedInUser } from '@/common/session'
import { loadGroupStores } from '@/common/stores'
import { isServiceOrder, type Order, type ServiceType } from '../order/order'
import { loadServiceTypes } from '../order/order.api'

const isEnabled = ({ status }: ServiceType) => status === 1

/** The service type of an order, and those that it can be given. It may belong to any store of the group. */
export function useOrderTypes(order: Ref<Order>, isStored: boolean) {
  const user = signedInUser()
  const all = shallowRef<ServiceType[]>([])

  async function load() {
    if (all.value.length) return true
    const group = await loadGroupStores()
    if (!group.ok) return false
    const storeIds = new Set([user.storeId, ...group.data.map(({ id }) => id)])
    const results = await Promise.all([...storeIds].map(loadServiceTypes))
    if (!results.every(({ ok }) => ok)) return false
    all.value = results.flatMap((result) => (result.ok && result.data) || [])
    return true
  }

  const type = computed(() => all.value.find(({ serviceId }) => serviceId === order.value.head.serviceTypeId))
  const enabledTypes = computed(() => all.value.filter(isEnabled))
  /** Those of the store that the order's own type belongs to. */
  const offered = computed(() =>
    enabledTypes.value.filter(({ storeId }) => storeId === (type.value?.storeId ?? user.storeId)),
  )

  return {
    load,
    /** The order's service type. */
    type,
    /** Of all stores of the group. */
    enabledTypes,
    /** What the order may become; a stored one stays a shooting order or a service order. */
    typeChoices: computed(() =>
      offered.value.filter((one) => !isStored || isForServices(one) === isServiceOrder(order.value)),
    ),
    /** What a single round may be. */
    roundTypes: computed(() => offered.value.filter((one) => !isForServices(one))),
  }
}
