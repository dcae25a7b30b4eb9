import { codeTable } from '@/core/blocks'

export const audit = { open: 0, passed: 1, rejected: 2 } as const
export const auditStates = codeTable([
  { code: audit.open, text: '未审核', color: 'info' },
  { code: audit.passed, text: '审核通过', color: 'success' },
  { code: audit.rejected, text: '审核拒绝', color: 'danger' },
])

/** In the journal a flow is written in the colour of its audit: `:row-style="auditStyle"`. */
export const auditStyle = ({ auditStatus }: { auditStatus?: number | null }) => ({
  color: Number(auditStatus ?? audit.open) === audit.passed ? 'var(--flow-passed)' : 'var(--flow-open)',
})
