import { watch } from 'vue'
import type { OrderRow } from '@/common/order-lists'
import { signedInUser } from '@/common/session'
import { sendChange, useSingleSave, type Doubt } from '@/core/blocks'
import { draftStore } from '@/core/drafts'
import { toast } from '@/core/feedback'
import { copyOf } from '@/core/helpers/copyOf'
import { isEqual } from '@/core/helpers/isEqual'
import { notSent, type CallResult } from '@/core/request'
import type { OrderForm } from '../order-form/useOrderForm'
import { documentOf } from '../order/documentOf'
import { isServiceOrder, linesOf, type Order } from '../order/order'
import { insertOrder, loadOrder, loadOrdersLike, updateOrder, type InsertedOrder } from '../order/order.api'
import { hasArrived, lostSaveOf, mergeOrders, type LostSave } from '../order/sharing'

const { draftOf } = draftStore('unansweredOrders')

const isSame = (row: OrderRow, order: Order) =>
  (!row.customerName || row.customerName === order.customer.name.trim()) && // rows of service orders may leave it out
  Number(row.serviceType) === order.head.serviceType &&
  (isServiceOrder(order) || row.seryName === order.head.seryName)

/** With one phone or name it is the same customer, who was corrected. */
const isForAnother = ({ customer }: Order, { customer: last }: Order) =>
  customer.mobile !== last.mobile &&
  (customer.name !== last.name || (customer.customerId !== '' && customer.customerId !== last.customerId))

const bookingsOf = (order: Order) => linesOf(order, 'spots').map(({ booking: { day, start } }) => [day, start])

/** Stores the form's new order once, also when the answer gets lost or the window dies before it comes. */
export function useSingleOrder(form: OrderForm) {
  const { clerkId, storeId } = signedInUser()
  /** The new order that went out last, until its answer has come. */
  const unanswered = draftOf(`${storeId}-${clerkId}`).part<Doubt<Order>>('order')
  let left: ReturnType<typeof unanswered.read> | undefined = unanswered.read()
  let lost: LostSave | undefined

  const single = useSingleSave<Order, InsertedOrder, OrderRow>({
    load: loadOrdersLike,
    idOf: ({ orderId }) => orderId,
    isSame,
    answerOf: (row) => ({ ...row, id: row.orderId }),
  })
  watch(single.doubt, (doubt) => void unanswered.write(doubt), { flush: 'sync' })

  /** The changes alone may be refused: then the user chooses. */
  const withoutChanges = ({ why }: Extract<CallResult<unknown>, { ok: false }>) =>
    why === 'refused' ? undefined : notSent

  async function saveLaterChanges({ data }: { data: InsertedOrder }): Promise<CallResult<InsertedOrder> | undefined> {
    if (!lost) return undefined
    const { sent, lines } = lost
    const stored = await loadOrder(data.id)
    if (!stored.ok) return withoutChanges(stored)
    hasArrived({ sent, lines }, sent, stored.data)
    const merged = mergeOrders(sent, copyOf(form.order), stored.data)
    const updated = await sendChange(updateOrder(documentOf(merged, { loaded: stored.data, type: form.type })))
    if (!updated.ok) return withoutChanges(updated)
    // the billing form books no stored round
    if (isEqual(bookingsOf(merged), bookingsOf(stored.data))) toast.success('刚才的订单已经保存，之后的修改也已保存')
    else toast.warning('订单已保存，拍摄预约时间的修改请在编辑订单中完成')
    return { ok: true, data, msg: '' }
  }

  /** Before something else is saved. False while nobody can tell whether the last order has arrived. */
  async function settle(forget?: (saved: Order) => Promise<unknown>) {
    const last = single.doubt.value?.wanted.customer.name
    const earlier = await single.look(await left)
    left = undefined
    if (earlier === 'unknown') return false
    if (earlier === 'notDone') {
      if (last) toast.warning(`${last}的订单没有保存`)
    } else {
      toast.success(`订单 ${earlier.row?.orderNum ?? earlier.data.orderNum} 已经保存`)
      await forget?.(earlier.wanted)
    }
    return true
  }

  return {
    settle,
    async save(): Promise<InsertedOrder | undefined> {
      const order = copyOf(form.order)
      if (lost && isForAnother(order, lost.sent) && !(await settle())) return undefined
      function insert() {
        lost = lostSaveOf(form.order)
        return insertOrder(documentOf(order, { type: form.type }))
      }
      const result = await single.save(order, insert, { follow: saveLaterChanges })
      return result.ok ? result.data : undefined
    },
  }
}
