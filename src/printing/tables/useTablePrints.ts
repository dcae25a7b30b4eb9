import { useAnswer } from '@/core/blocks'
import { whileBusy } from '@/core/presses'
import { dayTable, type DayTable } from './dayTable'
import { journalTable, type JournalRow } from './journalTable'

/** Tables of rows that a screen has loaded. They are printed at once and unseen; true when they are on their way. */
export function useTablePrints() {
  const print = useAnswer(() => import('./UnseenTable.vue'))
  return {
    printDayTable: (table: DayTable) => whileBusy(() => print(dayTable(table))),
    printJournal: (flows: JournalRow[]) => whileBusy(() => print(journalTable(flows))),
  }
}
