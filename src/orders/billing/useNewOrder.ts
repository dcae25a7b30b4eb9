import { reactive, ref } from 'vue'
import { useRouter, type LocationQuery } from 'vue-router'
import { isServiceOrder } from '@/common/order-lists'
import { signedInUser } from '@/common/session'
import { useLink } from '@/core/blocks'
import { ask, toast } from '@/core/feedback'
import { copyOf } from '@/core/helpers/copyOf'
import { readablePhone } from '@/core/helpers/texts'
import { inTurn } from '@/core/helpers/turns'
import { useKnownCustomer } from '../order-form/useKnownCustomer'
import { useOrderForm } from '../order-form/useOrderForm'
import { changeServiceType, changeStore, newOrder } from '../order/changes'
import type { ChosenStore, Order, ServiceType } from '../order/order'
import { loadStoreRegion } from '../order/order.api'
import { useOrderDrafts } from './useOrderDrafts'
import { useSingleOrder } from './useSingleOrder'

/** A new order from its first letter to its save. A link may name the customer's `mobile` and an `orderType`. */
export function useNewOrder() {
  const user = signedInUser()
  const router = useRouter()
  const form = useOrderForm({ page: 'new' })
  const known = useKnownCustomer(form)

  /** The form's content is being exchanged or sent. */
  const isBusy = ref(true)
  const behindMask = <T>(work: () => Promise<T>) => {
    isBusy.value = true
    return work().finally(() => (isBusy.value = false))
  }
  const drafts = useOrderDrafts(form, () => isBusy.value)
  const single = useSingleOrder(form)
  const queued = inTurn()
  const exchange = <T>(work: () => Promise<T>) => queued(() => behindMask(work))

  let region: object | undefined
  /** The service type of a store for this kind of order, or else its first one with a shooting. */
  function typeIn(storeId: number | '', kind?: unknown) {
    const offered = form.typesOf(storeId)
    const isShooting = (type: ServiceType) => !isServiceOrder(type)
    return (
      offered.find(({ serviceType }) => String(serviceType) === String(kind)) ?? offered.find(isShooting) ?? offered[0]
    )
  }
  /** The next order is the own store's again. */
  const nextType = () => (form.otherStoreId ? typeIn(user.storeId, form.type?.serviceType) : form.type)
  const blankOrder = (type?: ServiceType) => newOrder(user, type, region)

  /** Where the order in the form comes from. If it names a customer, no draft for another one takes the order's place. */
  let link: LocationQuery = {}

  /** A draft that lacks them gets the user and the store's region, like any new order. */
  function completed(draft: Order, store: ChosenStore) {
    const blank = blankOrder()
    if (!draft.head.orderCreaters.length) draft.head.orderCreaters = blank.head.orderCreaters
    if (!draft.customer.province) {
      const { province, provinceName, city, cityName, country, countryName } = blank.customer
      Object.assign(draft.customer, { province, provinceName, city, cityName, country, countryName })
    }
    Object.assign(draft.head, { storeId: store.storeId, storeName: store.storeName })
    return draft
  }

  const forgetDrafts = (saved: Order) => drafts.forget(saved, blankOrder())
  const settleLastSave = () => single.settle(forgetDrafts)

  async function typeOfLast() {
    const last = drafts.lastUnfinished()
    if (last) await form.loadTypes(last.storeId)
    return form.typesOf(last?.storeId).find(({ serviceId }) => serviceId === last?.serviceTypeId)
  }

  const unsaved = ({ customer, head }: Order) =>
    `未保存的订单（${[customer.name || customer.mobile, head.serviceTypeName].filter(Boolean).join('，')}）`
  /** There is one draft per service type: an order for somebody else takes its place with the user's consent. */
  const mayReplace = (draft: Order) => ask(`还有一份${unsaved(draft)}，继续将清空它, 是否继续?`)

  const open = (query?: LocationQuery) =>
    exchange(async () => {
      link = query ?? link
      const isParked = await drafts.park()
      const [isLoaded, store] = await Promise.all([form.load(), loadStoreRegion()])
      if (!isLoaded) return
      if (store.ok) region = store.data
      if (!(await settleLastSave())) {
        form.failed = true
        return
      }
      const phone = readablePhone(link.mobile as string | undefined)
      const type = phone ? typeIn(user.storeId, link.orderType) : ((await typeOfLast()) ?? typeIn(user.storeId))
      const blank = blankOrder(type)
      blank.customer.mobile = phone
      const begun = isParked ? type && (await drafts.draftOver(blank)) : form.order
      const isOthers = phone !== '' && begun?.customer.mobile !== phone
      const goesOn = begun && !(isOthers && (await mayReplace(begun)))
      form.order = goesOn ? completed(begun, begun.head.storeId ? begun.head : blank.head) : blank
      if (!goesOn) drafts.state.value = 'none'
      else if (isOthers) link = {}
      if (link.mobile) await known.lookUp({ asks: Boolean(goesOn), isAgain: true })
      // a begun order is kept with what it has just taken in
      if (isParked && !goesOn) drafts.markAsParked()
    })

  let isOpened = false
  useLink((query) => {
    if (isOpened && !query.mobile) return
    isOpened = true
    void open(query)
    // the link has done its work: loading the page anew goes on with the draft
    if (query.mobile) void router.replace({ query: {} })
  })

  /**
   * What was typed stays behind as the old type's draft. Without a draft of the new one, it also goes on here: true then.
   * Keys are held up only where this computer knows of one, or one has come.
   */
  const turnInto = (change: (order: Order) => void, isMeant: () => boolean) =>
    queued(() => {
      const order = copyOf(form.order)
      change(order)
      async function turn() {
        const draft = await drafts.draftOver(order)
        async function takePlace() {
          const isParked = await drafts.park()
          if (!isMeant()) return false
          if (draft && isParked && (!link.mobile || draft.customer.mobile === form.order.customer.mobile)) {
            if (await settleLastSave()) {
              form.order = completed(draft, order.head)
              toast.info(`已打开${unsaved(draft)}`)
            }
            return false
          }
          if (draft && !(await mayReplace(draft))) return false
          change(form.order)
          return true
        }
        return draft ? behindMask(takePlace) : takePlace()
      }
      return drafts.isLeft(order.head) ? behindMask(turn) : turn()
    })
  /** One that was chosen while another store was on its way isn't that one's. */
  const chooseType = (type: ServiceType, isMeant: () => boolean) =>
    turnInto(
      (order) => changeServiceType(order, type),
      () => isMeant() && form.typeChoices.includes(type),
    )
  async function chooseStore(store: ChosenStore, isMeant: () => boolean) {
    if (!(await queued(() => form.loadTypes(Number(store.storeId))))) return false
    const type = typeIn(store.storeId, form.type?.serviceType)
    return turnInto((order) => changeStore(order, store, type), isMeant)
  }

  function startNext() {
    link = {}
    form.order = blankOrder(nextType())
  }

  /** Begins again with the same service type; its draft goes too. */
  async function reset() {
    if (!(await ask('清空已填写的内容, 是否继续?'))) return
    return exchange(async () => {
      if (!(await settleLastSave())) return
      startNext()
    })
  }

  /** After it the form is ready for the next order. */
  const save = () =>
    exchange(async () => {
      await drafts.settled()
      const saved = form.order
      const inserted = await single.save()
      if (!inserted) return undefined
      startNext()
      drafts.markAsParked()
      await forgetDrafts(saved)
      return inserted
    })

  return reactive({
    form,
    known,
    isBusy,
    /** The order was begun in the customer panel, which waits behind this screen. */
    isForPanel: () => Boolean(link.mobile && link.firstStatusCode),
    draftState: drafts.state,
    open,
    chooseType,
    chooseStore,
    reset,
    save,
  })
}
