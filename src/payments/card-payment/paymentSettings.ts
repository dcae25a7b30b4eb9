import { keptSettings, knownSettings, loadStoreSettings } from '@/common/stores/storeSettings'

/**
 * Read at each use, since another window may change it. A store that hasn't said is asked for a code where a card is chosen,
 * which has a holder, and for none where any other payment is saved.
 */
export const needsTextCode = (isCardChoice = false) =>
  Number(knownSettings().isMobileCode ?? (isCardChoice ? 0 : 1)) === 0

/** For whatever opens to take money: brings the rule of the text code up to date, and tells what else bears on flows. */
export async function readPaymentSettings() {
  const result = await loadStoreSettings()
  const settings = result.ok ? result.data : undefined
  const { isMobileCode } = settings ?? {}
  if (isMobileCode !== undefined && isMobileCode !== null) keptSettings.set({ ...knownSettings(), isMobileCode })
  return { mayDeleteAudited: settings?.allowDelAuditPass === 1 }
}
