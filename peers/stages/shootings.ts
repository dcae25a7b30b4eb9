import { serviceKinds } from '../../facts/orders'
import { taskTypes } from '../../facts/photos'
import { stageListPages } from '../common/callers'
import { findRound, orderGone } from '../common/orders/findOrders'
import { orderRow } from '../common/orders/orderRow'
import { keyOf, type Round } from '../common/orders/records'
import { schemesOf } from '../common/orders/schemes'
import { bookingsIn } from '../common/schedule/changes'
import { shootingTypeOf } from '../common/schedule/places'
import { picture } from '../demo-files'
import { ok, route, type Call } from '../kernel/endpoint'
import type { Studio } from '../kernel/records'
import { ofRound } from './stageRecord'

function importsOf(round: Readonly<Round>, call: Call) {
  const { photographer, dresser, guidance } = orderRow(call, round)
  const imports = call
    .collection('uploadRecords')
    .where({ ...keyOf(round), type: taskTypes.import, status: Number(call.body.status) })
    .filter(({ successNum }) => successNum > 0)
  return ok(
    imports.toReversed().map(({ id, status, successNum, uploadTime }) => ({
      id,
      status,
      imgNum: successNum,
      uploadTime,
      clerkName: photographer,
      dresser,
      guidance,
    })),
  )
}

function bookingsOf(round: Readonly<Round>, { collection }: Call) {
  const type = shootingTypeOf(collection('orders').find(round.orderId))
  const changes = collection('changeRecords').where({ ...keyOf(round), type })
  return ok(
    bookingsIn(changes.filter(({ updateStartTime }) => updateStartTime)).map(
      ({ id, updateStartTime, crew, clerkName, createTime }) => ({
        id,
        photographerDate: updateStartTime,
        ...crew,
        clerkName,
        intime: createTime,
      }),
    ),
  )
}

export const shootingEndpoints = [
  route('post', 'sorvane/erpOrder/getOrderImgUploadRecord', stageListPages, ofRound(importsOf)),
  route('post', 'sorvane/digitalArrangement/getArrangeRecord', stageListPages, ofRound(bookingsOf)),
]

export const schemeEndpoints = [
  route('get', 'photoScheme/getOrderSchemeList/:orderId/:growNum', stageListPages, (call) => {
    const round = findRound(call, call.params)
    return round ? ok(schemesOf(call, round)) : orderGone
  }),
]

const seededSchemeStates = [1, 0, 1, 2]

/** Every third round has a scheme, most of them confirmed. */
export function seedShootingSchemes({ collection }: Studio) {
  for (const round of collection('rounds').all()) {
    const order = collection('orders').find(round.orderId)!
    if (round.id % 3 || order.serviceType === serviceKinds.service) continue
    collection('photoSchemes').insert({
      ...keyOf(round),
      customerId: order.customerId,
      schemeName: '自然光拍摄方案',
      imgUrl: ['场景', '服装与造型'].map((page) => picture('camera', page)),
      status: seededSchemeStates[round.id % seededSchemeStates.length]!,
    })
  }
}
