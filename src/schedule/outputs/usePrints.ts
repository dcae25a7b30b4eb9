import { erpColumns } from '@/common/columns'
import { bookingKinds } from '@/common/slots'
import { runAction, useAnswer } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { mapData } from '@/core/request'
import { boardCall, loadGuests } from '../boards/board.api'
import type { BoardRow } from '../boards/guest'
import { forPaper, nobodyToPrint, type ShownList } from './shownList'

type Card = Omit<BoardRow, 'key'>
/** Appointments of one round may differ by their remark alone. */
const bookingOf = ({ arrangeNum, scenicName, photographerStartDate, photographer, remark }: Card) =>
  [arrangeNum, scenicName, photographerStartDate, photographer, remark].join()

/** For the guests whom the board would show: the cards say too little to be narrowed themselves. */
async function loadCards(list: ShownList) {
  const query = { ...list.query, columnType: bookingKinds[list.kind].columnType }
  const [guests, cards] = await Promise.all([loadGuests(query), boardCall<Card[] | null>('workOrderInfo', query)])
  if (!guests.ok) return { ...guests, reply: undefined }
  return mapData(cards, (all) => {
    const cardOf = new Map(all?.map((card) => [bookingOf(card), card]))
    return forPaper(guests.data, list).map((guest) => ({ ...guest, ...cardOf.get(bookingOf(guest)) }))
  })
}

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
        send: () => loadCards(list),
        after: (cards) => (cards?.length ? printCards({ cards }) : void toast.warning(nobodyToPrint)),
      }),
  }
}
