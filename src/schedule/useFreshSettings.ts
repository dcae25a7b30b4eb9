import { shallowRef } from 'vue'
import { knownSettings, refreshSettings } from '@/common/stores/storeSettings'

/** The store's settings: as they are known, until the service has told them anew. */
export function useFreshSettings() {
  const settings = shallowRef(knownSettings())
  void refreshSettings().then(() => (settings.value = knownSettings()))
  return settings
}
