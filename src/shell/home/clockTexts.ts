const weekdays = ['星期日', '星期一', '星期二', '星期三', '星期四', '星期五', '星期六']
const twoDigits = (part: number) => String(part).padStart(2, '0')

/** What the clock of the home page shows. */
export const clockTexts = (now: Date) => ({
  date: `${now.getFullYear()}-${now.getMonth() + 1}-${now.getDate()}`,
  weekday: weekdays[now.getDay()]!,
  time: `${now.getHours()}:${twoDigits(now.getMinutes())}:${twoDigits(now.getSeconds())}`,
})
