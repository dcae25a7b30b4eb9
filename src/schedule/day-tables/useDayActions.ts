import { isServiceOrder } from '@/common/order-lists'
import { bookingKinds, type BookingKind } from '@/common/slots'
import { useAnswer, useRowMenu } from '@/core/blocks'
import { loadOrderRemarks, type ListedRound } from '../boards/actions/actions.api'
import { pickupStatuses, statusChoices, useGuestActions } from '../boards/actions/useGuestActions'
import { searchTypeOf } from '../boards/boards'
import { isGuest, type BoardRow, type Guest } from '../boards/guest'
import type { Colours } from '../colours/useColours'
import { useArranging } from './arranging/useArranging'
import type { DayTables } from './useDayTables'

/** The order statuses in which guests of a kind are looked for. */
const statusesByKind: Partial<Record<BookingKind, typeof pickupStatuses>> = {
  shooting: statusChoices({ 1: '已订单待预约', 2: '已预约待拍摄', 3: '拍摄中' }),
  selection: statusChoices({ 6: '已初修待安排选片', 7: '已安排待选片', 8: '选片中' }),
  designLook: statusChoices({ 9: '已选片待安排精修工作', 10: '已安排待精修', 11: '已精修待排设计' }),
  pickup: pickupStatuses,
}

/** What can be done with a guest of the day tables. */
export function useDayActions(board: DayTables, colours: Colours) {
  const openArranging = useArranging()
  const arrange = (round: ListedRound) => openArranging(round).then(board.refresh)
  const { rebook, open, menuOf } = useGuestActions(board, colours, arrange)

  const listRounds = useAnswer(() => import('../boards/actions/ArrangementList.vue'))
  /** Works on the selected guest; without one, on the rounds that the user picks from a list. */
  function work(actionText: string, act: (round: ListedRound) => Promise<unknown>) {
    const inDayView = board.view === 'day'
    if (inDayView && isGuest(board.selected) && !isServiceOrder(board.selected)) return act(board.selected)
    const statuses = inDayView ? statusesByKind[board.kind] : undefined
    return listRounds({ title: '选择订单', scope: { status: searchTypeOf(board.kind) }, statuses, actionText, act })
  }

  const openRemarks = useAnswer(() => import('../boards/actions/OrderRemarks.vue'))
  const showMenu = useRowMenu()

  return {
    arrange,
    arrangeSelected: () => work('安排工作', arrange),
    rebookSelected: () => work('再次预约', rebook),
    showRemarks: (guest: Guest) =>
      openRemarks({
        title: '备注详情',
        guest,
        status: String(bookingKinds[board.kind].remarkStatus),
        load: loadOrderRemarks,
      }),
    open: (row: BoardRow) => isGuest(row) && open(row),
    showMenu: (row: BoardRow, event: MouseEvent) => showMenu(event, menuOf(row)),
  }
}
