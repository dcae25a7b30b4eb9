import { useStudios } from '@/common/studios'
import { linesOf, storeOfSpot, type Spot } from '../order/order'
import type { OrderForm } from './useOrderForm'

/** The studios for the spots of an order, which keep the name of theirs beside its id. */
export function useOrderStudios(form: OrderForm) {
  const storeOf = (spot: Spot) => storeOfSpot(spot, form.order.head)
  const studios = useStudios({
    stores: () => linesOf(form.order, 'spots').map(storeOf),
    ...(form.page === 'customers' && { longest: 20, invalid: '请输入有效的影棚名称' }),
  })
  return {
    studios,
    studiosFor: (spot: Spot) => studios.in(storeOf(spot)),
    nameStudio(spot: Spot) {
      spot.studioName = studios.nameFor(storeOf(spot), spot.studioId)
    },
    /** The order's own studio, beside which only a spot may have its name. */
    nameNear: (spot: Spot, studioId: Spot['studioId']) =>
      studios.nameFor(storeOf(spot), studioId, spot.studioName ? spot : undefined),
  }
}
