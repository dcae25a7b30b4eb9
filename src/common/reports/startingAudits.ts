import { knownSettings } from '@/common/stores/storeSettings'

/** The audit states that a report begins with, as the store has set them; none stands for all. */
export function startingAudits() {
  const { defaultAuditStatus = -1 } = knownSettings()
  return defaultAuditStatus < 0 ? [] : [defaultAuditStatus]
}
