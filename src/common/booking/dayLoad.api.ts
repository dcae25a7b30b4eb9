import { callApi, post, requestErpApi } from '@/core/request'

/** How full the store's schedule is on a day: booked and possible appointments of each kind. */
export interface DayLoad {
  dateStr: string
  photoCount: number
  photoTotal: number
  aiYingCount: number
  aiYingTotal: number
  selectCount: number
  selectTotal: number
  lookRefinerCount: number
  lookRefinerTotal: number
  lookDesignCount: number
  lookDesignTotal: number
}

/** The days of the month that `day` lies in. */
export const loadDayLoads = (day: string) =>
  callApi<{ controls: DayLoad[] }>(requestErpApi, post('/sorvane/photoControl/list', { date: `${day} 12:12:12` }))
