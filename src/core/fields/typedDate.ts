import dayjs from 'dayjs'
import { halfWidth } from './typedText'

/** What a field of days or clock times takes, and which day it means by one without a year. */
export interface DateReading {
  kind: keyof typeof shapes | 'time'
  /** The last such day, the next one, unless it has only just been, or the nearest. */
  when: 'past' | 'coming' | 'any'
  /** The clock times of a day that is typed without one: for a range, those of its beginning and its end. */
  at?: string[]
  /** The days in the field, which whoever types only a clock time means; another day for the beginning is the end's, too. */
  shown?: (string | undefined)[]
  /** Only the beginning of the period in the field was typed. */
  isEndLeft?: boolean
  /** Where the period begins that this ends: the first such day from then on is meant, of what is to come one that is left. */
  from?: string | null
}

const dayShapes = [
  /^(?<year>(?:19|20)?\d\d)[-/.年](?<month>\d\d?)[-/.月](?<date>\d\d?)[日号]?$/,
  /^(?<year>(?:19|20)?\d\d)(?<month>\d\d)(?<date>\d\d)$/,
  /^(?<month>0?[1-9]|1[0-2])[-/.月](?<date>0?[1-9]|[12]\d|3[01])[日号]?$/,
  /^(?<month>0[1-9]|1[0-2])(?<date>0[1-9]|[12]\d|3[01])$/,
  /^(?<date>\d\d?)[日号]$/,
]
const shapes = {
  year: [/^(?<year>(?:19|20)\d\d)年?$/],
  month: [/^(?<year>(?:19|20)\d\d)[-/.年]?(?<month>\d\d?)月?$/, /^(?<month>\d\d?)月?$/],
  date: dayShapes,
  datetime: dayShapes,
}
const dayWords: Record<string, number> = { 昨天: -1, 今天: 0, 明天: 1 }

const numbers = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, place) => from + place)

/** All days that are meant by it, from the earliest on: a single one if the year is told. */
function daysIn(text: string, kind: keyof typeof shapes, now: Date) {
  const isDay = kind === 'date' || kind === 'datetime'
  if (isDay && text in dayWords) return [dayjs(now).startOf('day').add(dayWords[text]!, 'day').toDate()]
  const parts = shapes[kind].map((shape) => shape.exec(text)?.groups).find(Boolean)
  if (!parts) return []
  const [year, month, date] = [parts.year, parts.month, parts.date ?? 1].map(Number) as [number, number, number]
  const thisYear = now.getFullYear()
  /** Of 90 and 26, the one isn't far ahead either. */
  const wholeYear = year > 99 ? year : year + (2000 + year > thisYear + 20 ? 1900 : 2000)
  const years = parts.year ? [wholeYear] : numbers(thisYear - 8, thisYear + 8)
  const months = parts.month ? [month] : numbers(1, kind === 'year' ? 1 : 12)
  return years
    .flatMap((inYear) => months.map((inMonth) => new Date(inYear, inMonth - 1, date)))
    .filter((day) => day.getDate() === date && months.includes(day.getMonth() + 1))
}

/** 09:30:00 for 9点半, 0930, 9.30 and 9：30. */
export function clockIn(text: string) {
  const plainText = halfWidth(text).replaceAll(/\s/g, '')
  const [, part = '', written = ''] = /^(凌晨|早上|上午|中午|下午|傍晚|晚上)?(.*)$/.exec(plainText)!
  const plain = written
    .replace(/[点时]半$/, ':30')
    .replaceAll(/[点时分](?=\d)/g, ':')
    .replace(/[点时分秒整]+$/, '')
    .replace(/^(\d\d?)\.?(\d\d)$/, '$1:$2')
  const [, hour, minute = '0', second = '0'] = /^(\d\d?)(?::(\d\d?))?(?::(\d\d?))?$/.exec(plain) ?? []
  const isMidnight = hour === '12' && (part === '凌晨' || part === '晚上') // of which day?
  if (!hour || isMidnight || Number(hour) > 23 || Number(minute) > 59 || Number(second) > 59) return undefined
  const isAfternoon = ['下午', '傍晚', '晚上'].includes(part) || (part === '中午' && Number(hour) < 11)
  const hours = Number(hour) + (isAfternoon && Number(hour) < 12 ? 12 : 0)
  return [hours, minute, second].map((digits) => String(digits).padStart(2, '0')).join(':')
}

