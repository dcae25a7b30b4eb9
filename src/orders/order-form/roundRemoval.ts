import { shootingTitle } from '@/common/round-lines'
import { toast } from '@/core/feedback'
import { holdsMoney, isBooked, isUnderWay, type Round, type Spot } from '../order/order'

/** Only a booking that is stored holds a place. */
export const holdsPlace = (row: Spot) => Boolean(row.id) && isBooked(row)

/** What was shot or paid stays. Of appointments that go with a round, the save asks. */
export function mayRemoveRound(round: Round, place: number) {
  const obstacle = isUnderWay(round)
    ? '已拍摄'
    : [...round.products, ...round.services].some((line) => holdsMoney(line)) && '已收款'
  if (obstacle) toast.warning(`${shootingTitle(place + 1)}${obstacle}，不能删除`)
  return !obstacle
}
