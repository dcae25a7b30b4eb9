import { computed, ref, watch } from 'vue'
import { useRoute, type LocationQuery } from 'vue-router'
import { isServiceOrder, useHandOver } from '@/common/order-lists'
import { useLink, useShown } from '@/core/blocks'
import { idFrom } from '@/core/helpers/numbers'
import { useOrderActions } from './useOrderActions'
import { useServiceOrders } from './useServiceOrders'
import { useShootingOrders } from './useShootingOrders'

type Tab = 'shooting' | 'service'

/** Links name the kind of the order that was just handled. */
function tabOf({ name: serviceType }: LocationQuery): Tab | undefined {
  if (!serviceType) return undefined
  return isServiceOrder({ serviceType }) ? 'service' : 'shooting'
}

type Stores = { storeIds: number[] }

/** An order may belong to another store than those that a list shows. 重置 goes back to the ones that the user has chosen. */
function useLinkedStores() {
  const linked = new Map<Stores, { chosen: number[]; shown: number[] }>()
  function chosenIn(query: Stores) {
    const stores = linked.get(query)
    return stores?.shown === query.storeIds ? stores.chosen : query.storeIds
  }
  return {
    showStore(query: Stores, storeId: number) {
      if (!storeId || !query.storeIds.length || query.storeIds.includes(storeId)) return
      const chosen = chosenIn(query)
      query.storeIds = [...chosen, storeId]
      linked.set(query, { chosen, shown: query.storeIds })
    },
    withOwnStores: <Orders extends { list: { query: Stores }; reset: () => unknown }>(orders: Orders): Orders => ({
      ...orders,
      reset() {
        const { query } = orders.list
        query.storeIds = chosenIn(query)
        return orders.reset()
      },
    }),
  }
}

/** The two lists of the page, which of them is shown, and how other screens lead to an order in them. */
export function useOrderTabs() {
  const route = useRoute()
  const tab = ref<Tab>(tabOf(route.query) ?? 'shooting')
  const current = computed(() => (tab.value === 'shooting' ? shootings.list : services.list))

  const takeHandOver = useHandOver()
  useLink((query) => {
    const linked = tabOf(query)
    if (!linked) return
    tab.value = linked
    showStore(current.value.query, idFrom(query.storeId))
    takeHandOver(current.value, linked)
    return current.value.search()
  })
  useShown(() => {
    if (tab.value === 'shooting' && takeHandOver(shootings.list)) return shootings.list.reload()
  })

  const actions = useOrderActions(() => current.value.reload())
  const { showStore, withOwnStores } = useLinkedStores()
  const shootings = withOwnStores(useShootingOrders(() => tab.value === 'shooting', actions.showArrangements))
  const services = withOwnStores(useServiceOrders(() => tab.value === 'service'))

  // one size is stored for both
  watch(
    () => current.value.size,
    (size) => (shootings.list.size = services.list.size = size),
  )

  return { tab, shootings, services, actions }
}
