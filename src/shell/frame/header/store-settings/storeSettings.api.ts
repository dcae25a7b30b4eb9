import { storeApi } from '@/common/apis'
import { editedSettings } from '@/common/stores/storeSettings'
import type { SettingsForm } from './settingPages'

export function saveStoreSettings(form: SettingsForm) {
  const { salesPerformanceIncludes, autoPushYun } = form
  const data = {
    ...editedSettings(form),
    reportSaleReceivableList: salesPerformanceIncludes,
    autoPushYun: autoPushYun.join(','),
  }
  return storeApi.post('sorvane/store/setting/saveSettingInfo', data)
}
