import { useRouter } from 'vue-router'
import { handOver, type OrderRow } from '@/common/order-lists'
import { addOrderDetailRoute } from '@/common/orders/orderDetail'
import { orderLinkOf, type LinkedOrder } from './orderLink'
import { orderDetailScreen } from './routes'

type DetailedOrder = LinkedOrder & Pick<OrderRow, 'arrangeNum' | 'orderNum' | 'storeId'> & { serviceType?: number }

/** Opens an order in a tab of its own. Whether the user may is the caller's to check. */
export function useOrderDetail() {
  const router = useRouter()
  return function openOrderDetail(row: DetailedOrder, { readOnly = false } = {}) {
    handOver(row)
    const name = addOrderDetailRoute(router, row.arrangeNum, orderDetailScreen)
    return router.push({
      name,
      query: { beginnerStoreId: row.storeId, ...orderLinkOf(row), ...(readOnly && { type: 2 }) },
    })
  }
}
