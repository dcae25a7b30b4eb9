import { watch } from 'vue'
import { ask } from '@/core/feedback'
import { isMobileNumber, isPhone } from '@/core/helpers/texts'
import { takeCustomer } from '../order/changes'
import type { KnownCustomer } from '../order/document'
import type { Order } from '../order/order'
import { findCustomers } from '../order/order.api'
import type { OrderForm } from './useOrderForm'

/** Looks the phone of an order up among the store's customers. The editors bring a `find` and a `take` of their own. */
export function useKnownCustomer(
  form: OrderForm,
  find = findCustomers,
  take = (known: KnownCustomer) => takeCustomer(form.order, known),
) {
  const isLookedUp = form.page === 'new' || form.page === 'detail' ? isMobileNumber : isPhone

  /** The phone that needs no question, and whose it is: the order came with it, or it was asked for already. */
  let settled: Pick<Order['customer'], 'mobile' | 'customerId'>
  watch(
    () => form.order.customer,
    ({ name, mobile, customerId }) => (settled = { mobile: name ? mobile : '', customerId }),
    { immediate: true, flush: 'sync' },
  )

  async function run(asks: boolean) {
    const { customer } = form.order
    const phone = customer.mobile
    if (phone === settled.mobile) {
      customer.customerId = settled.customerId
      return
    }
    const isStillMeant = () => form.order.customer === customer && customer.mobile === phone
    // The phone isn't that of the customer who was loaded. A stored order stays with its own, whose phone changes.
    const customerId = form.loaded?.customer.customerId ?? ''
    customer.customerId = customerId
    if (!isLookedUp(phone)) return
    if (phone === form.loaded?.customer.mobile) {
      settled = { mobile: phone, customerId }
      return
    }

    const result = await find({ queryParams: phone, pageNumber: 1, pageSize: 6 })
    if (!result.ok || !isStillMeant()) return
    settled = { mobile: phone, customerId }
    const [known] = result.data?.content ?? []
    if (!known) return
    const isWanted = !asks || (await ask(`根据电话<${phone}>查找到1位相同客户，是否要加载此客户资料`))
    if (isWanted && isStillMeant()) take(known)
  }

  let running: Promise<void> = Promise.resolve()
  /** One after the other, so whoever awaits it, as a save does, knows whose order it is. */
  function lookUp({ asks = true } = {}) {
    running = running.then(() => run(asks))
    return running
  }
  return { lookUp }
}
