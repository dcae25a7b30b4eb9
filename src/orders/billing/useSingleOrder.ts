import { watch } from 'vue'
import { useSingleSave, type Doubt } from '@/core/blocks'
import { ask, toast } from '@/core/feedback'
import { isEqual } from '@/core/helpers/isEqual'
import { mergeChanges } from '@/core/helpers/mergeChanges'
import { signedInUser } from '@/core/session'
import { localValue } from '@/core/storage'
import type { OrderRow } from '@/common/order-lists'
import { documentOf } from '../order/documentOf'
import { copyOf, isServiceOrder, linesOf, type Order } from '../order/order'
import { insertOrder, loadOrder, loadOrdersLike, updateOrder, type InsertedOrder } from '../order/order.api'
import { hasArrived, lostSaveOf, mergeWays, type LostSave } from '../order/sharing'
import type { OrderForm } from '../order-form/useOrderForm'

/** By store and user: the new order that went out last, until its answer has come. */
const unansweredOrders = localValue<Record<string, Doubt<Order> | undefined>>('unansweredOrders')

/** The user wants to ask the other store first: the earlier order stays in doubt. */
const waits = { ok: false, why: 'failed', msg: '' } as const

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

  /** The order has arrived as it was sent first, and the form still lacks the answer: what it saves is a change now. */
  let arrived: OrderRow | undefined

  const single = useSingleSave(loadOrdersLike, {
    idOf: ({ orderId }) => orderId,
    isSame,
    left: unansweredOrders.get()?.[user],
  })
  watch(single.doubt, (doubt) => unansweredOrders.set({ ...unansweredOrders.get(), [user]: doubt }), { flush: 'sync' })

  /** Only its own key finds an order in a store that the user can't look into, and a changed one has another. */
  const mayFollow = async (earlier: Order, order: Order) =>
    earlier.head.storeId === storeId ||
    isEqual(earlier, order) ||
    ask(`刚才的订单没有收到回应，可能已经保存在${earlier.head.storeName}。请先与该门店核对，确定还要再次保存吗？`)

  async function saveLaterChanges(orderId: number, { sent, lines }: LostSave) {
    const stored = await loadOrder(orderId)
    if (!stored.ok) return false
    hasArrived({ sent, lines }, sent, stored.data)
    const { merged } = mergeChanges(sent, copyOf(form.order), stored.data, mergeWays(sent))
    if (!(await updateOrder(documentOf(merged, { loaded: stored.data, type: form.type }))).ok) return false
    // the billing form books no stored shooting
    if (isEqual(bookingsOf(merged), bookingsOf(stored.data))) toast.success('刚才的订单已经保存，之后的修改也已保存')
    else toast.warning('订单已保存，拍摄预约时间的修改请在编辑订单中完成')
    return true
  }

  return {
    async save(): Promise<InsertedOrder | undefined> {
      const order = copyOf(form.order)
      if (!arrived) {
        const earlier = single.doubt.value
        const result = await single.save(order, async () => {
          if (earlier && !(await mayFollow(earlier.wanted, order))) return waits
          lost = lostSaveOf(form.order)
          return insertOrder(documentOf(order, { type: form.type }))
        })
        if (result === waits) single.doubt.value = earlier
        if (result.ok) return result.data ?? { ...result.row!, id: result.row!.orderId }
        arrived = result.row
      }
      if (!arrived || !(await saveLaterChanges(arrived.orderId, lost!))) return undefined
      const row = arrived
      arrived = undefined
      return { ...row, id: row.orderId }
    },

    /** Before the form is filled anew. False while nobody can tell whether its last order has arrived. */
    async settle(forget: (saved: Order) => Promise<unknown>) {
      const record = arrived ? { row: arrived, wanted: lost!.sent } : await single.settle()
      if (record === false) return false
      arrived = undefined
      if (record) {
        toast.success(`订单 ${record.row.orderNum} 已经保存`)
        await forget(record.wanted)
      }
      return true
    },
  }
}
