import { useStudios } from '@/common/studios'
import type { Spot } from '../order/order'
import type { OrderForm } from './useOrderForm'

/** The store's studios for the spots of an order, which keep the name of theirs beside its id. */
export function useOrderStudios(form: OrderForm) {
  const studios = useStudios({
    otherStoreId: () => form.otherStoreId,
    ...(form.page === 'customers' && { longest: 20, invalid: '请输入有效的影棚名称' }),
  })
  function nameStudio(spot: Spot) {
    spot.studioName = studios.entries.find(({ id }) => id === spot.studioId)?.value ?? ''
  }
  return { studios, nameStudio }
}
