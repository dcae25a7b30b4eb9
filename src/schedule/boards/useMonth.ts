import { computed, reactive } from 'vue'
import { isDay } from '@/common/slots'
import { useLoaded } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { today } from '@/core/helpers/dates'
import type { CallResult } from '@/core/request'
import { loadBreakdowns, loadMonth, type BoardDay, type MonthQuery } from './board.api'

function refuseDate(): CallResult<never> {
  toast.warning('日期格式不正确')
  return { ok: false, why: 'refused', msg: '' }
}

const dayOf = (dateStr: string | null) => (dateStr ?? '').replace(/[年月]/g, '-').replace('日', '')
const byDay = <Day extends Pick<BoardDay, 'dateStr'>>(days: Day[] | null | undefined) =>
  new Map(days?.map((day) => [dayOf(day.dateStr), day]))

interface MonthView extends MonthQuery {
  /** With the slots of each day. */
  isDetailed?: boolean
}

/** The counts of a month, day by day. It loads anew when the query names another month, or other details. */
export function useMonth(query: () => MonthView) {
  function monthOf({ day, storeId }: MonthQuery) {
    return { storeId, month: day.slice(0, 7) }
  }
  const loaded = useLoaded(async () => (isDay(query().day) ? loadMonth(query()) : refuseDate()), {
    about: () => monthOf(query()),
  })
  // it tells of nothing but the slots
  const details = useLoaded(() => loadBreakdowns(query()), {
    about: () => ({ ...monthOf(query()), searchType: query().searchType }),
    when: () => query().isDetailed && isDay(query().day),
  })

  const breakdowns = computed(() => byDay(query().isDetailed ? details.record?.controls : undefined))
  const days = computed(() => {
    const counted = byDay(loaded.record?.controls)
    return new Map(
      [...counted].map(([day, load]) => [day, { ...load, schedules: breakdowns.value.get(day)?.schedules }]),
    )
  })
  const both = (load: 'reload' | 'refresh') => () =>
    Promise.all([loaded[load](), query().isDetailed && details[load]()])

  return reactive({
    /** By "2026-03-08". */
    days,
    /** The server's, once it has answered. */
    today: computed((known?: string) => loaded.record?.today ?? known ?? today()),
    loading: computed(() => loaded.loading),
    failed: computed(() => loaded.failed),
    reload: both('reload'),
    refresh: both('refresh'),
  })
}

export type Month = ReturnType<typeof useMonth>
