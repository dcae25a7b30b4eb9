import { lostPicks } from '@/common/order-detail/lostPicks'
import { whyNotPrice } from '@/common/order-detail/whyNotPrice'
import { hasBegun, loadProgress, productStates } from '@/common/product-progress'
import { isShot, loadRound } from '@/common/rounds'
import { ask, toast } from '@/core/feedback'
import { idFrom } from '@/core/helpers/numbers'
import { unlessRefused } from '@/core/request'
import { cancelledBookings, isServiceOrder, type Order, type Round } from '../order/order'
import { loadShotRounds } from '../order/order.api'
import { removedIds } from '../order/removedIds'

const foundBy = ({ head: { orderId, orderNum, storeId } }: Order) => ({ orderId: idFrom(orderId), orderNum, storeId })

/** The rounds that the order had, each with those of its lines that are gone. */
function removedLines(order: Order, loaded: Order) {
  const { delScenicIds, delDetailIds } = removedIds(loaded, order)
  const { orderId } = foundBy(loaded)
  const goneOf = <Line extends { id?: number }>(lines: Line[], ids: readonly unknown[]) =>
    lines.filter(({ id }) => id && ids.includes(id))
  return loaded.rounds.map(({ spots, products }: Round, place) => ({
    key: { orderId, growNum: Number(spots[0]!.kept?.growNum) || place + 1 },
    spots: goneOf(spots, delScenicIds),
    products: goneOf(products, delDetailIds),
  }))
}
type RemovedLines = ReturnType<typeof removedLines>

/** Whether a place goes that was shot; the order itself doesn't tell. Undefined while nobody knows. */
async function dropsShot(rounds: RemovedLines, loaded: Order) {
  const touched = rounds.filter(({ spots }) => spots.length)
  const shot = touched.length ? await loadShotRounds(loaded) : []
  if (!shot) return undefined
  for (const { key, spots } of touched.filter((round) => shot.includes(round.key.growNum))) {
    const round = await loadRound(key)
    if (!round.ok) return undefined
    const states = spots.map(({ id }) => round.data.photoArranges.find((arranged) => arranged.id === id))
    if (states.some((arranged) => !arranged || isShot(arranged))) return true
  }
  return false
}

/** Products that go though they are being made, or the customer has them. Undefined while nobody knows. */
async function goodsIn(rounds: RemovedLines) {
  const touched = rounds.filter(({ products }) => products.length)
  const found = await Promise.all(touched.map(async ({ key }) => unlessRefused(await loadProgress(key))))
  if (!found.every(({ ok }) => ok)) return undefined
  return found.flatMap((result, place) =>
    ((result.ok && result.data) || [])
      .filter((product) => hasBegun(product) && touched[place]!.products.some(({ id }) => id === product.id))
      .map(({ productName, productStatus }) => `「${productName}」${productStates.text(productStatus)}`),
  )
}

/**
 * Whether a stored order may go out as it was changed, whichever form has done it: what hangs on a line goes only with the
 * user's knowledge.
 */
export async function maySend(order: Order, loaded: Order) {
  const obstacle = isServiceOrder(order)
    ? undefined
    : await whyNotPrice(foundBy(loaded), loaded.head.seryPrice, order.head.seryPrice)
  if (obstacle) {
    toast.error(obstacle)
    return false
  }
  const rounds = removedLines(order, loaded)
  const products = rounds.flatMap((round) =>
    round.products.map(({ id, productName }) => ({ ...round.key, detailId: id!, productName })),
  )
  const [wasShot, goods, picks] = await Promise.all([dropsShot(rounds, loaded), goodsIn(rounds), lostPicks(products)])
  if (wasShot === undefined || !goods || !picks.ok) {
    toast.warning('暂时查不到要删除的内容是否已拍摄、制作或选片，请稍后再保存')
    return false
  }
  const appointments = cancelledBookings(loaded, order)
  const losses = [
    wasShot && '要删除的拍摄内容已经拍摄。',
    appointments.length && `已约的拍摄 ${appointments.join('、')} 将取消预约。`,
    goods.length && `要删除的产品${goods.join('、')}。`,
    picks.data,
  ].filter(Boolean)
  return !losses.length || ask(`${losses.join('')}是否继续?`)
}
