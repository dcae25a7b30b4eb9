import { createHash } from 'node:crypto'
import type { DayLoad } from '../../src/common/booking/dayLoad.api'
import { ok, route } from '../kernel/endpoint'
import { momentText } from '../kernel/moments'

const day = 24 * 60 * 60 * 1000

/** Of each kind, how many appointments a day of the week has room for, from Sunday to Saturday. */
const room = {
  photo: [12, 6, 6, 6, 6, 8, 12],
  aiYing: [3, 2, 2, 2, 2, 2, 3],
  select: [10, 6, 6, 6, 6, 8, 10],
  lookRefiner: [6, 4, 4, 4, 4, 4, 6],
  lookDesign: [6, 4, 4, 4, 4, 4, 6],
}

/** Days fill up as they come near; the same day always shows the same load. */
function loadOf(date: Date, storeId: number): DayLoad {
  const dateStr = momentText(date).slice(0, 10)
  const daysAhead = (date.getTime() - Date.now()) / day
  const nearness = Math.min(1, Math.max(0.1, 1 - daysAhead / 45))
  const counts = Object.entries(room).map(([kind, places]) => {
    const [chance = 0] = createHash('md5').update(`${storeId}-${dateStr}-${kind}`).digest()
    const total = places[date.getDay()]!
    return { [`${kind}Count`]: Math.round(total * nearness * (0.5 + chance / 510)), [`${kind}Total`]: total }
  })
  return Object.assign({ dateStr }, ...counts) as DayLoad
}

export const dayLoadEndpoints = [
  route<{ date: string; storeId?: number }>('post', 'sorvane/photoControl/list', ({ body, store }) => {
    const [year, month] = body.date.split('-').map(Number) as [number, number]
    const length = new Date(year, month, 0).getDate()
    const days = Array.from({ length }, (_, index) => new Date(year, month - 1, index + 1, 12))
    return ok({
      today: momentText().slice(0, 10),
      controls: days.map((date) => loadOf(date, Number(body.storeId) || store.id)),
    })
  }),
]
