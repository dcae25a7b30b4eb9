import { formatDate, period } from '@/core/helpers/dates'
import { isEqual } from '@/core/helpers/isEqual'
import type { CashReportKind } from './cashReport.api'

const monthPattern = 'YYYY-MM'
const yearToDate = () => ({
  start: formatDate(period('year')[0], monthPattern),
  end: formatDate(Date.now(), monthPattern),
})

/** By store and month. */
export const yearReport: CashReportKind = {
  columnType: 45,
  picker: {
    type: 'monthrange',
    valueFormat: monthPattern,
    shortcuts: [
      { text: '本月', value: () => period('month') },
      { text: '今年至今', value: () => [period('year')[0], new Date()] },
    ],
  },
  listPath: '/sorvane/flowReport/getYearList',
  exportPath: '/sorvane/flowReport/exportYearReport',
  usual: yearToDate,
  sent(chosen) {
    const [beginYear, beginMonth] = chosen.start.split('-')
    const [endYear, endMonth] = chosen.end.split('-')
    // the service knows the months of the usual period without a leading zero
    const monthOf = (month?: string) => (isEqual(chosen, yearToDate()) ? String(Number(month)) : month)
    return { beginYear, beginMonth: monthOf(beginMonth), endYear, endMonth: monthOf(endMonth) }
  },
}
