import { ok, route } from '../kernel/endpoint'
import { ofRound } from '../stages/stageRecord'

/** What the selection window asks before its first photos. */
export const windowStartEndpoints = [
  route(
    'post',
    'sorvane/erpOrder/getOrderArrange',
    ofRound(({ orderId, growNum, arrangeNum, stages }) =>
      ok({ orderId, growNum, arrangeNum, selectStatus: stages.select.status }),
    ),
  ),
]
