import { lossWithProducts } from '@/common/order-detail/lostProducts'
import { lossOfAll, type Loss } from '@/core/blocks'
import { idFrom } from '@/core/helpers/numbers'
import { cancelledBookings, growNumOf, hasBegun, linesOf, type Order } from '../order/order'
import { removedIds } from '../order/removedIds'

/** What goes with the lines that a stored order has lost, whichever form has changed it. */
export async function lossIn(order: Order, loaded: Order): Loss {
  const { delScenicIds, delDetailIds } = removedIds(loaded, order)
  const spots = linesOf(loaded, 'spots').filter(({ id }) => delScenicIds.includes(id!))
  const appointments = cancelledBookings(loaded, order)
  const goods = await lossWithProducts(
    loaded.rounds.flatMap(({ products }, place) =>
      products
        .filter(({ id }) => delDetailIds.includes(id!))
        .map(({ id, productName }) => ({
          orderId: idFrom(loaded.head.orderId),
          growNum: growNumOf(loaded, place),
          detailId: id!,
          productName,
        })),
    ),
  )
  const losses = [
    spots.some(hasBegun) && '要删除的拍摄内容已经拍摄。',
    spots.some(({ shooting }) => shooting === undefined) && '暂时查不到要删除的内容是否已拍摄。',
    appointments.length > 0 && `已约的拍摄 ${appointments.join('、')} 将取消预约。`,
    goods.ok && goods.data,
  ].filter(Boolean)
  return lossOfAll([goods], losses.join(''))
}
