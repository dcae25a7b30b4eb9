import { ok, route } from '../kernel/endpoint'
import { findRound, orderGone } from '../orders/findOrders'
import { mediaOf } from './photoFigures'
import { photoStages } from './records'
import { onStageLists } from './menu'

/** Whether an activity can be made of a round's photos of these stages. The studio keeps no activities, so it has none. */
const activityOf = (kind: string, stages: number[]) =>
  route('get', `sorvaneOrder/${kind}/activities`, onStageLists, (call) => {
    const round = findRound(call, { orderId: call.query.id, growNum: call.query.shootingTimes })
    if (!round) return orderGone
    const isInCloud = stages.some((stage) => mediaOf(call, round, stage).photos.some(({ inCloud }) => inCloud))
    return ok({ ossStatus: Number(isInCloud), activityStatus: 0, activityId: null })
  })

export const roundActivityEndpoints = [
  activityOf('pre', [photoStages.select]),
  activityOf('album', [photoStages.designer]),
]
