import { watch } from 'vue'
import { useSingleSave, type Doubt } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { isEqual } from '@/core/helpers/isEqual'
import { mergeChanges } from '@/core/helpers/mergeChanges'
import { signedInUser } from '@/core/session'
import { localValue } from '@/core/storage'
import type { OrderRow } from '@/common/order-lists'
import { documentOf } from '../order/documentOf'
import { copyOf, isServiceOrder, linesOf, type Order } from '../order/order'
import { insertOrder, loadOrder, loadOrdersLike, updateOrder, type InsertedOrder } from '../order/order.api'
import { hasArrived, lostSaveOf, partIds, type LostSave } from '../order/sharing'
import type { OrderForm } from '../order-form/useOrderForm'

/** By store and user: the new order that went out last, until its answer has come. */
const unansweredOrders = localValue<Record<string, Doubt<Order> | undefined>>('unansweredOrders')

const isSame = (row: OrderRow, order: Order) =>
  row.customerName === order.customer.name.trim() &&
  Number(row.serviceType) === order.head.serviceType &&
  (isServiceOrder(order) || row.seryName === order.head.seryName)

const bookingsOf = (order: Order) => linesOf(order, 'spots').map(({ booking: { day, start } }) => [day, start])

/** Stores the form's new order once, also when the answer gets lost or the window dies before it comes. */
export function useSingleOrder(form: OrderForm) {
  const { clerkId, storeId } = signedInUser()
  const user = `${storeId}-${clerkId}`
  let lost: LostSave | undefined

  const single = useSingleSave(loadOrdersLike, {
    idOf: ({ orderId }) => orderId,
    isSame,
    left: unansweredOrders.get()?.[user],
    change: ({ orderId }) => lost && bringInto(orderId, lost),
  })
  watch(single.doubt, (doubt) => unansweredOrders.set({ ...unansweredOrders.get(), [user]: doubt }), { flush: 'sync' })

  /** The order has arrived as it was sent; now it gets what was typed since. */
  async function bringInto(orderId: number, save: LostSave) {
    const stored = await loadOrder(orderId)
    if (!stored.ok) return stored
    hasArrived(save, save.sent, stored.data)
    const { merged } = mergeChanges(save.sent, copyOf(form.order), stored.data, { idOf: partIds(save.sent) })
    const result = await updateOrder(documentOf(merged, { loaded: stored.data, type: form.type }))
    if (result.ok && !isEqual(bookingsOf(merged), bookingsOf(stored.data))) {
      toast.warning('订单已保存，拍摄预约时间的修改请在编辑订单中完成')
    }
    return result
  }

  return {
    async save(): Promise<InsertedOrder | undefined> {
      const order = copyOf(form.order)
      const result = await single.save(order, () => {
        lost = lostSaveOf(form.order)
        return insertOrder(documentOf(order, { type: form.type }))
      })
      if (!result.ok) return undefined
      return result.data ?? { ...result.row!, id: result.row!.orderId }
    },

    /** Before the form is filled anew: the last order without an answer, if it has arrived. */
    async settle({ mayBeSame = false } = {}) {
      const record = await single.settle()
      if (record) toast.success(`订单 ${record.row.orderNum} 已经保存`)
      if (!mayBeSame) single.doubt.value = undefined
      lost = undefined
      return record?.wanted
    },
  }
}
