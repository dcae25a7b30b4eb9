import { ref } from 'vue'
import { printerNames, usePrinters } from '@/common/printing/printers'
import {
  editedSettings,
  firstSettings,
  keptSettings,
  loadStoreSettings,
  readSettings,
  type SettingInfo,
} from '@/common/stores/storeSettings'
import { sendChange, takeInChanges, useLatest } from '@/core/blocks'
import { copyOf } from '@/core/helpers/copyOf'
import { mapData } from '@/core/request'
import { mayLeaveWork, reloadAsAgreed, useUnsavedWork } from '@/core/unsavedWork'
import { printerPage, settingWords, type SettingsForm } from './settingPages'
import { saveStoreSettings } from './storeSettings.api'

const formOf = (settings: SettingInfo): SettingsForm => ({
  ...editedSettings(settings),
  salesPerformanceIncludes: settings.reportSaleReceivableList && settings.reportSaleReceivableList.map(String),
  autoPushYun: (settings.autoPushYuns ?? []).map(String),
})

/** Loads the store's settings for the whole client, and edits them. */
export function useStoreSettings() {
  const visible = ref(false)
  const loading = ref(false)
  /** The settings as last loaded; nothing can be saved before the first load. */
  const record = ref<SettingInfo>()
  const form = ref<SettingsForm>({
    ...firstSettings(),
    salesPerformanceIncludes: ['1', '2', '3', '4'],
    autoPushYun: [],
  })
  const latest = useLatest()
  /** The form before the user touched it. */
  let was = copyOf(form.value)
  const ownWork = useUnsavedWork(() => visible.value && JSON.stringify(form.value) !== JSON.stringify(was))

  async function reload() {
    loading.value = true
    const result = await latest(loadStoreSettings())
    if (!result) return
    loading.value = false
    if (!result.ok) return
    record.value = readSettings(result.data)
    keptSettings.set(record.value)
    fillForm(record.value)
  }
  void reload()

  function fillForm(settings: SettingInfo) {
    form.value = formOf(settings)
    was = copyOf(form.value)
  }

  function open() {
    if (record.value) fillForm(record.value) // without what was closed unsaved
    visible.value = true
    return reload()
  }

  async function save() {
    if (!(await mayLeaveWork({ except: ownWork }))) return
    const taken = await takeInChanges({
      ...settingWords,
      was,
      mine: copyOf(form.value),
      read: async () => mapData(await loadStoreSettings(), (sent) => formOf(readSettings(sent))),
    })
    if (!taken) return
    was = taken.was
    form.value = taken.mine
    if (!(await sendChange(saveStoreSettings(form.value))).ok) return
    visible.value = false
    keptSettings.set({ ...record.value, ...editedSettings(form.value) })
    // every screen starts again from the new settings
    setTimeout(reloadAsAgreed, 200)
  }

  const printers = ref<string[]>([])
  const { offerPrintService } = usePrinters()
  async function preparePage(page: unknown) {
    if (page !== printerPage) return
    const names = await printerNames()
    printers.value = names ?? []
    if (!names && visible.value) await offerPrintService()
  }

  return {
    visible,
    loading,
    record,
    form,
    reload,
    open,
    save,
    printers,
    preparePage,
    ownWork,
  }
}
