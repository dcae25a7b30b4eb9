import { ref } from 'vue'
import { useLatest } from '@/core/blocks'
import { printerNames } from '@/common/printing/printService'
import {
  editedSettings,
  firstSettings,
  loadStoreSettings,
  readSettings,
  type SettingInfo,
} from '@/common/stores/storeSettings'
import { localStore } from '@/core/storage'
import { printerPage, type SettingsForm } from './settingPages'
import { saveSettingInfo } from './storeSettings.api'

const texts = (list: unknown[] | null = []) => (list ?? []).map(String)

/** Loads the store's settings for the whole client, and edits them. */
export function useStoreSettings() {
  const visible = ref(false)
  const loading = ref(false)
  const saving = ref(false)
  /** The settings as last loaded; nothing can be saved before the first load. */
  const record = ref<SettingInfo>()
  const form = ref<SettingsForm>({
    ...firstSettings(),
    salesPerformanceIncludes: ['1', '2', '3', '4'],
    autoPushYun: [],
  })
  const latest = useLatest()

  async function handleitemlist() {
    loading.value = true
    const result = await latest(loadStoreSettings())
    if (!result) return
    loading.value = false
    if (!result.ok) return
    record.value = readSettings(result.data)
    localStore.set('settingInfo', record.value)
    fillForm(record.value)
  }
  void handleitemlist()

  function fillForm(settings: SettingInfo) {
    form.value = {
      ...editedSettings(settings),
      salesPerformanceIncludes: texts(settings.reportSaleReceivableList),
      autoPushYun: texts(settings.autoPushYuns),
    }
  }

  function changeInfo() {
    if (record.value) fillForm(record.value) // without what was closed unsaved
    visible.value = true
    return handleitemlist()
  }

  async function customConfirm() {
    saving.value = true
    const result = await saveSettingInfo(form.value)
    saving.value = false
    if (!result.ok) return
    visible.value = false
    localStore.set('settingInfo', { ...record.value, ...editedSettings(form.value) })
    // every screen starts again from the new settings
    setTimeout(() => location.reload(), 200)
  }

  const lodopNameList = ref<string[]>([])
  const downPrintDialog = ref(false)
  async function handleClickUserInfo(page: unknown) {
    if (page !== printerPage) return
    const names = await printerNames()
    lodopNameList.value = names ?? []
    downPrintDialog.value = !names
  }

  return {
    visible,
    loading,
    saving,
    record,
    form,
    handleitemlist,
    changeInfo,
    customConfirm,
    lodopNameList,
    downPrintDialog,
    handleClickUserInfo,
  }
}
