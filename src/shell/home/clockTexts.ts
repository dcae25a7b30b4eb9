import { formatDate } from '@/core/helpers/dates'

/** What the clock of the home page shows. */
export const clockTexts = (now: Date) => ({
  date: formatDate(now, 'YYYY-M-D'),
  weekday: `星期${'日一二三四五六'[now.getDay()]}`,
  time: formatDate(now, 'H:mm:ss'),
})
