import { computed, reactive } from 'vue'
import { isDay } from '@/common/booking'
import { useList } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { today } from '@/core/helpers/dates'
import { mapData, type CallResult } from '@/core/request'
import { loadMonth, type MonthQuery } from './board.api'

function refuseDate(): CallResult<never> {
  toast.warning('日期格式不正确')
  return { ok: false, why: 'refused', msg: '' }
}

/** The counts of a month, day by day. It loads anew when the query names another month, or other details. */
export function useMonth(query: () => MonthQuery) {
  const replies = useList(
    async () => mapData(isDay(query().day) ? await loadMonth(query()) : refuseDate(), (reply) => [reply]),
    { about: () => ({ ...query(), day: query().day.slice(0, 7) }) },
  )
  const dayOf = (dateStr: string | null) => (dateStr ?? '').replace(/[年月]/g, '-').replace('日', '')

  return reactive({
    /** By "2026-03-08". */
    days: computed(() => new Map(replies.rows[0]?.controls?.map((day) => [dayOf(day.dateStr), day]))),
    /** The server's, once it has answered. */
    today: computed((known?: string) => replies.rows[0]?.today ?? known ?? today()),
    loading: computed(() => replies.loading),
    failed: computed(() => replies.failed),
    reload: replies.reload,
    refresh: replies.refresh,
  })
}

export type Month = ReturnType<typeof useMonth>
