import { codeTable } from '@/core/blocks'
import * as codes from '@facts/money'

export const auditStates = codeTable(codes.auditStates, {
  open: { text: '未审核', color: 'info' },
  passed: { text: '审核通过', color: 'success' },
  rejected: { text: '审核拒绝', color: 'danger' },
})

/** An auditor has looked at what it says. Where none ever did, it may have no state at all. */
export const isAudited = ({ auditStatus }: { auditStatus?: number | null }) =>
  auditStates.is(auditStatus, 'passed', 'rejected')
