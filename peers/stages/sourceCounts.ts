import { photoStages } from '../../facts/photos'
import { stageListPages } from '../common/callers'
import { findRound, orderGone } from '../common/orders/findOrders'
import { photoFigures } from '../common/stages/photoFigures'
import { ok, route } from '../kernel/endpoint'

/** What there is to select from, and what of it the user's store lacks. */
export const sourceCountEndpoints = [
  route('post', 'sorvane/selectedFilm/getOriginBeginImgCount', stageListPages, (call) => {
    const round = findRound(call, call.body)
    if (!round) return orderGone
    const counts = (prefix: string, stage: number) => {
      const figures = photoFigures(call, round, stage, call.store.id)
      return {
        [`${prefix}Count`]: figures.imgNum,
        [`${prefix}VideoCount`]: figures.videoNum,
        [`${prefix}NotSyncCount`]: figures.notSyncImgNum,
        [`${prefix}VideoNotSyncCount`]: figures.notSyncVideoNum,
      }
    }
    return ok({ ...counts('origin', photoStages.shooting), ...counts('begin', photoStages.beginner) })
  }),
]
