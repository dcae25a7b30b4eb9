import { dayAfter, daysBetween, momentOf, today } from '../kernel/days'
import { ok, route } from '../kernel/endpoint'
import { inGroup, outOfReach } from '../organisation/access'
import { dayCounts } from './places'

/** The days of the month that a sent date lies in. */
export function daysOfMonth(date: unknown) {
  const month = (momentOf(date) || today()).slice(0, 7)
  return daysBetween(`${month}-01`, dayAfter(30, `${month}-01`)).filter((day) => day.startsWith(month))
}

export const dayLoadEndpoints = [
  route<{ date: string; storeId?: number }>('post', 'sorvane/photoControl/list', (call) => {
    const store = inGroup(call, call.body.storeId)
    if (!store) return outOfReach()
    return ok({ today: today(), controls: dayCounts(call, store.id, daysOfMonth(call.body.date)) })
  }),
]
