import { useRouter } from 'vue-router'
import { links } from '@/common/links'

/** Back to the order list, on the tab of an order's kind. */
export function useWayToList() {
  const router = useRouter()
  return ({ serviceType, storeId }: { serviceType?: number | ''; storeId?: number | '' } = {}) =>
    router.push({ path: links.orders, query: { name: serviceType, storeId } })
}
