import { shootingTitle } from '@/common/round-lines'
import { textOfBooking } from '@/common/slots'
import { ask, toast } from '@/core/feedback'
import { isBooked, type Round, type Spot } from '../order/order'
import { isUnderWay } from './orderLocks'

/** Only a booking that is stored holds a place. */
export const holdsPlace = (row: Spot) => Boolean(row.id) && isBooked(row)

/** What was shot stays, and a booking goes only with the user's knowledge. `question` is asked in any case. */
export async function mayRemoveRound(round: Round, place: number, question?: string) {
  const title = shootingTitle(place + 1)
  if (isUnderWay(round)) {
    toast.warning(`${title}已拍摄，不能删除`)
    return false
  }
  const booked = round.spots.find(holdsPlace)
  const warnings = [booked && `${title}已约 ${textOfBooking(booked.booking)}，删除后预约一并取消`, question]
  const text = warnings.filter(Boolean).join('。')
  return !text || ask(text)
}
