import { scheduleTypes } from '../../../facts/schedule'
import { boardPages } from '../../common/callers'
import { inGroup, outOfReach } from '../../common/organisation/access'
import { bookingsOn, dayCounts, placesOf, slotOf, slotsOn, unplacedIn } from '../../common/schedule/places'
import { dayAfter, dayOf, daysBetween, momentOf, today, weekdayOf } from '../../kernel/days'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { sumOf } from '../../kernel/money'
import type { Studio } from '../../kernel/records'

const { photo, select, aiYing, lookDesign, lookRefiner } = scheduleTypes

/** The days of the month that a sent date lies in. */
export function daysOfMonth(date: unknown) {
  const month = (momentOf(date) || today()).slice(0, 7)
  return daysBetween(`${month}-01`, dayAfter(30, `${month}-01`)).filter((day) => day.startsWith(month))
}

/** "星期一" */
export const weekdayText = (day: string) => `星期${'一二三四五六日'[Number(weekdayOf(day)) - 1]}`

const lunarCalendar = new Intl.DateTimeFormat('zh-CN-u-ca-chinese', { dateStyle: 'long' })
/** "冬月十八" */
const lunarText = (day: string) =>
  lunarCalendar
    .format(new Date(`${day}T12:00`))
    .split('年')[1]!
    .replace('十一月', '冬月')

/** By the `searchType` of the detailed month. */
const detailedTypes: Record<string, number> = { 0: photo, 1: select, 2: lookDesign, 3: aiYing, 6: lookRefiner }

function breakdownOf(studio: Studio, storeId: number, type: number, day: string) {
  const bookings = bookingsOn(studio, storeId, day).filter((one) => one.type === type)
  const slots = slotsOn(studio, storeId, type, day)
  const inners = slots.map((slot) => ({
    serviceTime: `${slot.serviceStartTime}-${slot.serviceEndTime}`,
    useNum: slot.useCapacity,
    totalNum: slot.maximumCapacity,
    unScheduleNum: unplacedIn(bookings.filter((booking) => slotOf(slots, booking) === slot)),
  }))
  return {
    type,
    useNum: placesOf(bookings),
    totalNum: sumOf(inners, ({ totalNum }) => totalNum),
    unScheduleNum: unplacedIn(bookings),
    inners,
  }
}

interface MonthQuery {
  date: string
  storeId?: number
  searchType?: string | number
}

function monthReply(call: Call<MonthQuery>, detailed?: number[]) {
  const store = inGroup(call, call.body.storeId)
  if (!store) return outOfReach()
  const pins = call.collection('dayPins').where({ storeId: store.id })
  const controls = dayCounts(call, store.id, daysOfMonth(call.body.date)).map((day) => ({
    ...day,
    designCount: day.lookDesignCount,
    nongli: lunarText(day.dateStr),
    markContent: pins.find(({ dayStr }) => dayStr === day.dateStr)?.content ?? '',
    schedules: detailed?.map((type) => breakdownOf(call, store.id, type, day.dateStr)),
  }))
  return ok({ today: today(), week: weekdayText(today()), controls })
}

export const monthEndpoints = [
  route<MonthQuery>('post', 'sorvane/photoControl/list', 'everybody', (call) => monthReply(call)),
  route<MonthQuery>('post', 'sorvane/photoControl/list2', boardPages, (call) => {
    const type = detailedTypes[call.body.searchType ?? '']
    return monthReply(call, type ? [type] : [photo, select, aiYing])
  }),
  route<{ dayStr: string; content?: string }>(
    'post',
    'sorvane/photoControl/mark/save',
    boardPages,
    ({ collection, store, body }) => {
      const dayStr = dayOf(momentOf(body.dayStr))
      const content = body.content?.trim()
      if (!dayStr) return refuse('日期格式不正确')
      if (!content) return refuse('请输入图钉内容')
      if (content.length > 300) return refuse('图钉内容最多300字')
      collection('dayPins').upsert({ storeId: store.id, dayStr }, { content })
      return ok(null, '保存成功')
    },
  ),
  route<{ dayStr: string }>('post', 'sorvane/photoControl/mark/delete', boardPages, ({ collection, store, body }) => {
    const [pin] = collection('dayPins').where({ storeId: store.id, dayStr: dayOf(momentOf(body.dayStr)) })
    if (!pin) return refuse('该图钉不存在或已删除')
    collection('dayPins').remove(pin.id)
    return ok(null, '删除成功')
  }),
]
