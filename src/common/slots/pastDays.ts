import dayjs from 'dayjs'
import type { DateValue } from '@/core/helpers/dates'

/** Whether appointments may be made for days that have passed. */
export const offersPastDays: boolean = true

/** What a picker takes as `disabled-date`: refuses the days before the server's today where past days aren't offered. */
export const disablePastDays =
  (serverTime: DateValue, isOffered = offersPastDays) =>
  (day: Date) =>
    !isOffered && dayjs(day).isBefore(serverTime, 'day')
