import { useRouter } from 'vue-router'
import { addOrderDetailRoute } from '@/common/order-detail/detailRoutes'
import { handOver, type OrderRow } from '@/common/order-lists'
import { orderLinkOf, toLookAt, type LinkedOrder } from './orderLink'
import { orderDetailScreen } from './routes'

type DetailedOrder = LinkedOrder & Pick<OrderRow, 'arrangeNum' | 'orderNum' | 'storeId'> & { serviceType?: number }

/** Opens an order in a tab of its own. Whoever may not change it only looks at it there. */
export function useOrderDetail() {
  const router = useRouter()
  return function openOrderDetail(row: DetailedOrder, { readOnly = false } = {}) {
    handOver(row)
    const name = addOrderDetailRoute(router, row.arrangeNum, orderDetailScreen)
    return router.push({
      name,
      query: {
        beginnerStoreId: row.storeId,
        ...orderLinkOf(row),
        ...(readOnly && toLookAt),
      },
    })
  }
}
