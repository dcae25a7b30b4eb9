import { erpApi } from '@/common/apis'
import { idsByLevel, onlyToday, sentDays, startingAudits } from '@/common/reports'
import { signedInUser } from '@/common/session'
import { codeTable, type CodeOf, type PageRequest } from '@/core/blocks'
import type { SortOrder } from '@/core/grid'
import { mapData } from '@/core/request'
import { isNumeric } from '@/payments'
import { sentKind } from '../collectionKinds'
import type { JournalTotals } from '../journal.api'

export const columnType = 26

export const blankQuery = (groupIds: number[] = []) => ({
  refeQuery: '',
  /** Among these, which the heading of the stores narrows. */
  storeIds: groupIds,
  storeGroupIds: [signedInUser().storeId],
  period: onlyToday(),
  kind: '',
  capitalType: '',
  payMethodIds: [] as string[],
  auditStatuss: startingAudits(),
  clerkIds: [] as number[],
  saleIds: [] as number[],
  payee: [] as number[],
  auditor: [] as number[],
  categories: [] as number[][],
  businessIds: [] as number[],
  serviceTypeIds: [] as number[],
  sort: [] as SortOrder,
})
export type AuditQuery = ReturnType<typeof blankQuery>
type SentQuery = AuditQuery & Partial<PageRequest>

/** A query as the journal's calls take it. */
export function bodyOf(query: SentQuery) {
  const { period, kind, categories, payee, auditor, storeIds, ...fields } = query
  const [categoryIds, categoryIds2, categoryIds3] = idsByLevel(categories)
  return {
    ...fields,
    storeIds: storeIds.length ? storeIds : fields.storeGroupIds,
    ...sentDays(period),
    ...sentKind(kind),
    payeeId: payee.at(-1) ?? '',
    auditId: auditor.at(-1) ?? '',
    categoryIds,
    categoryIds2,
    categoryIds3,
    isUpdate: 1,
    columnType,
  }
}

interface MethodTotal {
  payMethod: string
  /** One of the `directions`. */
  type: number
  /** Undefined where the service tells none by a name that is known. */
  amount?: number | string
}

/** The amount may have any name: it is the one figure beside the direction. */
function withAmount({ payMethod, type, ...others }: MethodTotal): MethodTotal {
  const figures = Object.entries(others).filter(([name, value]) => !/id$/i.test(name) && isNumeric(value))
  return { payMethod, type, amount: others.amount ?? (figures.length === 1 ? figures[0]![1] : undefined) }
}

export const loadTotals = async (query: SentQuery) =>
  mapData(
    await erpApi.post<{ title: JournalTotals | null } | null>('/sorvane/flowReport/getReportTitle', bodyOf(query)),
    (reply) => reply?.title ?? {},
  )

export const loadMethods = async (query: SentQuery) =>
  mapData(
    await erpApi.post<{ payMethods: MethodTotal[] | null } | null>(
      '/sorvane/flowReport/getReportMethod',
      bodyOf(query),
    ),
    (reply) => (reply?.payMethods ?? []).map(withAmount),
  )

export interface AuditRecord {
  id: number
  auditStatus: number
  auditRemark?: string | null
  clerkName: string
  auditTime: string
}

export const loadAudits = (flowId: number) =>
  erpApi.post<AuditRecord[] | null>('sorvane/flowReport/getAuditList', { flowId })

export const verdicts = codeTable({
  passed: { code: '1', text: '审核通过' },
  rejected: { code: '2', text: '审核拒绝' },
})
/** Goes in place of a verdict: a number, where those are texts. */
export const takenBack = 0

export interface Verdict {
  auditStatus: CodeOf<typeof verdicts> | typeof takenBack
  auditRemark: string
}

export const auditFlow = ({ id, growNum }: { id: number; growNum?: number | null }, verdict: Verdict) =>
  erpApi.post('/sorvane/flowReport/auditFlow', { id, growNum, ...verdict })

export const auditFlows = (flowIds: number[], verdict: Verdict) =>
  erpApi.post('/sorvane/flowReport/auditFlows', { flowIds, ...verdict })
