import { computed, reactive, ref, shallowRef } from 'vue'
import { loadRound, roundKeyOf } from '@/common/rounds'
import { booksOnSlotsIn, mayCancelTimes } from '@/common/slots'
import { refreshSettings, type SettingInfo } from '@/common/stores/storeSettings'
import { toast } from '@/core/feedback'
import { inTurn } from '@/core/helpers/turns'
import { whenOutdated, type CallResult } from '@/core/request'
import { lastSettled } from '../handOver'
import { readSelectionSettings } from '../selectionSettings'
import { endSelection, loadResult, saveResult, type SelectionResult, type SettledOrder } from './result.api'
import {
  bodyOf,
  changesIn,
  formOf,
  halfAppointment,
  missingCount,
  timesIn,
  type Demands,
  type Look,
  type ResultForm,
} from './resultForm'
import type { SettledCustomer, SettledRound } from './settlement'

/** The result of a round's selection, which all steps of the dialog work on. `kept` was typed before and not saved. */
export function useResult(round: SettledRound, customer: () => SettledCustomer, kept: Partial<ResultForm> = {}) {
  const settings = shallowRef<SettingInfo>()
  const order = shallowRef<SettledOrder>()
  const lookStores = shallowRef<Partial<Record<Look, number>>>({})
  const info = shallowRef<SelectionResult>()
  const failed = ref(false)

  const form = reactive(formOf())
  /** The form as the service has it. */
  const stored = shallowRef<ResultForm>()
  const changes = computed(() => (stored.value ? changesIn(form, stored.value) : kept))
  const isChanged = computed(() => Object.keys(changes.value).length > 0)

  const demands = computed((): Demands => {
    const onSlots = (look: Look) => booksOnSlotsIn(look, lookStores.value[look])
    return {
      counts: settings.value?.afterAchievementOn !== 0,
      fineLook: settings.value?.selectLookRefinerDateRequire === 1,
      onSlots: { fineLook: onSlots('fineLook'), designLook: onSlots('designLook') },
    }
  })

  /** No load overtakes a save, and the last save is the one that stays. */
  const saving = inTurn()

  /** Fields that staff have changed stay as they are. */
  async function read() {
    const result = await loadResult(round)
    failed.value = !result
    if (!result) return false
    const own = changes.value
    order.value = result.order
    info.value = result.info
    stored.value = formOf(result.info)
    Object.assign(form, formOf(result.info), own)
    return true
  }

  async function loadAll() {
    failed.value = false
    const [store, arranged] = await Promise.all([refreshSettings(), loadRound(round)])
    if (!store.ok) {
      failed.value = true
      return
    }
    settings.value = readSelectionSettings(store.data)
    if (arranged.ok) {
      const { lookRefinerStoreId, lookDesignerStoreId } = arranged.data.arrangeControlInfo?.orderArrangeControl ?? {}
      lookStores.value = { fineLook: lookRefinerStoreId ?? undefined, designLook: lookDesignerStoreId ?? undefined }
    }
    await read()
  }
  void saving(loadAll)
  /** After money, picks or products have changed. */
  const reload = () => saving(read)
  whenOutdated(reload)

  /** Fields whose change the user is still asked about, as they were: no save of another field takes that along. */
  const inQuestion: Partial<ResultForm> = {}

  /**
   * The result is saved whole, so it is read first: what a colleague has booked meanwhile isn't emptied. Gives the
   * service's words when it was saved.
   */
  async function send(request: (body: object) => Promise<CallResult<unknown>>) {
    if (!(await read()) || halfAppointment(form)) return undefined
    const sent = { ...form, ...inQuestion }
    const { name: customerName, mobile } = customer()
    const { customerId, orderNum } = round
    const about = { ...roundKeyOf(round), customerId, orderNum, customerName, mobile }
    const result = await request({ ...bodyOf(sent, info.value!, demands.value), ...about })
    if (!result.ok) return undefined
    stored.value = sent
    return result.msg || '保存成功'
  }

  /** An appointment whose time is emptied is cancelled at once, if that is meant. */
  async function isLossMeant(field: keyof ResultForm) {
    const was = stored.value
    if (!was) return true
    Object.assign(inQuestion, { [field]: was[field] })
    const isMeant = await mayCancelTimes(timesIn(was), timesIn({ ...was, [field]: form[field] }))
    delete inQuestion[field]
    if (!isMeant) Object.assign(form, { [field]: was[field] })
    return isMeant
  }

  /** When a field is left. While half an appointment is chosen it waits for the other half. */
  async function saveField(field: keyof ResultForm) {
    if (!(await isLossMeant(field))) return
    const missing = demands.value.counts && missingCount(form, field)
    if (missing) return void toast.warning(missing)
    const said = await saving(async () => (isChanged.value && !halfAppointment(form) ? send(saveResult) : undefined))
    if (said) toast.success(said)
  }

  /** Before the sheet is made or the dialog closed. True when the service has all that the form holds. */
  const saveChanges = () =>
    saving(async () => {
      if (!isChanged.value) return true
      const half = halfAppointment(form)
      if (half) toast.warning(half)
      return !half && info.value !== undefined && (await send(saveResult)) !== undefined
    })

  async function finish(completeStatus: number) {
    const said = await saving(() => send((body) => endSelection(body, completeStatus)))
    if (!said) return false
    toast.success(said)
    if (demands.value.counts) lastSettled.set(String(Math.max(Date.now(), Number(lastSettled.get()) + 1 || 0)))
    return true
  }

  return reactive({
    info,
    order,
    lookStores,
    failed,
    form,
    changes,
    isChanged,
    demands,
    showsPrices: computed(() => settings.value?.showProductPrice === 1),
    hidesTotal: computed(() => Number(settings.value?.selectHideOriginalImg) === 1),
    /** For what else is saved of the selection. */
    inTurn: saving,
    reload,
    /** With the store's settings. */
    reloadAll: () => saving(loadAll),
    saveField,
    saveChanges,
    finish,
  })
}
export type Result = ReturnType<typeof useResult>
