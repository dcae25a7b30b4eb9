import { activityKinds } from '../../../facts/marketing'
import { photoStages } from '../../../facts/photos'
import { stageListPages } from '../../common/callers'
import { findOrders, findRound, orderGone } from '../../common/orders/findOrders'
import { keyOf, type RoundKey } from '../../common/orders/records'
import { phoneFor } from '../../common/organisation/phones'
import { mediaOf } from '../../common/stages/photoFigures'
import { ok, route, type Call } from '../../kernel/endpoint'
import { pageOf } from '../../kernel/lists'
import { photoRow } from '../../stages/mediaRows'
import { activityEditors } from '../menu'

type Kind = 'preview' | 'album'
const photosFrom: Record<Kind, number> = { preview: photoStages.select, album: photoStages.designer }

/** The activity that is made of a round's photos, if there is one, and the photos that are on offer for it. */
export function roundActivity(call: Call, kind: Kind, round: RoundKey) {
  const { orderId: preOrderId, growNum: preGrowNum } = keyOf(round)
  const made = { storeId: call.store.id, activityType: activityKinds[kind], preOrderId, preGrowNum, deletedAt: '' }
  return {
    activity: call.collection('activities').where(made).at(-1),
    photos: mediaOf(call, round, photosFrom[kind]).photos.filter(({ inCloud }) => inCloud),
  }
}

/** `path` and the customer's phone are called differently. */
const endpointsOf = (kind: Kind, path: string, phone: string) => [
  route('get', `sorvaneOrder/${path}/activities`, stageListPages, (call) => {
    const round = findRound(call, { orderId: call.query.id, growNum: call.query.shootingTimes })
    if (!round) return orderGone
    const { activity, photos } = roundActivity(call, kind, round)
    return ok({
      ossStatus: Number(photos.length > 0),
      activityStatus: Number(activity !== undefined),
      activityId: activity?.id ?? null,
    })
  }),
  route('get', `sorvaneOrder/${path}/list`, activityEditors, (call) => {
    const { id, shootingTimes, orderNum } = call.query
    const found = findOrders(call, { queryParams: orderNum }, { kind: 'shooting' })
      .filter(({ orderId, growNum }) => !id || (orderId === Number(id) && growNum === (Number(shootingTimes) || 1)))
      .map((order) => ({ order, photos: roundActivity(call, kind, order).photos }))
      .filter(({ photos }) => id || photos.length)
    const page = pageOf(found, call.query, 'list')
    const list = page.list.map(({ order, photos }) => ({
      id: order.orderId,
      orderNum: order.orderNum,
      customerName: order.customerName,
      [phone]: phoneFor(call, order.customerMobile),
      growNum: order.growNum,
      sorvaneImgVoList: photos.map((photo) => {
        const { imgName, imgUrl, thumbnailUrl, thumbnailUrl2 } = photoRow(call, photo)
        return { id: photo.id, imgName, imgUrl, thumbnailUrl, thumbnailUrl2 }
      }),
    }))
    return ok({ ...page, list })
  }),
]

export const roundActivityEndpoints = [
  ...endpointsOf('preview', 'pre', 'customerMobile'),
  ...endpointsOf('album', 'album', 'motherMobile'),
]
