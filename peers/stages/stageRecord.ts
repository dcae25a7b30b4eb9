import { stageStates } from '../../facts/orders'
import { stageListPages, boardPages } from '../common/callers'
import { findRound, orderGone } from '../common/orders/findOrders'
import { keyOf, type Round } from '../common/orders/records'
import { meantSpot } from '../common/schedule/meantSpot'
import { ok, route, type Answer, type Call } from '../kernel/endpoint'
import { laterWorkOf } from '../schedule/arrangedRound'

/** For the calls that name a round in their body. */
export const ofRound = (answer: (round: Readonly<Round>, call: Call) => Answer) => (call: Call) => {
  const round = findRound(call, call.body)
  return round ? answer(round, call) : orderGone
}

/** Each spot once, however often it is arranged; those that are still to be shot come first. */
function spotsOf(round: Readonly<Round>, { collection }: Call) {
  const isShot = ({ photographerStatus }: { photographerStatus: number }) =>
    Number(photographerStatus === stageStates.done)
  const arrangements = collection('arrangements')
    .where(keyOf(round))
    .toSorted((one, other) => isShot(one) - isShot(other))
  const photoScenics = [...new Set(arrangements.map(({ scenicName }) => scenicName))].map((name) => {
    const own = arrangements.filter(({ scenicName }) => scenicName === name)
    return {
      scenicName: name || '无景点',
      photoId: meantSpot(own)!.id,
      photographerDate: meantSpot(own)!.photographerStartDate,
      photographerTime: own.flatMap(({ photographerStartDate }) => photographerStartDate.slice(0, 16) || []).join(','),
    }
  })
  return ok({ photoScenics })
}

const filmOf = ({ growNum, mvStatus, mv }: Readonly<Round>) => ok({ growNum, mvStatus, ...mv })

/** What the dialog of a stage's record begins with. */
export const stageRecordEndpoints = [
  route('post', 'sorvane/erpOrder/getNewImportScenic', [...stageListPages, ...boardPages], ofRound(spotsOf)),
  route('post', 'arrange/getMvInfo', [...stageListPages, ...boardPages], ofRound(filmOf)),
  route(
    'post',
    'arrange/getOrderArrangeClerk',
    [...stageListPages, ...boardPages],
    ofRound((round) => ok(laterWorkOf(round))),
  ),
]
