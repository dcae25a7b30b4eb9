import { bookingKinds } from '@/common/booking'
import { runAction, useAnswer } from '@/core/blocks'
import { erpColumns } from '@/core/grid'
import { boardCall } from '../board/board.api'
import { isGuest, type BoardRow } from '../board/guest'
import { amongShown, type ShownList } from './shownList'

/** The two ways in which a day list goes onto paper. */
export function usePrints(shown: () => ShownList) {
  const askForColumns = useAnswer(() => import('./DaySheetDialog.vue'))
  const printCards = useAnswer(() => import('./WorkOrderCards.vue'))
  const check = () => (shown().rows.some(isGuest) ? undefined : '没有可打印的客人')

  return {
    daySheet: (list = shown()) =>
      runAction({
        check,
        send: () => erpColumns.load(bookingKinds[list.kind].printColumnType),
        after: (records) => void askForColumns({ list, records: records ?? [] }),
      }),
    workOrders: (list = shown()) =>
      runAction({
        check,
        send: () =>
          boardCall<Omit<BoardRow, 'key'>[] | null>('workOrderInfo', {
            ...list.query,
            columnType: bookingKinds[list.kind].columnType,
          }),
        after: (cards) => printCards({ cards: amongShown(cards, list) }),
      }),
  }
}
