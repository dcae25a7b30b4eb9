import { useStudios } from '@/common/studios'
import { storeOfSpot, type Spot } from '../order/order'
import type { OrderForm } from './useOrderForm'

/** The studios for the spots of an order, which keep the name of theirs beside its id. */
export function useOrderStudios(form: OrderForm) {
  const studios = useStudios(form.page === 'customers' ? { longest: 20, invalid: '请输入有效的影棚名称' } : {})
  const storeOf = (spot: Spot) => storeOfSpot(spot, form.order.head)
  function nameStudio(spot: Spot) {
    spot.studioName = studios.nameIn(storeOf(spot), spot.studioId)
  }
  return { studios, studiosFor: (spot: Spot) => studios.in(storeOf(spot)), nameStudio }
}
