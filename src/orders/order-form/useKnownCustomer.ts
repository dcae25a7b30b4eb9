import { until, useMousePressed } from '@vueuse/core'
import { watch } from 'vue'
import { ask, toast } from '@/core/feedback'
import { copyOf } from '@/core/helpers/copyOf'
import { isAlike } from '@/core/helpers/isAlike'
import { fitsMaskedPhone, isMaskedPhone, isMobileNumber, isPhone } from '@/core/helpers/texts'
import { inTurn } from '@/core/helpers/turns'
import { takeBack, takeCustomer } from '../order/changes'
import type { KnownCustomer } from '../order/document'
import type { Order } from '../order/order'
import { findCustomers, withRoles } from '../order/order.api'
import { withoutKept } from '../order/sharing'
import type { OrderForm } from './useOrderForm'

/** Looks the phone of an order up among the store's customers. The editors bring a `find` and a `take` of their own. */
export function useKnownCustomer(form: OrderForm, { find = findCustomers, take = takeCustomer } = {}) {
  const isBilling = form.page === 'new' || form.page === 'detail'
  const isLookedUp = isBilling ? isMobileNumber : isPhone

  /** The phone that needs no question, and whose it is: the order came with it, or it was asked for already. */
  let settled: Pick<Order['customer'], 'mobile' | 'customerId'>
  /** With which customer the wedding date came, also once another phone is typed: 0 for somebody whom a draft doesn't name. */
  let dateOwner: Order['customer']['customerId']
  /** The last phone whose customer the user didn't want. */
  let declined = ''
  watch(
    () => form.order.customer,
    ({ mobile, customerId }) => {
      settled = { mobile: customerId ? mobile : '', customerId }
      dateOwner = form.order.head.marryDate && (customerId || 0)
    },
    { immediate: true, flush: 'sync' },
  )

  /** Another phone isn't that of a customer who was loaded: a new order is nobody's then, a stored one its own customer's. */
  function forgetCustomer(order: Order) {
    const { mobile, customerId } = order.customer
    const own = form.loaded?.customer.customerId ?? ''
    order.customer.customerId = own
    if (!form.loaded || !customerId || customerId === own) return
    takeBack(order, form.loaded, isBilling)
    order.customer.mobile = mobile
    toast.info('电话已更换，已恢复订单原来的客户资料')
  }

  function wouldChange(order: Order, known: KnownCustomer) {
    const filledIn = copyOf(order)
    take(filledIn, known, dateOwner)
    if (!order.customer.customerId) filledIn.customer.customerId = ''
    return !isAlike(withoutKept(filledIn), withoutKept(order))
  }

  async function run(asks: boolean, isAgain: boolean) {
    const { order } = form
    const { mobile: phone, customerId } = order.customer
    const former = settled
    const isSame = phone === former.mobile && customerId === former.customerId
    if (isSame && !isAgain) return
    if (!isSame) forgetCustomer(order)
    if (!isLookedUp(phone) || phone === form.loaded?.customer.mobile) return

    const isStillMeant = () => form.order === order && order.customer.mobile === phone
    declined = ''
    const result = await find({ queryParams: phone, pageNumber: 1, pageSize: 6 })
    if (!result.ok || !isStillMeant()) return
    const { customer } = order
    let known = result.data?.content?.[0]
    // the user may see it with stars for digits, though it is the one that was typed
    if (known && isMaskedPhone(known.mobile) && fitsMaskedPhone(phone, known.mobile))
      known = { ...known, mobile: phone }
    if (!known) {
      // in the billing form an unknown phone is somebody else's; the editors correct that of their customer
      if (isBilling) customer.customerId = ''
    } else if (wouldChange(order, known)) {
      const withTheirRoles = withRoles(known)
      const isWanted = !asks || (await ask(`根据电话<${phone}>查找到1位相同客户，是否要加载此客户资料`))
      if (!isWanted) declined = phone
      const found = isWanted && (await withTheirRoles)
      if (!isStillMeant()) return
      if (found) {
        take(order, found, dateOwner)
        dateOwner = found.marryDate ? found.customerId : ''
        return
      }
      if (!form.loaded) {
        const isTheirs = known.customerId === former.customerId && known.mobile === phone
        customer.customerId = isTheirs && (isSame || known.name === customer.name) ? known.customerId : ''
      }
    } else customer.customerId = known.customerId
    settled = { mobile: phone, customerId: customer.customerId }
  }

  const { pressed } = useMousePressed({ drag: false })
  const oneByOne = inTurn()
  const lookUp = ({ asks = true, isAgain = false } = {}) => {
    const { order } = form
    return oneByOne(async () => {
      // a save that the user is just pressing begins before the order changes, and so stops
      await until(pressed).toBe(false, { timeout: 500 })
      await new Promise((resolve) => setTimeout(resolve))
      // another order may stand there by now
      if (form.order === order) await run(asks, isAgain)
    })
  }
  return {
    /** Whoever awaits it, as a save does, knows whose order it is. `isAgain`: also by a phone that was asked for already. */
    lookUp,
    /** A customer who was declined, perhaps by mistake, is offered again, but not when their own question takes the focus. */
    phoneLeft: () => lookUp({ isAgain: form.order.customer.mobile === declined }),
  }
}
