import { keptSettings, knownSettings, loadStoreSettings } from '@/common/stores/storeSettings'

/** Read at each use, since another window may change it. In doubt the code is asked for. */
export const needsTextCode = () => Number(knownSettings().isMobileCode ?? 0) === 0

/** For whatever opens to take money: brings the rule of the text code up to date, and tells what else bears on flows. */
export async function readPaymentSettings() {
  const result = await loadStoreSettings()
  const settings = result.ok ? result.data : undefined
  if (settings) keptSettings.set({ ...knownSettings(), isMobileCode: settings.isMobileCode })
  return { mayDeleteAudited: settings?.allowDelAuditPass === 1 }
}
