import { computed, ref } from 'vue'
import { handOver, takeHandOver } from '@/common/order-lists'
import { usePagedList, useShown } from '@/core/blocks'
import { isEqual } from '@/core/helpers/isEqual'
import { omit } from '@/core/helpers/omit'
import {
  blankServiceQuery,
  blankShootingQuery,
  loadServices,
  loadShootings,
  type PaymentQuery,
} from './guestPayments.api'
import { usePaymentActions } from './usePaymentActions'

const blanks = { shooting: blankShootingQuery, service: blankServiceQuery }
const conditionsOf = (query: PaymentQuery) => omit(query, 'queryParams', 'sort')

/** The cashier's two lists. They follow the order that another screen handed over, and hand on what is searched for. */
export function useGuestPayments() {
  const tab = ref<keyof typeof blanks>('shooting')
  const list = computed(() => (tab.value === 'shooting' ? shootings : services))

  useShown(() => {
    const isNarrowed = !isEqual(conditionsOf(list.value.query), conditionsOf(blanks[tab.value]()))
    if (!isNarrowed && takeHandOver(list.value, tab.value)) return list.value.reload()
  })

  const shootings = usePagedList({
    async load(query: PaymentQuery) {
      const result = await loadShootings(query)
      if (result.ok) handOver(query.queryParams)
      return result
    },
    defaults: blankShootingQuery,
    when: () => tab.value === 'shooting',
  })
  const services = usePagedList({
    load(query: PaymentQuery) {
      handOver(query.queryParams, 'service')
      return loadServices(query)
    },
    defaults: blankServiceQuery,
    when: () => tab.value === 'service',
  })
  takeHandOver(shootings)
  takeHandOver(services, 'service')

  const actions = usePaymentActions(
    () => list.value.rows,
    () => list.value.reload(),
  )

  return { tab, list, shootings, services, actions }
}
