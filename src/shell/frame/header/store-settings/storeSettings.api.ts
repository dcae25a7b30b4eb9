import { editedSettings } from '@/common/stores/storeSettings'
import { callApi, post, storeApi } from '@/core/request'
import type { SettingsForm } from './settingPages'

export function saveStoreSettings(form: SettingsForm) {
  const { salesPerformanceIncludes, autoPushYun } = form
  const data = {
    ...editedSettings(form),
    reportSaleReceivableList: salesPerformanceIncludes,
    autoPushYun: autoPushYun.join(','),
  }
  return callApi(storeApi, post('sorvane/store/setting/saveSettingInfo', data))
}
