import { computed, ref, watch } from 'vue'
import { useRoute } from 'vue-router'
import { takeHandOver } from '@/common/order-lists'
import { useLink, useShown } from '@/core/blocks'
import { useOrderActions } from './useOrderActions'
import { useServiceOrders } from './useServiceOrders'
import { useShootingOrders } from './useShootingOrders'

type Tab = 'shooting' | 'service'

/** Links name the kind of the order that was just handled. */
const tabsByKind: Partial<Record<string, Tab>> = { 0: 'shooting', 2: 'shooting', 4: 'service' }

/** The two lists of the page, which of them is shown, and how other screens lead to an order in them. */
export function useOrderTabs() {
  const route = useRoute()
  const tab = ref<Tab>(tabsByKind[String(route.query.name)] ?? 'shooting')
  const current = computed(() => (tab.value === 'shooting' ? shootings.list : services.list))

  useLink(({ name, storeId }) => {
    const linked = tabsByKind[String(name)]
    if (!linked) return
    tab.value = linked
    const { query } = current.value
    // an order may have been opened for another store than the one that is shown
    const isHidden = storeId && query.storeIds.length && !query.storeIds.includes(Number(storeId))
    if (isHidden) query.storeIds = [Number(storeId)]
    takeHandOver(current.value, linked)
    return current.value.search()
  })
  const { can } = useShown(() => {
    if (tab.value === 'shooting' && takeHandOver(shootings.list)) return shootings.list.reload()
  })

  const actions = useOrderActions(can, () => current.value.reload())
  const shootings = useShootingOrders(() => tab.value === 'shooting', actions.showArrangements)
  const services = useServiceOrders(() => tab.value === 'service')

  // one size is stored for both
  watch(
    () => current.value.size,
    (size) => (shootings.list.size = services.list.size = size),
  )

  return { tab, shootings, services, actions }
}
