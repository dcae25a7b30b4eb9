import type { Ref } from 'vue'
import { hasBegun, loadProgress, productStates } from '@/common/product-progress'
import { sendChange } from '@/core/blocks'
import { ask, toast } from '@/core/feedback'
import { copyOf } from '@/core/helpers/copyOf'
import { isEqual } from '@/core/helpers/isEqual'
import { notSent, unlessRefused, type CallResult } from '@/core/request'
import { cancelledBookings, type Order } from '../order/order'
import { loadOrder, loadShotRounds } from '../order/order.api'
import { recogniseProducts, removedIds } from '../order/removedIds'
import { forgetRemovedIds, hasArrived, lostSaveOf, takeInOrder, type LostSave } from '../order/sharing'

/** Saves a stored order that colleagues may be saving too. `loaded` is the order as the form got it. */
export function useSharedSave(orderId: number | undefined, order: Ref<Order>, loaded: Ref<Order | undefined>) {
  let lost: LostSave | undefined

  /** False where the order can't be read, or the user wants to look at a colleague's change first. */
  async function takeInColleagues() {
    const stored = await loadOrder(orderId!)
    let was = loaded.value!
    if (stored.ok && lost && hasArrived(lost, was, stored.data)) was = lost.sent
    const taken = await takeInOrder(was, copyOf(order.value), stored)
    if (!taken) return false
    if (isEqual(taken.was, loaded.value)) return true
    loaded.value = taken.was
    order.value = copyOf(taken.mine)
    forgetRemovedIds(order.value, taken.was)
    return true
  }

  /**
   * Whether a spot goes that was shot, with its shooting or out of it: the order doesn't tell. Undefined while nobody knows.
   */
  async function dropsShot() {
    const removed = new Set(removedIds(loaded.value, order.value).delScenicIds)
    const touched = loaded.value!.rounds.filter(({ spots }) => spots.some(({ id }) => id && removed.has(id)))
    const shot = touched.length ? await loadShotRounds(loaded.value!) : []
    return shot && touched.some(({ spots }) => shot.includes(Number(spots[0]!.kept?.growNum)))
  }

  /** Products that go though they are being made, or the customer has them. Undefined while nobody knows. */
  async function removedGoods() {
    const removed = new Set(removedIds(loaded.value, order.value).delDetailIds)
    const isRemoved = ({ id }: { id?: number }) => id !== undefined && removed.has(id)
    const rounds = loaded.value!.rounds.filter(({ products }) => products.some(isRemoved))
    const states = await Promise.all(
      rounds.map(({ spots }) => loadProgress({ orderId: orderId!, growNum: Number(spots[0]!.kept?.growNum) || 1 })),
    )
    const known = states.map(unlessRefused)
    if (!known.every(({ ok }) => ok)) return undefined
    return known
      .flatMap((found) => (found.ok && found.data) || [])
      .filter((product) => isRemoved(product) && hasBegun(product))
      .map(({ productName, productStatus }) => `「${productName}」${productStates.text(productStatus)}`)
  }

  /** What hangs on a line goes only with the user's knowledge, whatever has taken the line out of the order. */
  async function mayLose() {
    const [wasShot, goods] = await Promise.all([dropsShot(), removedGoods()])
    if (wasShot === undefined || !goods) {
      toast.warning('暂时查不到要删除的内容是否已拍摄或制作，请稍后再保存')
      return false
    }
    const appointments = cancelledBookings(loaded.value!, order.value)
    const losses = [
      wasShot && '要删除的拍摄内容已经拍摄',
      appointments.length && `已约的拍摄 ${appointments.join('、')} 将取消预约`,
      goods.length && `要删除的产品${goods.join('、')}`,
    ].filter(Boolean)
    return !losses.length || ask(`${losses.join('；')}。是否继续?`)
  }

  /**
   * Saves the order, whole or in part, without taking back what colleagues have changed meanwhile, and without doing it
   * again if only the answer got lost. Load it anew afterwards.
   */
  async function save(
    send: (order: Order, loaded: Order) => Promise<CallResult<unknown>>,
  ): Promise<CallResult<unknown>> {
    if (!(await takeInColleagues())) return notSent
    recogniseProducts(order.value, loaded.value!)
    if (!(await mayLose())) return notSent
    const result = await sendChange(send(order.value, loaded.value!))
    lost = undefined
    if (result.ok || result.why !== 'failed') return result
    lost = lostSaveOf(order.value)
    const stored = await loadOrder(orderId!)
    if (!stored.ok || !hasArrived(lost, loaded.value!, stored.data)) return result
    toast.success('刚才的保存已经生效')
    return { ok: true, data: undefined, msg: '' }
  }

  return {
    save,
    /** The order was loaded anew, and tells itself what has arrived. */
    forgetLost() {
      lost = undefined
    },
  }
}
