import { codeTable } from '@/core/blocks'

export const auditStates = codeTable({
  open: { code: 0, text: '未审核', color: 'info' },
  passed: { code: 1, text: '审核通过', color: 'success' },
  rejected: { code: 2, text: '审核拒绝', color: 'danger' },
})

/** An auditor has looked at what it says. Where none ever did, it may have no state at all. */
export const isAudited = ({ auditStatus }: { auditStatus?: number | null }) =>
  auditStates.is(auditStatus, 'passed', 'rejected')
