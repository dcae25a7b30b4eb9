import type { Ref } from 'vue'
import { mayPrice } from '@/common/order-detail/mayPrice'
import { sendChange, sendKnowing, tellIfGone } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { copyOf } from '@/core/helpers/copyOf'
import { isEqual } from '@/core/helpers/isEqual'
import { idFrom } from '@/core/helpers/numbers'
import { notSent, type CallResult } from '@/core/request'
import { isServiceOrder, type Order } from '../order/order'
import { loadOrder } from '../order/order.api'
import { recogniseProducts } from '../order/removedIds'
import { forgetRemovedIds, hasArrived, lostSaveOf, takeInOrder, type LostSave } from '../order/sharing'
import { lossIn } from './lossIn'

interface SaveOptions {
  /** What is sent can't bring back the package and the rounds: other ones are shown, and nothing is saved. */
  keepsPackage?: boolean
}

/** Saves a stored order that colleagues may be saving too. `loaded` is the order as the form got it. */
export function useSharedSave(orderId: number | undefined, order: Ref<Order>, loaded: Ref<Order | undefined>) {
  let lost: LostSave | undefined

  /** False where the order can't be read, or the user wants to look at a colleague's change first. */
  async function takeInColleagues({ keepsPackage }: SaveOptions) {
    const stored = await loadOrder(orderId!)
    if (!stored.ok) {
      tellIfGone(stored)
      return false
    }
    const was = lost && hasArrived(lost, loaded.value!, stored.data) ? lost.sent : loaded.value!
    const taken = await takeInOrder(was, copyOf(order.value), stored.data, keepsPackage)
    if (!taken) return false
    if (isEqual(taken.was, loaded.value)) return true
    loaded.value = taken.was
    order.value = copyOf(taken.mine)
    forgetRemovedIds(order.value, taken.was)
    return !taken.isHeld
  }

  function keepsPrice() {
    const { orderId: id, orderNum, storeId, seryPrice } = loaded.value!.head
    const { head } = order.value
    return (
      isServiceOrder(order.value) || mayPrice({ orderId: idFrom(id), orderNum, storeId }, seryPrice, head.seryPrice)
    )
  }

  /**
   * Saves the order, whole or in part, without taking back what colleagues have changed meanwhile, and without doing it
   * again if only the answer got lost. Load it anew afterwards.
   */
  async function save(
    send: (order: Order, loaded: Order) => Promise<CallResult<unknown>>,
    options: SaveOptions = {},
  ): Promise<CallResult<unknown>> {
    if (!(await takeInColleagues(options))) return notSent
    recogniseProducts(order.value, loaded.value!)
    if (!(await keepsPrice())) return notSent
    const result = await sendKnowing({ loss: () => lossIn(order.value, loaded.value!), ask: '是否继续?' }, () =>
      sendChange(send(order.value, loaded.value!)),
    )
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
