import { startingAudits } from '@/common/reports'
import { refreshSettings } from '@/common/stores/storeSettings'
import { exportList, useList, useShownAgain } from '@/core/blocks'
import { useGridColumns, type ColumnKinds } from '@/core/grid'
import { isEqual } from '@/core/helpers/isEqual'
import { moneyText } from '@/core/helpers/numbers'
import { whileBusy } from '@/core/presses'
import type { CallResult } from '@/core/request'
import { signedInUser } from '@/core/session'
import {
  amountFields,
  exportReport,
  loadReport,
  type CashQuery,
  type CashReportKind,
  type CashRow,
} from './cashReport.api'

const amount = {
  align: 'right',
  minWidth: 100,
  formatter: ({ cellValue }: { cellValue: unknown }) => (Number(cellValue) ? moneyText(cellValue) : '0'),
} as const
const kinds: ColumnKinds<CashRow> = {
  ...Object.fromEntries(amountFields.map((field) => [field, amount])),
  date: { fixed: 'left', width: 100 },
  storeName: { fixed: 'left', width: 170 },
  memberKakouAmount: { ...amount, fixed: 'right', width: 110 },
}

/** The money of a period, row by row and in all. */
export function useCashReport(kind: CashReportKind) {
  const list = useList((query) => loadReport(kind, query), {
    defaults: (): CashQuery => ({
      period: kind.usual(),
      audits: startingAudits(),
      clerkIds: [],
      storeGroupIds: [signedInUser().storeId],
    }),
    ready: readSettings,
  })
  const { query } = list
  const columns = useGridColumns<CashRow>({ columnType: kind.columnType, kinds, last: [] })
  useShownAgain(list.refresh)

  /**
   * Another computer may have set with which audits a report begins; what was chosen meanwhile stays. Where the settings
   * are refused, the report begins with those that are known.
   */
  async function readSettings(): Promise<CallResult<unknown>> {
    const known = startingAudits()
    const result = await refreshSettings()
    if (isEqual(query.audits, known)) query.audits = startingAudits()
    const isRefused = !result.ok && result.why === 'refused'
    return isRefused ? { ok: true, data: null, msg: '' } : result
  }

  async function reset() {
    await refreshSettings()
    await list.reset()
  }

  /** A range loads at once; without one the report is about the usual period. */
  function takePeriod() {
    if (!query.period.start) query.period = kind.usual()
    return list.search()
  }

  const exportFile = () =>
    whileBusy(() => exportList({ kind: 'address', send: () => exportReport(kind, list.searched ?? query) }))

  return { list, columns, reset, takePeriod, exportFile }
}
