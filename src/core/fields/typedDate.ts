import dayjs from 'dayjs'
import { halfWidth } from './typedText'

const isWritten = (text: string, format: string) => text.replaceAll(/\d/g, '0') === format.replaceAll(/[A-Za-z]/g, '0')

/** What stands as the end of the range whose beginning is being read. */
function endOfRange(typed: string) {
  const ranges = [...document.querySelectorAll('.el-range-editor')].map((range) => range.querySelectorAll('input'))
  return ranges.find(([start]) => start?.value === typed)?.[1]?.value
}

/** The day in the year in which it lies nearest to today. A range begins before its end, also with a whole year between. */
function withYear(day: string, typed: string, format: string) {
  const thisYear = dayjs().year()
  const [month, date] = day.split(/\D/).map(Number)
  const days = Array.from({ length: 9 }, (_, place) => new Date(thisYear - 4 + place, month! - 1, date))
  const distanceOf = (one: Date) => Math.abs(dayjs().diff(one))
  const end = endOfRange(typed)
  const latest = end ? dayjs(typedDate(end, format)) : undefined
  const [nearest] = days
    .filter((one) => one.getDate() === date && !latest?.isBefore(one))
    .toSorted((one, other) => (latest ? +other - +one : distanceOf(one) - distanceOf(other)))
  return `${nearest?.getFullYear() ?? thisYear}-${day}`
}

/**
 * What somebody typed as a date or time, written as a format of dayjs wants it: 2027-01-05 for 2027年1月5日, 20270105 and,
 * in the winter before, 1-5; 09:00:00 for 9点. A day begins at midnight. Anything else stays what it is.
 */
export function typedDate(typed: string, format: string): string {
  const plain = halfWidth(typed)
  if (isWritten(typed, format) || !/\d/.test(plain) || !/^(?:YYYY|HH)[YMDHms\W]*$/.test(format)) return typed
  const text = plain
    .replace(/[点时]半/, ':30')
    .replaceAll(/[年月](?=\d)/g, '-')
    .replaceAll(/[点时分](?=\d)/g, ':')
    .replaceAll(/[年月日号点时分秒]/g, ' ')
    .trim()
    .replaceAll(/\b\d\b/g, '0$&')
  const [day = '', clock = ''] = format.startsWith('HH') ? ['', text] : text.split(/\s+|T/)
  const wholeDay = day
    .replace(/^(\d{4})(\d\d)(\d\d)$/, '$1-$2-$3')
    .replace(/^\d\d[-/.]\d\d$/, (monthAndDay) => withYear(monthAndDay, typed, format))
  const given = clock.replace(/^(\d\d)(\d\d)$/, '$1:$2').split(':')
  const wholeClock = /HH.*/
    .exec(format)?.[0]
    .split(':')
    .map((_, place) => given[place] || '00')
  return [wholeDay, wholeClock?.join(':')].filter(Boolean).join(' ')
}
