import { refreshAudits, startingAudits } from '@/common/reports'
import { signedInUser } from '@/common/session'
import { exportList, useList } from '@/core/blocks'
import { useGridColumns, type ColumnKinds } from '@/core/grid'
import { isEqual } from '@/core/helpers/isEqual'
import { moneyText } from '@/core/helpers/numbers'
import { exportReport, loadReport, type CashQuery, type CashReportKind, type CashRow } from './cashReport.api'

const textOf = (value: unknown) => (Number(value) ? moneyText(value) : '0')
const amount = {
  align: 'right',
  minWidth: 100,
  formatter: ({ cellValue }: { cellValue: unknown }) => textOf(cellValue),
} as const
/** Only of some money the service says by an empty field that there was none. */
const amountIfTold = {
  ...amount,
  formatter: ({ cellValue }: { cellValue: unknown }) => ((cellValue ?? '') === '' ? '' : textOf(cellValue)),
}
const kinds: ColumnKinds<CashRow> = {
  quanKuanAmount: amountIfTold,
  dingJinAmount: amountIfTold,
  weiKuanAmount: amountIfTold,
  depositAmount: amountIfTold,
  depositBackAmount: amountIfTold,
  serviceAmount: amount,
  addPickAmount: amount,
  memberAmount: amount,
  beforeMemberAmount: amount,
  addPickMemberAmount: amount,
  otherPaymentAmountIn: amount,
  otherPaymentAmountOut: amount,
  beforeRefund: amount,
  serviceRefund: amount,
  addPickRefund: amount,
  memberBackAmount: amount,
  otherRefund: amount,
  date: { fixed: 'left', width: 100 },
  storeName: { fixed: 'left', width: 170 },
  memberKakouAmount: { ...amount, fixed: 'right', width: 110 },
  remark: {
    ...amount,
    formatter: ({ row }) => textOf(Number(row.beforeMemberAmount ?? 0) + Number(row.addPickMemberAmount ?? 0)),
  },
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

  /** What was chosen meanwhile stays. */
  async function readSettings() {
    const known = startingAudits()
    const result = await refreshAudits()
    if (isEqual(query.audits, known)) query.audits = startingAudits()
    return result
  }

  async function reset() {
    await refreshAudits()
    await list.reset()
  }

  /** A range loads at once; without one the report is about the usual period. */
  function takePeriod() {
    if (!query.period.start) query.period = kind.usual()
    return list.search()
  }

  const exportFile = () => exportList({ kind: 'address', list, send: (asked) => exportReport(kind, asked) })

  return { list, columns, reset, takePeriod, exportFile }
}
