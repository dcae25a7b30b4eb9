import { lostPicks } from '@/common/order-detail/lostPicks'
import { whyNotPrice } from '@/common/order-detail/whyNotPrice'
import { ask, toast } from '@/core/feedback'
import { idFrom } from '@/core/helpers/numbers'
import { isServiceOrder, type Order } from '../order/order'
import { removedIds } from '../order/removedIds'

const foundBy = ({ head: { orderId, orderNum, storeId } }: Order) => ({ orderId: idFrom(orderId), orderNum, storeId })

/** The stored products that the order has lost, with the rounds that they were in. */
function removedProducts(order: Order, loaded: Order) {
  const removed = new Set(removedIds(loaded, order).delDetailIds)
  const { orderId } = foundBy(loaded)
  return loaded.rounds.flatMap(({ spots, products }, place) => {
    const growNum = Number(spots[0]!.kept?.growNum) || place + 1
    return products.flatMap(({ id, productName }) =>
      id && removed.has(id) ? { orderId, growNum, detailId: id, productName } : [],
    )
  })
}

/** Whether a stored order may go out as it was changed, whichever form has done it. */
export async function maySend(order: Order, loaded: Order) {
  const obstacle = isServiceOrder(order)
    ? undefined
    : await whyNotPrice(foundBy(loaded), loaded.head.seryPrice, order.head.seryPrice)
  if (obstacle) {
    toast.error(obstacle)
    return false
  }
  const picks = await lostPicks(removedProducts(order, loaded))
  if (!picks.ok) toast.warning('暂时查不到客户为要删除的产品选了哪些照片，请稍后再保存')
  return picks.ok && (!picks.data || ask(`${picks.data}是否继续?`))
}
