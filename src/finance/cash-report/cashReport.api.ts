import { erpApi } from '@/common/apis'
import type { MoneySums } from '@/common/money'
import type { RangeShortcut } from '@/core/helpers/dates'
import type { ReportedAmount } from '@facts/columns/cashReports'

/** What came in and went out in a month or on a day. */
export interface CashRow extends Partial<Record<ReportedAmount | 'memberAmount', number | string | null>> {
  id: string
  date: string
  storeName: string
  /** Under this name the month report shows all that was paid onto cards. */
  remark?: unknown
}

export interface CashQuery {
  /** "2026-03" in the year report. */
  period: { start: string; end: string }
  audits: number[]
  clerkIds: number[]
  storeGroupIds: number[]
}

type CashReply = MoneySums & { list: CashRow[] | null }

/** What the reports by month and by day differ in. */
export interface CashReportKind {
  columnType: number
  /** Of the range picker. */
  picker: { type: 'monthrange' | 'daterange'; valueFormat: string; shortcuts: RangeShortcut[] }
  listPath: string
  exportPath: string
  /** The period that a report begins with. */
  usual: () => CashQuery['period']
  /** As the service takes it. */
  sent: (period: CashQuery['period']) => object
}

const bodyOf = ({ sent }: CashReportKind, { period, audits, clerkIds, storeGroupIds }: CashQuery) => ({
  ...sent(period),
  auditStatuss: audits,
  clerkIds,
  storeGroupIds,
})

export const loadReport = (kind: CashReportKind, query: CashQuery) =>
  erpApi.post<CashReply | null>(kind.listPath, bodyOf(kind, query), { fields: { id: 'text' } })

/** Answers with the file's address. */
export const exportReport = (kind: CashReportKind, query: CashQuery) =>
  erpApi.post<string>(kind.exportPath, bodyOf(kind, query))
