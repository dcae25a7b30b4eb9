import { useList } from '@/core/blocks'
import { today } from '@/core/helpers/dates'
import type { CallResult } from '@/core/request'
import type { StaffDay, StaffDaysQuery, StaffRow } from './staffDays.api'

/** Employees by days, from today on unless another day is chosen. */
export const useStaffDays = <Day extends StaffDay>(
  load: (query: StaffDaysQuery) => Promise<CallResult<StaffRow<Day>[]>>,
) =>
  useList(({ date, clerkIds }: StaffDaysQuery) => load({ date: date || today(), clerkIds }), {
    defaults: (): StaffDaysQuery => ({ date: today(), clerkIds: [] }),
  })
