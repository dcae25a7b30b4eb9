import dayjs from 'dayjs'
import { computed, nextTick, toValue, type MaybeRefOrGetter, type Ref } from 'vue'
import { dayPattern } from '@/core/helpers/dates'

/** From Monday to Sunday. */
export const weekdayNames = ['一', '二', '三', '四', '五', '六', '日'] as const

/** "1" is Monday, "7" Sunday. */
export const weekdayOf = (day: string) => String(dayjs(day).day() || 7)
/** "星期一" for "1". */
export const weekdayText = (week: string | number) => `星期${weekdayNames[Number(week) - 1]}`

interface MonthDay {
  /** "2026-03-08" */
  day: string
  number: number
  /** False for the days that fill the first and the last week. */
  isInMonth: boolean
}

const steps: Record<string, number> = { ArrowLeft: -1, ArrowRight: 1, ArrowUp: -7, ArrowDown: 7 }

/**
 * The weeks of a month and the way through them by the arrow keys. `month` is any day of the month shown; in `grid`,
 * the element of each day has it as `data-day`.
 */
export function useMonthDays(month: Ref<string>, grid: MaybeRefOrGetter<HTMLElement | null | undefined>) {
  const weeks = computed((): MonthDay[][] => {
    const first = dayjs(month.value).startOf('month')
    const lead = (first.day() + 6) % 7
    return Array.from({ length: Math.ceil((lead + first.daysInMonth()) / 7) }, (_, week) =>
      weekdayNames.map((__, weekday) => {
        const day = first.add(week * 7 + weekday - lead, 'day')
        return { day: day.format(dayPattern), number: day.date(), isInMonth: day.isSame(first, 'month') }
      }),
    )
  })

  function turn(months: number) {
    month.value = dayjs(month.value).startOf('month').add(months, 'month').format(dayPattern)
  }

  async function walk(event: KeyboardEvent, from: string) {
    const step = steps[event.key]
    if (!step) return
    event.preventDefault()
    const day = dayjs(from).add(step, 'day').format(dayPattern)
    if (!dayjs(day).isSame(month.value, 'month')) month.value = day
    await nextTick()
    toValue(grid)?.querySelector<HTMLElement>(`[data-day="${day}"]`)?.focus()
  }

  return { weeks, turn, walk }
}
