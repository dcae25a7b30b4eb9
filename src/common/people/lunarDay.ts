const months = ['正', '二', '三', '四', '五', '六', '七', '八', '九', '十', '冬', '腊']
const digits = ['十', '一', '二', '三', '四', '五', '六', '七', '八', '九']

const partsOf = (text: string) => /^\D*(\d{4})\D?(\d{1,2})\D?(\d{1,2})(?!\d)/.exec(text)?.slice(1).map(Number)

/** A typed day of the lunar calendar as servers keep it, such as 1990-02-30: every month there may have thirty days. */
export function lunarDay(typed: string) {
  const [year, month, day] = partsOf(typed) ?? []
  if (!month || !day || month > 12 || day > 30) return undefined
  return [year, month, day].map((part) => String(part).padStart(2, '0')).join('-')
}

/** As people say it: 二月三十. */
export function lunarDayName(date: string | null | undefined) {
  const [, month, day] = partsOf(lunarDay(date ?? '') ?? '') ?? []
  if (!month || !day) return ''
  const tens =
    { 10: '初十', 20: '二十', 30: '三十' }[day] ?? `${['初', '十', '廿'][Math.floor(day / 10)]}${digits[day % 10]}`
  return `${months[month - 1]}月${tens}`
}
