import { auditStates } from '@/common/money'

/** A flow is written in the colour of its audit: `:row-style="auditStyle"`. */
export const auditStyle = ({ auditStatus }: { auditStatus?: number | null }) => ({
  color: auditStates.is(auditStatus, 'passed') ? 'var(--flow-passed)' : 'var(--flow-open)',
})
