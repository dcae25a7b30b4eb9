import { erpColumns } from '@/common/columns'
import { bookingKinds } from '@/common/slots'
import { runAction, useAnswer } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { boardCall } from '../boards/board.api'
import type { BoardRow } from '../boards/guest'
import { forPaper, nobodyToPrint, type ShownList } from './shownList'

/** The two ways in which a day list goes onto paper. Both load it anew: others book too. */
export function usePrints(shown: () => ShownList) {
  const askForColumns = useAnswer(() => import('./DaySheetDialog.vue'))
  const printCards = useAnswer(() => import('./WorkOrderCards.vue'))

  return {
    daySheet: (list = shown()) =>
      runAction({
        send: () => erpColumns.load(bookingKinds[list.kind].printColumnType),
        after: (records) => void askForColumns({ list, records: records ?? [] }),
      }),
    workOrders: (list = shown()) =>
      runAction({
        send: () =>
          boardCall<Omit<BoardRow, 'key'>[] | null>('workOrderInfo', {
            ...list.query,
            columnType: bookingKinds[list.kind].columnType,
          }),
        after(loaded) {
          const cards = forPaper(loaded, list)
          return cards.length ? printCards({ cards }) : void toast.warning(nobodyToPrint)
        },
      }),
  }
}
