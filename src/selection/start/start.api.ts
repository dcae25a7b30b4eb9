import type { RoundKey } from '@/common/rounds'
import { keptSettings, knownSettings } from '@/common/stores/storeSettings'
import { callApi, get, mapData, post, erpApi, storeApi } from '@/core/request'

export interface ManagerAccount {
  account: string
  password: string
}

export const checkManager = (form: ManagerAccount) =>
  callApi<{ random: string }>(erpApi, post('/sorvane/selectedFilm/checkStoreManager', form))

/** Succeeds only while the image server is still making the previews of these photos. */
export const loadCompression = ({ orderId, growNum }: RoundKey, source: number) =>
  callApi<unknown>(erpApi, post('/sorvane/picture/showCompressTime', { orderId, status: source, growNum }), {
    quiet: true,
  })

/** Whether the store wants a manager's account before a finished selection is opened again. */
export async function loadReselectRule() {
  const store = await callApi<{ storeSetting?: { validReselect?: number | null } | null } | null>(
    storeApi,
    get('sorvane/store/findStoreById/'),
  )
  const rule = mapData(store, (record) => record?.storeSetting?.validReselect !== 0)
  if (rule.ok) keptSettings.set({ ...knownSettings(), validReselect: Number(rule.data) })
  return rule
}
