import { computed, ref } from 'vue'
import { useLoaded, usePagedList } from '@/core/blocks'
import { mapData } from '@/core/request'
import { blankPaymentQuery, loadOwnFigures, loadPayments, type AccountFigures } from './account.api'
import { blankWithdrawalQuery, loadWithdrawals } from './withdrawals.api'

const noMoney: AccountFigures = { totalFee: 0, balanceFee: 0, settleFee: 0, freezeFee: 0 }

/** What is in the store's online account, what came in, and what was taken out. */
export function useCapitalAccount() {
  const tab = ref<'payments' | 'withdrawals'>('payments')
  const figures = useLoaded(async () => mapData(await loadOwnFigures(), (found) => found ?? noMoney))
  const payments = usePagedList({
    load: loadPayments,
    defaults: blankPaymentQuery,
    when: () => tab.value === 'payments',
  })
  const withdrawals = usePagedList({
    load: loadWithdrawals,
    defaults: blankWithdrawalQuery,
    when: () => tab.value === 'withdrawals',
  })
  const list = computed(() => (tab.value === 'payments' ? payments : withdrawals))

  /** After money was asked for, or a withdrawal decided on. */
  const reload = () => Promise.all([figures.reload(), list.value.reload()])

  return {
    tab,
    list,
    payments,
    withdrawals,
    figures: computed(() => figures.record),
    refreshFigures: figures.refresh,
    reload,
  }
}
