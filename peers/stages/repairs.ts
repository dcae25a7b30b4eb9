import { lookStates } from '../../facts/orders'
import { appointmentTypes } from '../../facts/schedule'
import { stageListPages } from '../common/callers'
import { findRound, orderGone } from '../common/orders/findOrders'
import { roundOf, type Round } from '../common/orders/records'
import { mediaOf } from '../common/stages/photoFigures'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import type { Studio } from '../kernel/records'
import { followRepairs, isClosed, looks, moveLook } from './looks'
import { withSeenMedia } from './photoChanges'

function askForRepairs(call: Call<{ orderId?: number; growNum?: number; type?: unknown; imgIdList?: number[] }>) {
  const round = findRound(call, call.body)
  if (!round) return orderGone
  const look = looks.find(({ name }) => appointmentTypes[name] === Number(call.body.type))
  if (!look) return refuse('只有精修片和设计片可以提交补修')
  if (isClosed(round, look)) return refuse('看版已完成，如需补修请先重置看版状态')
  return withSeenMedia(call, { photos: call.body.imgIdList }, (found) => {
    if (found.some(({ item }) => item.status !== look.stage || roundOf(call, item)!.id !== round.id))
      return refuse('所选照片不属于本次看版')
    for (const { item } of found) call.collection('photos').patch(item.id, { repairAsked: true })
    moveLook(call, round, look, lookStates.toRepair)
    return ok(null, '已提交补修')
  })
}

const reportRepairs = (call: Call<{ imgIds?: number[] }>) =>
  withSeenMedia(call, { photos: call.body.imgIds }, (found) => {
    const repaired = found.map(({ item }) => item).filter(({ repairAsked }) => repairAsked)
    if (!repaired.length) return refuse('所选照片中没有待补修的照片')
    for (const photo of repaired) {
      call.collection('photos').patch(photo.id, { repairAsked: false, repaireCount: photo.repaireCount + 1 })
      followRepairs(call, roundOf(call, photo)!, photo.status)
    }
    return ok(null, '补修已完成')
  })

function checkLook(call: Call<{ orderId?: number; growNum?: number; type?: unknown }>) {
  const round = findRound(call, call.body)
  if (!round) return orderGone
  const look = looks.find(({ name }) => appointmentTypes[name] === Number(call.body.type))
  return look ? ok({ isOk: Number(isClosed(round, look)) }) : refuse('没有这种看版')
}

const reviewers = ['/exquisiteRepair', '/design']

export const repairEndpoints = [
  route('post', 'arrange/checkLookRepaireStatus', stageListPages, checkLook),
  route('post', 'erp/look/saveLookRepaire', reviewers, askForRepairs),
  route('post', 'sorvane/picture/updateLookRepaireStatus', reviewers, reportRepairs),
]

/** Of the fine retouches that customers haven't accepted yet, one has their remarks and one is repaired already. */
export function seedRepairs(studio: Studio) {
  const [look] = looks
  const photosOf = (round: Readonly<Round>) => mediaOf(studio, round, look.stage).photos
  const [remarked, repaired] = studio
    .collection('rounds')
    .where({ delType: 0 })
    .filter((round) => !isClosed(round, look) && photosOf(round).length)
  const wishes = ['脸上的小红点请修掉', '背景再亮一些', '衣服的褶皱抚平一点']
  for (const round of [remarked, repaired]) {
    if (!round) continue
    wishes.forEach((customerRemark, turn) => {
      const repaireCount = Number(round === repaired)
      studio.collection('photos').patch(photosOf(round)[1 + turn * 3]!.id, { customerRemark, repaireCount })
    })
  }
  if (repaired) moveLook(studio, repaired, look, lookStates.toLookAt)
}
