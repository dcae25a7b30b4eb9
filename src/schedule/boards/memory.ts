import { localText, localValue } from '@/core/storage'

// What the boards keep of the user's last visit.

/** The `searchType` of the guests shown. */
export const lastKind = localText('defaultkey')
/** "1" the month, "0" the guests. */
export const lastView = localText('findDetailStatus')
/** First and last day. */
export const lastDays = localValue<unknown>('takenControlTime')
/** What was today by then. */
export const lastToday = localText('takenControlToday')
/** A search text that waits while the month is shown. */
export const parkedText = localText('takenControlQueryText')
/** "1": the days of the month stand as buttons above the guests. */
export const showsDayStrip = localText('switchOff')

/** Days and kind outlive the tab; the view doesn't, nor what earlier releases kept of their pickers. */
export function forgetView() {
  for (const kept of [lastView, ...['yearTimes', 'monthTimes', 'dayTimes', 'valueDate'].map(localText)]) kept.remove()
}
