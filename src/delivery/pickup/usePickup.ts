import { computed, ref, watch } from 'vue'
import { handOver, useHandOver } from '@/common/order-lists'
import { useProgressDialog } from '@/common/product-progress'
import { remarkSteps, useRemarks } from '@/common/remarks'
import { useAnswer, useShown } from '@/core/blocks'
import { toast } from '@/core/feedback'
import type { RowAction } from '@/core/grid'
import { useProductionSheet } from '@/printing'
import type { BatchStep } from './batchSteps'
import { loadBatchOfOrders, loadBatchOfProducts, type PickupRow } from './pickup.api'
import { useOrderTab } from './useOrderTab'
import { seesCosts, useProductTab } from './useProductTab'

const kinds = {
  products: { subject: '产品', loadBatch: loadBatchOfProducts },
  orders: { subject: '订单', loadBatch: loadBatchOfOrders },
}

/** The two lists of the screen, which of them is shown, and what is done with their rows. */
export function usePickup() {
  const tab = ref<keyof typeof kinds>('products')
  const tabs = {
    products: useProductTab(() => tab.value === 'products'),
    orders: useOrderTab(() => tab.value === 'orders'),
  }
  const current = computed(() => tabs[tab.value])
  const reload = () => current.value.list.reload()

  useHandOver()(tabs.orders.list)
  const showsCosts = ref(seesCosts())
  useShown(() => {
    showsCosts.value = seesCosts()
    return current.value.showAgain()
  })
  // before the list that comes into view loads itself
  watch(
    current,
    (shown, left) => {
      for (const { columns } of [shown, left]) {
        columns.clearFilters()
        columns.clearSort()
      }
      Object.assign(shown.list, { page: 1, size: left.list.size })
    },
    { flush: 'sync' },
  )

  const showProgress = useProgressDialog()
  const askForBooking = useAnswer(() => import('./BookingDialog.vue'))
  const askForBatch = useAnswer(() => import('./BatchDialog.vue'))
  const showSheet = useProductionSheet()
  const showRemarks = useRemarks()

  /** The product that was opened last: a batch takes it while none is ticked, and while the list still shows it. */
  let openedId: number | undefined
  function openProgress(row: PickupRow & { detailId?: number }) {
    openedId = row.detailId
    return showProgress({ row, place: 'pickup', subject: kinds[tab.value].subject, onChanged: reload })
  }

  async function book(row: PickupRow) {
    handOver(row)
    if (await askForBooking({ row })) await reload()
  }

  function remark(row: PickupRow) {
    handOver(row)
    return showRemarks({ row, status: remarkSteps.pickUp })
  }

  const hasProducts = () => tab.value === 'products' || !tabs.orders.showsEmptyOrders.value
  const actions: RowAction<PickupRow>[] = [
    { text: '发片取件', shown: hasProducts, run: openProgress },
    { text: '预约取件', shown: hasProducts, run: book },
    { text: '选片单', run: (row) => showSheet(row, 'view') },
    { text: '备注', run: remark },
  ]

  return {
    tab,
    ...tabs,
    showsCosts,
    actions,
    showProgress: openProgress,
    async moveTicked(step: BatchStep) {
      const { subject, loadBatch } = kinds[tab.value]
      const ticked = current.value.ticked.value
      const opened = tabs.products.list.rows.filter(({ detailId }) => detailId === openedId)
      const rows = ticked.length || tab.value === 'orders' ? ticked : opened
      if (!rows.length) return void toast.warning(`请选择${subject}`)
      await askForBatch({ step, subject, load: () => loadBatch(rows), onChanged: reload })
    },
  }
}

export type Pickup = ReturnType<typeof usePickup>
