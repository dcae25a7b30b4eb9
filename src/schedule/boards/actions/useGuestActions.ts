import { useRouter } from 'vue-router'
import { links } from '@/common/links'
import { handOver, isServiceOrder } from '@/common/order-lists'
import { useRebooking } from '@/common/photo-control'
import { useChangeRecords } from '@/common/rounds'
import type { BookingKind } from '@/common/slots'
import { useAnswer, type MenuEntry } from '@/core/blocks'
import { can } from '@/core/session'
import { useOrderDetail } from '@/orders'
import { useShootingRecord } from '@/stages'
import type { Colours } from '../../colours/useColours'
import { isGuest, type BoardRow, type Guest } from '../guest'
import type { ListedRound } from './actions.api'

export const statusChoices = (names: Record<number, string>) =>
  Object.entries(names).map(([value, label]) => ({ value: Number(value), label }))
export const pickupStatuses = statusChoices({ 13: '已设计待发厂家', 14: '已发厂家', 15: '已到店', 16: '已取件完成' })

/** What both boards do with a guest; each arranges in its own way. */
export function useGuestActions(
  board: { kind: BookingKind; refresh: () => Promise<unknown> },
  colours: Colours,
  arrange: (round: ListedRound) => Promise<unknown>,
) {
  const rebooking = useRebooking()
  const rebook = (order: ListedRound) => rebooking({ order }).then(board.refresh)

  const openOrderDetail = useOrderDetail()
  const showChanges = useChangeRecords()
  const showOrder = useAnswer(() => import('./OrderPopup.vue'))
  const showRemarks = useAnswer(() => import('./StageRemarks.vue'))
  const showSummary = ({ orderId, growNum }: Guest) => showOrder({ orderId, growNum })

  const recordShooting = useShootingRecord()
  const record = (guest: Guest): MenuEntry[] =>
    ['shooting', 'homeVisit'].includes(board.kind) && can('takePhotos_import')
      ? [{ text: '填写拍摄记录', run: async () => (await recordShooting(guest)) && board.refresh() }]
      : []

  const router = useRouter()
  /** The selection's list has the checks and the question of the source. */
  function goSelecting(guest: Guest) {
    handOver(guest)
    return router.push(links.selections)
  }
  const select = (guest: Guest): MenuEntry[] =>
    board.kind === 'selection' && can('choosePhotosList_select_pic')
      ? [{ text: '去选片', run: () => goSelecting(guest) }]
      : []

  /** A board's `own` entries stand before the colours, which are all that a booking without its order can get. */
  function menuOf(guest: BoardRow, own: MenuEntry[] = []): MenuEntry[] {
    const paints = colours.menuOf(guest, board.kind, board.refresh)
    if (!isGuest(guest)) return paints
    const ofShooting = [
      { text: '安排工作', run: () => arrange(guest) },
      { text: '再次预约', run: () => rebook(guest) },
      ...record(guest),
      ...select(guest),
      { text: '档期变更记录', run: () => showChanges({ round: guest }) },
    ]
    return [
      ...(isServiceOrder(guest) ? [] : ofShooting),
      { text: '详细', run: () => openOrderDetail(guest) },
      { text: '订单概要', run: () => showSummary(guest) },
      { text: '回访备注', run: () => showRemarks({ guest, kind: board.kind }) },
      ...own,
      ...paints,
    ]
  }

  return { rebook, menuOf, open: (guest: Guest) => (isServiceOrder(guest) ? showSummary(guest) : arrange(guest)) }
}
