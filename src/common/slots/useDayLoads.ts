import { computed, ref, shallowRef, watch } from 'vue'
import { useLatest } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { formatDate } from '@/core/helpers/dates'
import { readServerClock, serverNow } from '../serverNow'
import { loadDayLoads, type DayLoad } from './booking.api'
import { disablePastDays } from './pastDays'

export const isDay = (text: string | null | undefined): text is string =>
  /^2\d{3}-(0[1-9]|1[0-2])-(0[1-9]|[12]\d|3[01])$/.test(text ?? '')

/** The schedule of a month, day by day, and the server's clock by which days have passed. */
export function useDayLoads(storeId: () => number | undefined) {
  const serverTime = ref(serverNow().getTime())
  async function readClock() {
    serverTime.value = (await readServerClock()).getTime()
  }

  const days = shallowRef(new Map<string, DayLoad>())
  watch(storeId, () => (days.value = new Map()))
  const latest = useLatest()
  async function load(day: string) {
    if (!isDay(day)) return void toast.warning('日期格式不正确')
    const result = await latest(loadDayLoads(day, storeId()))
    if (result?.ok) days.value = new Map(result.data?.controls?.map((load) => [load.dateStr, load]))
  }

  return {
    today: computed(() => formatDate(serverTime.value)),
    readClock,
    days,
    load,
    isPast: computed(() => disablePastDays(serverTime.value)),
  }
}
