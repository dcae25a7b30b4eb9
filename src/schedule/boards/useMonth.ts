import { computed, reactive } from 'vue'
import { isDay } from '@/common/slots'
import { useLoaded } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { today } from '@/core/helpers/dates'
import type { CallResult } from '@/core/request'
import { loadMonth, type MonthQuery } from './board.api'

function refuseDate(): CallResult<never> {
  toast.warning('日期格式不正确')
  return { ok: false, why: 'refused', msg: '' }
}

/** The counts of a month, day by day. It loads anew when the query names another month, or other details. */
export function useMonth(query: () => MonthQuery) {
  const loaded = useLoaded(async () => (isDay(query().day) ? loadMonth(query()) : refuseDate()), {
    about: () => ({ ...query(), day: query().day.slice(0, 7) }),
  })
  const dayOf = (dateStr: string | null) => (dateStr ?? '').replace(/[年月]/g, '-').replace('日', '')

  return reactive({
    /** By "2026-03-08". */
    days: computed(() => new Map(loaded.record?.controls?.map((day) => [dayOf(day.dateStr), day]))),
    /** The server's, once it has answered. */
    today: computed((known?: string) => loaded.record?.today ?? known ?? today()),
    loading: computed(() => loaded.loading),
    failed: computed(() => loaded.failed),
    reload: loaded.reload,
    refresh: loaded.refresh,
  })
}

export type Month = ReturnType<typeof useMonth>
