import { dayPattern, formatDate, period, rangeShortcuts, today } from '@/core/helpers/dates'
import type { CashReportKind } from './cashReport.api'

/** By day, of all chosen stores together. */
export const monthReport: CashReportKind = {
  columnType: 43,
  picker: { type: 'daterange', valueFormat: dayPattern, shortcuts: rangeShortcuts() },
  listPath: '/sorvane/flowReport/getMonthList',
  exportPath: '/sorvane/flowReport/exportMonthReport',
  usual: () => ({ start: formatDate(period('month')[0]), end: today() }),
  sent: ({ start, end }) => ({ beginTime: start, endTime: end }),
}
