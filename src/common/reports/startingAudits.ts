import { knownSettings, refreshSettings } from '@/common/stores/storeSettings'
import { unlessRefused } from '@/core/request'

/** The audit states that a report begins with, as the store has set them; none stands for all. */
export function startingAudits() {
  const { defaultAuditStatus = -1 } = knownSettings()
  return defaultAuditStatus < 0 ? [] : [defaultAuditStatus]
}

/**
 * Brings them up to date before a report begins: another computer may have set them. Where the settings are refused, it
 * begins with those that are known.
 */
export const refreshAudits = async () => unlessRefused(await refreshSettings())
