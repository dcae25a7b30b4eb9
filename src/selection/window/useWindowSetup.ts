import { useEventListener, useTitle } from '@vueuse/core'
import { onScopeDispose, shallowRef } from 'vue'
import { userInfo } from '@/common/session'
import { firstSettings, loadStoreSettings, type StoreSettings } from '@/common/stores/storeSettings'
import { localText } from '@/core/storage'
import { readSelectionSettings } from '../selectionSettings'
import type { WindowAddress } from './address'
import { loadCustomer } from './selection.api'

/** The `arrangeNum` of the open selection window. */
const openArrangement = localText('arrange')

/** What the window needs beside its photos. Each has a value that holds until, or unless, an answer comes. */
export function useWindowSetup({ arrangeNum, customerId, mobile }: WindowAddress) {
  const title = `${userInfo()?.storeName ?? ''}-选片系统`
  useTitle(title)

  const settings = shallowRef<StoreSettings>({ ...firstSettings(), showSelectBall: 0 })
  void loadStoreSettings().then((result) => {
    if (result.ok) settings.value = readSelectionSettings(result.data)
  })

  const customer = shallowRef({ name: '', mobile })
  void loadCustomer(customerId).then((result) => {
    if (result.ok && result.data && !Array.isArray(result.data)) customer.value = result.data
  })

  const signOff = () => void (openArrangement.get() === arrangeNum && openArrangement.remove())
  openArrangement.set(arrangeNum)
  useEventListener('pagehide', signOff)
  onScopeDispose(signOff)

  return { title, settings, customer, signOff }
}
