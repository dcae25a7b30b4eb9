import { halfWidth } from '@/core/fields'

/** A typed day of the lunar calendar as servers keep it, such as 1990-02-30: every month there may have thirty days. */
export function lunarDay(typed: string) {
  const [year, month, day] = /^\D*(\d{4})\D?(\d{1,2})\D?(\d{1,2})(?!\d)/.exec(halfWidth(typed))?.slice(1) ?? []
  if (!Number(month) || !Number(day) || Number(month) > 12 || Number(day) > 30) return undefined
  return [year, month!.padStart(2, '0'), day!.padStart(2, '0')].join('-')
}
