import { callApi, post, requestStoreApi } from '@/core/request'
import { editedSettings } from '@/common/stores/storeSettings'
import type { SettingsForm } from './settingPages'

export function saveStoreSettings(form: SettingsForm) {
  const { salesPerformanceIncludes, autoPushYun } = form
  const data = {
    ...editedSettings(form),
    reportSaleReceivableList: salesPerformanceIncludes,
    autoPushYun: autoPushYun.join(','),
  }
  return callApi(requestStoreApi, post('sorvane/store/setting/saveSettingInfo', data))
}
