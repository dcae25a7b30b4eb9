import { watch } from 'vue'
import { ask } from '@/core/feedback'
import { fitsMaskedPhone, isMaskedPhone, isMobileNumber, isPhone } from '@/core/helpers/texts'
import { inTurn } from '@/core/helpers/turns'
import { takeCustomer } from '../order/changes'
import type { KnownCustomer } from '../order/document'
import type { Order } from '../order/order'
import { findCustomers, withRoles } from '../order/order.api'
import type { OrderForm } from './useOrderForm'

/** Looks the phone of an order up among the store's customers. The editors bring a `find` and a `take` of their own. */
export function useKnownCustomer(
  form: OrderForm,
  find = findCustomers,
  take = (known: KnownCustomer) => takeCustomer(form.order, known),
) {
  const isBilling = form.page === 'new' || form.page === 'detail'
  const isLookedUp = isBilling ? isMobileNumber : isPhone

  /** The phone that needs no question, and whose it is: the order came with it, or it was asked for already. */
  let settled: Pick<Order['customer'], 'mobile' | 'customerId'>
  /** The last phone whose customer the user didn't want. */
  let declined = ''
  watch(
    () => form.order.customer,
    ({ name, mobile, customerId }) => (settled = { mobile: name ? mobile : '', customerId }),
    { immediate: true, flush: 'sync' },
  )

  async function run(asks: boolean, asksAgain: boolean) {
    const { customer } = form.order
    const phone = customer.mobile
    if (phone === settled.mobile && !(asksAgain && phone === declined)) {
      customer.customerId = settled.customerId
      return
    }
    const isStillMeant = () => form.order.customer === customer && customer.mobile === phone
    // the phone isn't that of the customer who was loaded before
    const customerId = form.loaded?.customer.customerId ?? ''
    customer.customerId = customerId
    if (!isLookedUp(phone)) return
    if (phone === form.loaded?.customer.mobile) {
      settled = { mobile: phone, customerId }
      return
    }

    const result = await find({ queryParams: phone, pageNumber: 1, pageSize: 6 })
    if (!result.ok || !isStillMeant()) return
    const [known] = result.data?.content ?? []
    // in the billing form an unknown phone is somebody else's; the editors correct that of their customer
    if (!known && isBilling) customer.customerId = ''
    settled = { mobile: phone, customerId: customer.customerId }
    if (!known) return
    const isWanted = !asks || (await ask(`根据电话<${phone}>查找到1位相同客户，是否要加载此客户资料`))
    declined = isWanted ? '' : phone
    if (!isWanted || !isStillMeant()) return
    // the user may see it with stars for digits, though it is the one that was typed
    const isTyped = isMaskedPhone(known.mobile) && fitsMaskedPhone(phone, known.mobile)
    const found = await withRoles(isTyped ? { ...known, mobile: phone } : known)
    if (isStillMeant()) take(found)
  }

  const oneByOne = inTurn()
  return {
    /**
     * Whoever awaits it, as a save does, knows whose order it is. `asksAgain`, when the phone is left: a customer who was
     * declined, perhaps by mistake, is offered again.
     */
    lookUp: ({ asks = true, asksAgain = false } = {}) => oneByOne(() => run(asks, asksAgain)),
  }
}
