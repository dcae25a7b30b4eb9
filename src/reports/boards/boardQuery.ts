import { chosenDays, quickChips, type PeriodChoice } from '@/common/reports'

/** What all boards are about. */
export interface BoardQuery {
  period: PeriodChoice
  /** People, whatever the service calls them. */
  channelIds: number[]
}

export const yesterday = (): PeriodChoice => ({
  choice: 'yesterday' satisfies keyof typeof quickChips,
  start: '',
  end: '',
})
export const blankQuery = (): BoardQuery => ({ period: yesterday(), channelIds: [] })

export function sentDates({ period }: BoardQuery) {
  const { start: startDate, end: endDate } = chosenDays(period, quickChips)
  return { startDate, endDate }
}
