import { watch } from 'vue'
import { homeFields, regionFields } from '@/common/regions'
import { ask, toast } from '@/core/feedback'
import { copyOf } from '@/core/helpers/copyOf'
import { isAlike } from '@/core/helpers/isAlike'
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

type Fields = Record<string, unknown>

/** The record with the data of `now` in place of those that stood there before; what was typed otherwise stays. */
function exchanged<Part extends object>(...parts: [before: Part, typed: Part, now: Part]) {
  const [before, typed, now] = parts as [Fields, Fields, Fields]
  const isTyped = (field: string) => !['', before[field], now[field]].some((other) => isAlike(typed[field], other))
  const fields = Object.keys({ ...typed, ...now }).filter((field) => {
    const unit = units.find((one) => one.includes(field)) ?? [field]
    return !isEqual(pick(before, unit), pick(now, unit)) && !unit.some(isTyped)
  })
  return { ...typed, ...pick(now, fields) } as Part
}
const namesakeIn = (babies: OrderBaby[], { babyName }: OrderBaby) => babies.find((baby) => baby.babyName === babyName)

interface Options {
  find?: typeof findCustomers
  /** Puts a customer into an order that has none, or another one. */
  bring?: (order: Order, known: KnownCustomer) => void
  /** The order as it was before anybody was found. */
  begun?: () => Order
}

/** Looks the phone of an order up among the store's customers. */
export function useKnownCustomer(
  form: OrderForm,
  { find = findCustomers, bring = takeCustomer, begun = () => form.loaded ?? form.order }: Options = {},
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

  const search = (phone: string) => find({ queryParams: phone, pageNumber: 1, pageSize: 6 })

  let lastTaken: KnownCustomer | undefined
  /** Whose data the order has been filled with. A draft tells only who that was. */
  async function findFormer() {
    const { mobile, customerId } = settled
    if (!customerId || customerId === form.loaded?.customer.customerId) return undefined
    if (lastTaken?.customerId === customerId) return lastTaken
    const result = await search(mobile)
    const former = result.ok ? result.data?.content?.find((one) => one.customerId === customerId) : undefined
    const { head, customer, babies } = form.order
    // a draft without a town has got the store's
    if (former) return withRoles({ ...former, ...(!former.province && pick(customer, regionFields)), mobile })
    // of whom the store can't tell any more, all that stands there counts as theirs
    const [developer] = head.orderDevelopId
    const developed = { developId: developer?.clerkId, developName: developer?.name }
    return { ...head, ...customer, ...developed, babys: babies, mobile, customerId } as KnownCustomer
  }

  /** Of whoever is `found`, the name counts whatever was typed: it says whose record it is. */
  function exchange(former?: KnownCustomer, found?: KnownCustomer) {
    const { order } = form
    const [was, now] = [former, found].map((known) => {
      const filledIn = copyOf(begun())
      if (known) bring(filledIn, known)
      return filledIn
    }) as [Order, Order]
    const typed = order.babies
      .filter((baby) => !namesakeIn(was.babies, baby))
      .map((baby) => exchanged(blankBaby(), baby, namesakeIn(now.babies, baby) ?? baby))
    order.babies = [...typed, ...now.babies.filter((baby) => !namesakeIn(typed, baby))]
    Object.assign(order.head, exchanged(was.head, order.head, now.head))
    const customer = exchanged(was.customer, order.customer, now.customer)
    const { name, mobile, customerId } = now.customer
    order.customer = found ? { ...customer, name: name || customer.name, mobile, customerId } : customer
    if (order.parentId !== now.parentId) order.parentId = now.parentId
    lastTaken = found
  }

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
    if (!isLookedUp(phone)) return

    const result = phone === form.loaded?.customer.mobile ? undefined : await search(phone)
    const former = result?.ok === false ? undefined : await findFormer()
    if (result?.ok === false || !isStillMeant()) return
    // at once: the order may be left, as a draft, before the user has answered
    if (former) {
      exchange(former)
      toast.info('电话已更换，之前载入的客户资料已移除')
    }
    const known = result?.data?.content?.[0]
    // in the billing form an unknown phone is somebody else's; the editors correct that of their customer
    order.customer.customerId = result && !known && isBilling ? '' : customerId
    settled = { mobile: phone, customerId: order.customer.customerId }
    if (!known) return
    const isWanted = !asks || (await ask(`根据电话<${phone}>查找到1位相同客户，是否要加载此客户资料`))
    declined = isWanted ? '' : phone
    if (!isWanted || !isStillMeant()) return
    // the user may see it with stars for digits, though it is the one that was typed
    const isTyped = isMaskedPhone(known.mobile) && fitsMaskedPhone(phone, known.mobile)
    const found = await withRoles(isTyped ? { ...known, mobile: phone } : known)
    if (isStillMeant()) exchange(undefined, found)
  }

  const oneByOne = inTurn()
  return {
    /**
     * Whoever awaits it, as a save does, knows whose order it is. `asksAgain`, when the phone is left: a customer who was
     * declined, perhaps by mistake, is offered again.
     */
    lookUp: ({ asks = true, asksAgain = false } = {}) => oneByOne(() => run(asks, asksAgain)),
    take: async (found: KnownCustomer) => exchange(...(await Promise.all([findFormer(), withRoles(found)]))),
  }
}
