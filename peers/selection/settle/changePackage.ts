import { onShelf } from '../../../facts/codes'
import type { PackageRound } from '../../catalogue/packages/records'
import { selectionStaff } from '../../common/callers'
import { removeProducts, whyNotRemovable } from '../../common/delivery/orderProducts'
import { orderGone, liveOrder } from '../../common/orders/findOrders'
import { liveRoundsOf } from '../../common/orders/records'
import { own } from '../../common/organisation/access'
import { whyClosed } from '../../common/selection/reopening'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { whyNotPriced } from '../../orders/document/saveOrder'
import { addPackageProducts, addPackageRound, countsOf } from '../../orders/fromPackage'
import { path } from '../path'
import { findOwn } from './products'

interface SentChange {
  orderId?: unknown
  newSeryId?: unknown
  delDetailIds?: number[]
  orderGrowProducts?: { growNum: number; products?: PackageRound['products'] }[]
}

/**
 * The order takes the price of the new package, so the difference is owed. The shooting that has taken place counts as
 * the package's first; its further ones are added.
 */
function changePackage(call: Call<SentChange>) {
  const { body, collection } = call
  const order = liveOrder(call, body.orderId)
  if (!order) return orderGone
  const [round, ...later] = liveRoundsOf(call, order.id)
  if (!round || later.length) return refuse('多次拍摄的订单不能转套')
  const closed = whyClosed(call, round)
  if (closed) return closed
  const wanted = own(call, 'packages', body.newSeryId)
  if (wanted?.status !== onShelf) return refuse('该套系不存在或已下架')
  // also keeps a change that is sent again from adding its products twice
  if (wanted.id === order.seryId) return refuse('该订单已经是此套系')
  const removed = findOwn(call, round, [...new Set((body.delDetailIds ?? []).map(Number))])
  if (!Array.isArray(removed)) return removed
  const obstacle = whyNotRemovable(call, removed)
  if (obstacle) return refuse(obstacle)
  const seryPrice = Number(wanted.seryPrice) || 0
  const tooLow = whyNotPriced(call, order, seryPrice)
  if (tooLow) return tooLow

  const { id: seryId, seryName, seryLabel } = wanted
  collection('orders').patch(order.id, { seryId, seryName, seryLabel, seryPrice })
  // rounds in the recycle bin keep their numbers
  const rounds = collection('rounds').where({ orderId: order.id })
  const last = Math.max(...rounds.flatMap((one) => [one.growNum, Number(one.arrangeNum.split('-').at(-1)) || 0]))
  for (const [place, shooting] of wanted.shootings.entries()) {
    const products = body.orderGrowProducts?.find(({ growNum }) => Number(growNum) === place + 1)?.products ?? []
    if (place) addPackageRound(call, order, last + place, { ...shooting, products })
    else {
      collection('rounds').patch(round.id, countsOf(shooting))
      addPackageProducts(call, round, products)
    }
  }
  return ok(null, ['转套成功', ...removeProducts(call, removed)].join('，'))
}

export const changePackageEndpoints = [route('post', path('updateSeryProducts'), selectionStaff, changePackage)]
