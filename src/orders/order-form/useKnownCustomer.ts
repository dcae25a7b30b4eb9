import { watch } from 'vue'
import { homeFields, regionFields } from '@/common/regions'
import { ask, toast } from '@/core/feedback'
import { copyOf } from '@/core/helpers/copyOf'
import { isEqual } from '@/core/helpers/isEqual'
import { pick } from '@/core/helpers/omit'
import { fitsMaskedPhone, isMaskedPhone, isMobileNumber, isPhone } from '@/core/helpers/texts'
import { inTurn } from '@/core/helpers/turns'
import { takeCustomer } from '../order/changes'
import type { KnownCustomer } from '../order/document'
import { blankBaby, type Order, type OrderBaby } from '../order/order'
import { findCustomers, withRoles } from '../order/order.api'
import type { OrderForm } from './useOrderForm'

/** Of two people, or of what was typed and what is known, neither is mixed. */
const units: readonly (readonly string[])[] = [
  ['spouseName', 'spouseMobile', 'spouseBirthday', 'isLunar2', 'isLeapMonth2'],
  ['promoterId', 'promoterName', 'promoterMobile'],
  ['birthday', 'babyBirthday', 'childBrith', 'isLunar', 'isLeapMonth'],
  ['marryDate', 'marryIsLunar', 'marryIsLeapMonth'],
  ['expectedDay', 'expectedIsLunar', 'expectedIsLeapMonth'],
  homeFields,
]

/** The record with all that is known, but for what was typed otherwise. */
function keepingTyped<Part extends object>(untyped: Part, typed: Part, known: Part) {
  const [was, mine, now] = [untyped, typed, known] as Record<string, unknown>[]
  const isOther = (field: string) => !isEqual(mine![field], now![field])
  const isFilled = (field: string) => String(mine![field] ?? '') !== ''
  const isOwn = (field: string) => isOther(field) && isFilled(field) && !isEqual(mine![field], was![field])
  const isKnown = (field: string) => !(units.find((unit) => unit.includes(field)) ?? [field]).some(isOwn)
  const fields = Object.keys({ ...mine, ...now }).filter((field) => isOther(field) && isKnown(field))
  return { ...typed, ...pick(now!, fields) }
}
const namesakeIn = (babies: OrderBaby[], { babyName }: OrderBaby) => babies.find((baby) => baby.babyName === babyName)

/** Looks the phone of an order up among the store's customers. The editors have a `find` and a `bring` of their own. */
export function useKnownCustomer(
  form: OrderForm,
  find = findCustomers,
  bring: (order: Order, known: Partial<KnownCustomer>) => void = takeCustomer,
) {
  const isBilling = form.page === 'new' || form.page === 'detail'
  const isLookedUp = isBilling ? isMobileNumber : isPhone

  /** The phone that needs no question, and whose it is: the order came with it, or it was asked for already. */
  let settled: Pick<Order['customer'], 'mobile' | 'customerId'>
  /** The last phone whose customer the user didn't want. */
  let declined = ''
  watch(
    () => form.order.customer,
    ({ name, mobile, customerId }) => (settled = { mobile: name || customerId ? mobile : '', customerId }),
    { immediate: true, flush: 'sync' },
  )

  function withCustomer(order: Order, known: Partial<KnownCustomer>) {
    const copy = copyOf(order)
    bring(copy, known)
    return copy
  }
  /** The order without a customer, and as the program itself has filled it in. */
  let blank: Order
  let untyped: Order
  watch(
    () => form.loaded ?? form.order,
    (order) => {
      blank = withCustomer(order, pick(order.customer, regionFields))
      untyped = order.customer.customerId ? copyOf(order) : blank
    },
    { immediate: true, flush: 'sync' },
  )

  /** What was typed stays, but for a customer's name: that says whose record it is. */
  function fillIn(proposed: Order) {
    const { order } = form
    const known = copyOf(proposed)
    const { name, relaName, mobile, customerId } = known.customer
    const typed = order.babies
      .filter((baby) => !namesakeIn(untyped.babies, baby))
      .map((baby) => keepingTyped(blankBaby(), baby, namesakeIn(known.babies, baby) ?? baby))
    order.babies = [...typed, ...known.babies.filter((baby) => !namesakeIn(typed, baby))]
    Object.assign(order.head, keepingTyped(untyped.head, order.head, known.head))
    order.customer = {
      ...keepingTyped(untyped.customer, order.customer, known.customer),
      ...(name && { name, relaName, mobile, customerId }),
    }
    if (order.parentId !== known.parentId) order.parentId = known.parentId
    untyped = proposed
  }

  const take = (found: KnownCustomer) => fillIn(withCustomer(blank, found))

  async function run(asks: boolean, asksAgain: boolean) {
    const { order } = form
    const phone = order.customer.mobile
    if (phone === settled.mobile && !(asksAgain && phone === declined)) {
      order.customer.customerId = settled.customerId
      return
    }
    const isStillMeant = () => form.order === order && order.customer.mobile === phone
    // the phone isn't that of the customer who was loaded before
    const customerId = form.loaded?.customer.customerId ?? ''
    order.customer.customerId = customerId
    function leaveFormer() {
      if (!settled.customerId || settled.customerId === customerId) return
      fillIn(form.loaded ?? blank)
      order.customer.mobile = phone
      toast.info('电话已更换，之前载入的客户资料已移除')
    }
    if (!isLookedUp(phone)) return
    if (phone === form.loaded?.customer.mobile) {
      leaveFormer()
      settled = { mobile: phone, customerId }
      return
    }

    const result = await find({ queryParams: phone, pageNumber: 1, pageSize: 6 })
    if (!result.ok || !isStillMeant()) return
    const [known] = result.data?.content ?? []
    leaveFormer()
    // in the billing form an unknown phone is somebody else's; the editors correct that of their customer
    if (!known && isBilling) order.customer.customerId = ''
    settled = { mobile: phone, customerId: order.customer.customerId }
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
    take,
  }
}
