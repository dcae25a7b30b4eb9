import { isServiceOrder } from '@/common/order-lists'
import { usePhotoControl } from '@/common/photo-control'
import type { BookingKind } from '@/common/slots'
import { runAction, useAnswer, useRowMenu, useSingleSave, type MenuEntry } from '@/core/blocks'
import { toast } from '@/core/feedback'
import { useDateSlots, useWeeklySlots } from '..'
import { disablePlace, restorePlace, type ListedRound } from '../boards/actions/actions.api'
import { pickupStatuses, statusChoices, useGuestActions } from '../boards/actions/useGuestActions'
import { usePins } from '../boards/actions/usePins'
import { searchTypeOf } from '../boards/boards'
import { isGuest, isPlace, type BoardRow } from '../boards/guest'
import { guestText } from '../boards/guestText'
import type { Colours } from '../colours/useColours'
import type { ControlBook } from './useControlBook'

/** The order statuses in which guests of a kind are looked for. */
const statusesByKind: Partial<Record<BookingKind, ReturnType<typeof statusChoices>>> = {
  designLook: statusChoices({ 9: '已选片待安排精修工作', 10: '已安排待精修', 11: '已精修待安排看版工作' }),
  pickup: pickupStatuses,
}

/** What can be done with a guest, a place and a day. Whatever may have changed the schedule loads the board anew. */
export function useBoardActions(board: ControlBook, colours: Colours) {
  const photoControl = usePhotoControl()
  const arrange = (order: ListedRound, photoTime?: string[]) => photoControl({ order, photoTime }).then(board.refresh)
  const { rebook, open, menuOf: guestMenu } = useGuestActions(board, colours, arrange)

  const listRounds = useAnswer(() => import('../boards/actions/ArrangementList.vue'))
  /** The user picks from the rounds of a store. */
  function pickRound(
    actionText: string,
    act: (round: ListedRound) => Promise<unknown>,
    { note = '', storeId = board.query.storeId } = {},
  ) {
    const inDayView = board.view === 'day'
    const stores = [storeId]
    return listRounds({
      title: `选择订单${note}`,
      scope: {
        status: searchTypeOf(board.kind),
        needDeal: 0,
        storeTypeId: '1',
        storeIds: stores,
        storeGroupIds: stores,
      },
      statuses: inDayView ? statusesByKind[board.kind] : undefined,
      actionText,
      act,
    })
  }

  /** Works on the selected guest; without one, on a round that the user picks. */
  function work(actionText: string, act: (round: ListedRound) => Promise<unknown>) {
    const { selected } = board
    const hasGuest = board.view === 'day' && isGuest(selected) && !isServiceOrder(selected)
    return hasGuest ? act(selected) : pickRound(actionText, act)
  }

  /** Places may come without their store: they are those of the store whose guests are listed. */
  const storeOf = (place: BoardRow) => place.storeId || board.listedStore
  const storeUnknown = () => void toast.warning('请先在“更多条件”中只选择一个门店')

  /** A free place is proposed to an order of its store. */
  function arrangeIn(place: BoardRow) {
    const storeId = storeOf(place)
    if (!storeId) return storeUnknown()
    const time = [place.photographerStartDate!, place.photographerEndDate!]
    const note = `：${guestText('photographerStartDate', place)}`
    return pickRound('安排工作', (round) => arrange(round, time), { note, storeId })
  }
  function arrangeSelected() {
    const row = board.view === 'day' ? board.selected : undefined
    return row && isPlace(row) && !row.forbiddenId ? arrangeIn(row) : work('安排工作', arrange)
  }

  const askNote = useAnswer(() => import('@/core/blocks/NoteDialog.vue'))
  const disabling = useSingleSave<BoardRow['photographerStartDate']>()
  let lastReason = ''
  async function disable(place: BoardRow) {
    const storeId = storeOf(place)
    if (!storeId) return storeUnknown()
    await askNote({
      title: '禁用原因',
      label: '禁用备注',
      text: lastReason,
      okText: '禁用档期成功！',
      save: (reason) =>
        disabling.save(place.photographerStartDate, () => {
          lastReason = reason
          return disablePlace(storeId, place, reason)
        }),
    })
    await board.refresh() // also after a refusal: somebody has taken the place
  }
  function restore(place: BoardRow) {
    const storeId = storeOf(place)
    if (!storeId) return storeUnknown()
    return runAction({ send: () => restorePlace(storeId, place), okText: '恢复档期成功！', after: board.refresh })
  }

  function placeMenu(place: BoardRow): MenuEntry[] {
    if (place.forbiddenId) return [{ text: '恢复档期', run: () => restore(place) }]
    return [
      { text: '安排工作', run: () => arrangeIn(place) },
      { text: '禁用档期', run: () => disable(place) },
    ]
  }

  const editDateSlots = useDateSlots()
  const editWeeklySlots = useWeeklySlots()
  /** The slots of the day that is shown or chosen; without one, those of every week. */
  async function changeSlots(
    day = board.view === 'day' ? board.query.startDate || board.month.today : board.chosenDay,
  ) {
    await (day ? editDateSlots({ day }) : editWeeklySlots({ storeId: board.query.storeId }))
    await board.refresh()
  }

  const pins = usePins(board.month)
  const showMenu = useRowMenu()

  return {
    arrangeSelected,
    rebookSelected: () => work('再次预约', rebook),
    changeSlots,
    editPin: pins.edit,
    /** What a double click on a row does. */
    open(row: BoardRow) {
      if (isGuest(row)) return open(row)
      if (isPlace(row) && !row.forbiddenId) return arrangeIn(row)
    },
    showRowMenu: (row: BoardRow, event: MouseEvent) => showMenu(event, isPlace(row) ? placeMenu(row) : guestMenu(row)),
    showDayMenu: (day: string, event: MouseEvent) =>
      showMenu(event, [
        { text: '查看客人', run: () => board.showDays(day) },
        { text: '修改档期', run: () => changeSlots(day) },
        ...pins.menuOf(day),
      ]),
  }
}
