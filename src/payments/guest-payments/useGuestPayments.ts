import { computed, ref } from 'vue'
import { handOver, useHandOver } from '@/common/order-lists'
import { usePagedList, useShown } from '@/core/blocks'
import { isEqual } from '@/core/helpers/isEqual'
import { omit } from '@/core/helpers/omit'
import { blankServiceQuery, blankRoundQuery, loadServices, loadRounds, type PaymentQuery } from './guestPayments.api'
import { usePaymentActions } from './usePaymentActions'

const blanks = { shooting: blankRoundQuery, service: blankServiceQuery }
const conditionsOf = (query: PaymentQuery) => omit(query, 'queryParams', 'sort')

/** The cashier's two lists. They follow the order that another screen handed over, and hand on what is searched for. */
export function useGuestPayments() {
  const tab = ref<keyof typeof blanks>('shooting')
  const list = computed(() => (tab.value === 'shooting' ? rounds : services))
  const takeHandOver = useHandOver()

  useShown(() => {
    const isNarrowed = !isEqual(conditionsOf(list.value.query), conditionsOf(blanks[tab.value]()))
    if (!isNarrowed && takeHandOver(list.value, tab.value)) return list.value.reload()
  })

  const rounds = usePagedList({
    async load(query: PaymentQuery) {
      const result = await loadRounds(query)
      if (result.ok) handOver(query.queryParams)
      return result
    },
    defaults: blankRoundQuery,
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
  takeHandOver(rounds)
  takeHandOver(services, 'service')

  const actions = usePaymentActions(() => list.value.reload())

  return { tab, list, rounds, services, actions }
}
