import { erpApi, storeApi } from '@/common/apis'
import { keptSettings, knownSettings } from '@/common/stores/storeSettings'
import { mapData } from '@/core/request'

export interface ManagerAccount {
  account: string
  password: string
}

export const checkManager = (form: ManagerAccount) =>
  erpApi.post<{ random: string }>('/sorvane/selectedFilm/checkStoreManager', form)

/** Whether the store wants a manager's account before a finished selection is opened again. */
export async function loadReselectRule() {
  const store = await storeApi.get<{ storeSetting?: { validReselect?: number | null } | null } | null>(
    'sorvane/store/findStoreById/',
  )
  const rule = mapData(store, (record) => record?.storeSetting?.validReselect !== 0)
  if (rule.ok) keptSettings.set({ ...knownSettings(), validReselect: Number(rule.data) })
  return rule
}
