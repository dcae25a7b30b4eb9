import { until } from '@vueuse/core'
import { computed, reactive, ref, watch } from 'vue'
import { handOver } from '@/common/order-lists'
import { shootingKindOf } from '@/common/slots'
import { refreshSettings } from '@/common/stores/storeSettings'
import { useAnswer, useShownAgain } from '@/core/blocks'
import { ask, toast } from '@/core/feedback'
import { isEqual } from '@/core/helpers/isEqual'
import { idFrom } from '@/core/helpers/numbers'
import { once } from '@/core/helpers/turns'
import { useUnsavedWork } from '@/core/unsavedWork'
import SavedDialog from '../billing/SavedDialog.vue'
import { useWayToList } from '../billing/useWayToList'
import { confirmServiceType } from '../order-form/confirmServiceType'
import CustomerSearchDialog from '../order-form/CustomerSearchDialog.vue'
import { useKnownCustomer } from '../order-form/useKnownCustomer'
import { useOrderForm } from '../order-form/useOrderForm'
import { useOrderStudios } from '../order-form/useOrderStudios'
import { arrangementPartOf, customerPartOf, flatOrderOf, parentsPartOf } from '../order/flatOrderOf'
import { nextSpotOf, storeOfSpot, type Order, type Product, type ServiceType } from '../order/order'
import { updateCustomer, updateOrder, withRoles } from '../order/order.api'
import { bookingObstacle, contentObstacle, startOverAs, takeFamily } from './editorRules'
import { findFamilies, loadOwnSlot, updateArrangement } from './orderEditor.api'
import { useEditorChoices } from './useEditorChoices'

export interface EditedOrder {
  page: 'editor' | 'customers'
  orderId: number
  isReadOnly?: boolean
  /** How far the customer is with selecting photos. */
  selectStatus?: string
}

/** A stored order in two steps, each with a save of its own: customers and booking, then what was ordered. */
export function useOrderEditor(
  { page, orderId, isReadOnly, selectStatus }: EditedOrder,
  isValid: () => Promise<boolean>,
) {
  const form = useOrderForm({ page, orderId, isReadOnly })
  const { names, ...choices } = useEditorChoices(form)
  const rooms = useOrderStudios(form)
  const step = ref<'customers' | 'content'>('customers')
  const isWorking = ref(false)
  const isBusy = computed(() => isWorking.value || form.loading)

  /** Products of deleted rounds: they go at the save, unless they were moved to another. */
  const ungrouped = ref<Product[]>([])
  watch([() => !form.isChanged, () => form.order.head.serviceTypeId], ([isUntouched], [, typeId]) => {
    if (isUntouched || typeId !== form.order.head.serviceTypeId) ungrouped.value = []
  })

  const exclusively = once(isWorking)
  const onceLoaded = <Args extends unknown[]>(work: (...args: Args) => Promise<unknown>) =>
    exclusively(async (...args: Args) => {
      if (!form.loading && !form.isTakingPackage) await work(...args)
    })

  // the settings say whether rounds are booked on slots
  void onceLoaded(() => refreshSettings().then(form.load))()
  useShownAgain(() => isWorking.value || form.refresh())
  useUnsavedWork(() => form.isChanged)

  const known = useKnownCustomer(form, { find: (query) => findFamilies(query, { quiet: true }), take: takeFamily })
  const openSearch = useAnswer(CustomerSearchDialog)
  async function searchCustomer() {
    const found = await openSearch({ title: '查找客户', find: findFamilies, pageSize: 6 })
    if (found) await onceLoaded(async () => takeFamily(form.order, await withRoles(found)))()
  }

  async function chooseType(type: ServiceType, isMeant: () => boolean) {
    const mayChange = form.isService || (await confirmServiceType(form.order.head, isMeant, selectStatus))
    await until(() => form.isTakingPackage).toBe(false) // it was chosen for the former type
    if (mayChange && isMeant()) startOverAs(form.order, type)
    return mayChange
  }

  function isStoppedBy(obstacle?: string) {
    if (obstacle) toast.warning(obstacle)
    return Boolean(obstacle)
  }
  const sendCustomers = () => updateCustomer((page === 'editor' ? customerPartOf : parentsPartOf)(form.order, names()))

  async function sendArrangement(order: Order) {
    const { head } = order
    const spot = nextSpotOf(order)
    const part = arrangementPartOf(order, rooms.nameNear(spot, head.studioId))
    const round = { orderId: idFrom(head.orderId), growNum: Number(head.growNum) }
    const query = { kind: shootingKindOf(head), storeId: storeOfSpot(spot, head), round }
    return updateArrangement({ ...part, dayId: await loadOwnSlot(head.booking, query) })
  }

  async function saveCustomers() {
    if (!(await isValid()) || isStoppedBy(bookingObstacle(form.order, [form.order.head]))) return
    const { ok } = await form.save(async (order) => {
      const customers = await sendCustomers()
      return customers.ok ? sendArrangement(order) : customers
    })
    if (ok && (await reload())) step.value = 'content'
  }

  let cameAlong = false
  /** `parents` has no place for the roles and for children who came with another customer: they go with the second step. */
  async function reload() {
    const { customer, babies } = form.order
    const { customerId, customerSex, spouseSex } = customer
    if (form.loaded) cameAlong = !isEqual(babies, form.loaded.babies) // it isn't there after a load that has failed
    if (!(await form.load())) return false
    if (page === 'customers' && form.order.customer.customerId === customerId) {
      Object.assign(form.order.customer, { customerSex, spouseSex })
      if (cameAlong) form.order.babies = babies
    }
    return true
  }

  async function saveContent() {
    if (isStoppedBy(contentObstacle(form.order))) return
    const { ok } = await form.save(async (order, loaded) => {
      const customers = form.isService && page === 'editor' ? await sendCustomers() : undefined
      return customers?.ok === false ? customers : updateOrder(flatOrderOf(order, loaded))
    })
    if (!ok) return
    await form.load()
    void goOn()
  }

  const askWhatNext = useAnswer(SavedDialog)
  const goToList = useWayToList()
  async function goOn() {
    const { head } = form.order
    const next = await askWhatNext({ orderNum: head.orderNum })
    step.value = 'customers'
    if (!next) return
    handOver({ orderNum: head.orderNum, serviceType: Number(head.serviceType) })
    await goToList(head)
  }

  /** Saving the first step loads the order anew, so changes of the second can't be taken along. */
  async function goBack() {
    if (form.isChanged && !((await ask('本步的修改尚未保存, 确定放弃并返回?')) && (await reload()))) return
    step.value = 'customers'
  }

  const maySave = computed(() => !isReadOnly && form.loaded !== undefined && !form.failed)
  return reactive({
    form,
    ...choices,
    rooms,
    step,
    isBusy,
    maySave,
    ungrouped,
    setAside: (products: Product[]) => ungrouped.value.push(...products),
    lookUpPhone: known.phoneLeft,
    searchCustomer,
    chooseType,
    reload,
    goBack: onceLoaded(goBack),
    save: onceLoaded(async (isAsSeen: () => boolean) => {
      if (!maySave.value) return
      if (step.value === 'customers') await known.lookUp()
      if (isAsSeen()) await (step.value === 'customers' ? saveCustomers() : saveContent())
    }),
  })
}

export type Editor = ReturnType<typeof useOrderEditor>
