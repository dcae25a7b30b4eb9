import { photoStages } from '../../facts/photos'
import { selectionStaff, stageListPages, orderPages } from '../common/callers'
import type { Round, RoundKey } from '../common/orders/records'
import { allowed } from '../common/organisation/access'
import { addCopies, followSources, hasCopies, isPicked, isToBeRefined, selectionOf } from '../common/selection/copies'
import type { Media } from '../common/stages/records'
import { route, type Call } from '../kernel/endpoint'
import { mediaReply, narrowed, type MediaSet } from '../stages/photoLists'
import { ofRound } from '../stages/stageRecord'
import { selectionPage } from './menu'
import { path } from './path'

/** `sort` 2 begins with the last photo; any other, and so the 3 that a window opens with, lists them as imported. */
export const inOrder = (set: MediaSet, sort: unknown): MediaSet =>
  Number(sort) === 2 ? { ...set, photos: set.photos.toReversed() } : set

function listed(call: Call, round: RoundKey, isShown: (copy: Media) => boolean) {
  const whole = selectionOf(call, round)
  return mediaReply(call, inOrder(narrowed(whole, isShown), call.body.sort), whole)
}

const sources: unknown[] = [photoStages.shooting, photoStages.beginner]

/** By `type`. */
const wanted = [() => true, isPicked, isToBeRefined]

/**
 * The selection window names its source as `status`, and begins with `isAfresh` 0. What is imported into that source later
 * comes in, too. Other screens only read.
 */
function listSelection(round: Readonly<Round>, call: Call) {
  const source = Number(call.body.status)
  const begins = Number(call.body.isAfresh) === 0 || !hasCopies(call, round)
  if ((begins || source === round.selectImgStatus) && sources.includes(source) && allowed(call, selectionStaff))
    addCopies(call, round, source)
  followSources(call, round)
  return listed(call, round, wanted[Number(call.body.type ?? 0)] ?? isToBeRefined)
}

/** Without a product: what is to be retouched. */
function listProduct(round: RoundKey, call: Call) {
  const { detailId } = call.body
  return listed(call, round, detailId ? ({ detailIds }) => detailIds.includes(Number(detailId)) : isToBeRefined)
}

export const photoViewEndpoints = [
  route('post', path('getSelectImgs'), stageListPages, ofRound(listSelection)),
  route('post', path('getImgsByDetailId'), orderPages, ofRound(listProduct)),
  route(
    'post',
    path('unSelectedImg'),
    selectionPage,
    ofRound((round, call) => listed(call, round, (copy) => !isPicked(copy))),
  ),
]
