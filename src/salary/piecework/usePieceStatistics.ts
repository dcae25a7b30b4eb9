import { computed, ref } from 'vue'
import { exportList, useList, useToday } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { formatDate, period, periods } from '@/core/helpers/dates'
import { omit } from '@/core/helpers/omit'
import { isNumeric } from '@/payments'
import { blankQuery, exportPieces, firstMonth, loadPieces, ownEntry, views, type View } from './piecework.api'

const monthText = (offset: number) => formatDate(period('month', offset)[0], 'YYYY-MM')
/** To press in place of choosing months. */
export const monthChips = [
  { id: -1, name: periods.lastMonth.text },
  { id: 0, name: periods.month.text },
]
const tooEarly = '计件提成数据统计从2022年8月份开始'

/** What staff have done and get by the piece: day by day, or person by person. */
export function usePieceStatistics() {
  const view = ref<View>('byDay')
  const usualPeriod = () =>
    view.value === 'byDay' ? { start: '', end: '' } : { start: monthText(0), end: monthText(0) }

  const list = useList((query) => loadPieces(view.value, query), {
    defaults: () => ({ ...blankQuery(), ...usualPeriod() }),
    about: () => view.value,
  })

  /** The types of service and package stay. */
  function choose(chosen: View) {
    view.value = chosen
    Object.assign(list.query, { staff: [ownEntry()], ...usualPeriod() })
    return list.reload()
  }

  function showMonth(offset: number) {
    const month = monthText(offset)
    if (month < firstMonth) return void toast.warning(tooEarly)
    Object.assign(list.query, { start: month, end: month })
    return list.search()
  }

  const day = useToday()
  const shownMonth = computed(() => {
    void day.value // 本月 may be another one by now
    const { start, end } = list.query
    return monthChips.find(({ id }) => [start, end].every((month) => month === monthText(id)))?.id
  })

  /** Every number of the rows, added up, whatever form the service gives it. */
  const sums = computed(() => {
    const totals: Record<string, number> = {}
    const counts = list.rows.flatMap((row) => Object.entries(omit(row, views[view.value].first.field)))
    for (const [field, value] of counts)
      if (isNumeric(value)) totals[field] = Math.round(((totals[field] ?? 0) + Number(value)) * 100) / 100
    return totals
  })

  return {
    view,
    list,
    sums,
    choose,
    showMonth,
    shownMonth,
    exportAll: () => exportList({ kind: 'address', list, send: (query) => exportPieces(view.value, query) }),
  }
}
