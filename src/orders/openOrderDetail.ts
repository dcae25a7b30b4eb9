import { useRouter } from 'vue-router'
import { addOrderDetailRoute } from '@/common/order-detail/detailRoutes'
import { mayOpenOrder } from '@/common/order-detail/mayOpenOrder'
import { handOver, type OrderRow } from '@/common/order-lists'
import { orderLinkOf, toLookAt, type LinkedOrder } from './orderLink'
import { orderDetailScreen } from './routes'

type DetailedOrder = LinkedOrder &
  Pick<OrderRow, 'arrangeNum' | 'orderNum' | 'storeId'> &
  Partial<Pick<OrderRow, 'orderClerks'>> & { serviceType?: number }

/** Opens an order in a tab of its own. Staff of other screens, who may not open it for changes, only look at it. */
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
        ...((readOnly || !mayOpenOrder(row)) && toLookAt),
      },
    })
  }
}