/** The day and the clock time in it, each as it is written. A clock time alone is one of the day that is `shown`. */
function partsOf(typed: string, kind: DateReading['kind'], shown = '今天') {
  const text = halfWidth(typed)
    .trim()
    .replaceAll(/\s*([-/.:年月])\s*|\s+(?=[日号])/g, '$1')
  const isDay = dayShapes.some((shape) => shape.test(text)) || /\d\s+\d/.test(text)
  const isClock = !isDay && /\d\.?\d\d|[:点时]/.test(text) && clockIn(text)
  if (kind === 'time' || (kind === 'datetime' && isClock)) return [shown, text] as const
  const place = text.search(/[\sT上下中凌早晚傍]|(?<=[日号天])./)
  return place < 0 ? ([text, ''] as const) : ([text.slice(0, place), text.slice(place).replace('T', '')] as const)
}

/** Of ranges in different years, from the earliest on, the one that is meant. */
function meantOf(ranges: Date[][], { kind, when }: DateReading, now: Date) {
  const present = dayjs(now).startOf(kind === 'month' || kind === 'year' ? kind : 'day')
  // 1-1 to 12-31 means the year that is over while this one has only just begun
  const isPast = ([first, last]: Date[]) =>
    !present.subtract(dayjs(last).diff(first, 'month') > 10 ? 1 : 0, 'month').isBefore(first)
  // 12-30 has only just been on 31 December; of 30号, which comes each month, the next one is meant
  const isMonthly = ranges[0]![1]!.getMonth() !== ranges.at(-1)![1]!.getMonth()
  const earliest = present.subtract(isMonthly ? 0 : 1, 'month')
  const isComing = ([, last]: Date[]) => !earliest.isAfter(last)
  const distance = ([first, last]: Date[]) => Math.max(present.diff(last), -present.diff(first), 0)
  if (when === 'past') return ranges.findLast(isPast) ?? ranges[0]
  if (when === 'coming') return ranges.find(isComing) ?? ranges.at(-1)
  return ranges.toSorted((one, other) => distance(one) - distance(other))[0]
}

/**
 * The moment that somebody has typed, or both ends of a range; nothing where one of them can't be read. A range ends on
 * the first such day from its beginning on.
 *
 *     readDates(['12-28', '2-3'], { kind: 'date', when: 'any' })
 */
export function readDates(typed: string[], reading: DateReading, now = new Date()) {
  const { kind, when, at = [], shown = [], isEndLeft, from } = reading
  const [begun] = partsOf(typed[0]!, kind, shown[0])
  const parts = typed.map((text, place) => partsOf(text, kind, begun === shown[0] ? shown[place] : begun))
  const clocks = parts.map(([, clock], place) => (clock ? clockIn(clock) : (at[place] ?? '00:00:00')))
  const days = parts.map(([day]) => daysIn(day, kind === 'time' ? 'date' : kind, now))
  if (days.some(({ length }) => !length) || clocks.includes(undefined)) return undefined
  const earliest = when === 'coming' && dayjs(now).isAfter(from) ? now : from
  const [firsts, lasts] = [from ? [dayjs(earliest).startOf('day').toDate()] : days[0]!, days.at(-1)!]
  const ranges = firsts.map((first) => [first, lasts.find((day) => day >= first) ?? lasts.at(-1)!])
  // an end with its year says where the range lies
  const isTold = typed.length > 1 && lasts.length === 1
  let found = isTold ? ranges.findLast(([first, last]) => first! <= last!) : meantOf(ranges, reading, now)
  if (isEndLeft && when === 'coming') {
    const alone = firsts.map((first) => [first, first])
    // but one that only still stands there moves nothing into the past
    const isOver = !found || [now, shown[0]].every((day) => dayjs(found![0]).isBefore(day, 'day'))
    const begins = (isOver ? meantOf(alone, reading, now)! : found!)[0]!
    // it goes along within an appointment's day, and where it would lie before the beginning
    const isWithinDay = shown[0] === shown[1] && clocks[1] !== at[1]
    found = [begins, isWithinDay || lasts[0]! < begins ? begins : lasts[0]!]
  }
  return typed.map((_, place) => {
    const [hour, minute, second] = clocks[place]!.split(':').map(Number)
    return dayjs((found ?? ranges[0]!).at(place - typed.length))
      .hour(hour!)
      .minute(minute!)
      .second(second!)
      .toDate()
  })
}
