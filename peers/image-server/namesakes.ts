/* Photos that bear the name of an earlier one: staff say whether they are its corrections. */
import type { Origin, QuestionsReply } from '../../src/stages/namesakes/namesakes.api'
import { findRound, orderGone } from '../common/orders/findOrders'
import { keyOf, roundOf, type RoundKey } from '../common/orders/records'
import { followSources } from '../common/selection/copies'
import { mediaOf } from '../common/stages/photoFigures'
import { blankMedia } from '../common/stages/records'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { refusalOfResult } from '../stages/applyResult'
import { photoRow, videoRow } from '../stages/mediaRows'
import { importers } from '../stages/menu'
import { keyOfMedia, withSeenMedia } from '../stages/photoChanges'
import { compare, corrected } from './storePhoto'
import type { Item } from './whatItIs'

/** The photos that were there before it and that it may correct, the likeliest first. */
function possiblyCorrected<Kind extends Item>(call: Call<unknown>, photo: Kind) {
  const clerkId = call.collection('uploadRecords').find(photo.uploadRecordId)?.clerkId ?? 0
  const { verdict } = compare(call, photo, { ...photo, name: photo.cameAs, clerkId }, photo.id)
  if (verdict.is === 'another') return []
  return (verdict.is === 'unclear' ? verdict.photos : [verdict.photo]) as Kind[]
}

function originOf({ collection }: Call<unknown>, { uploadRecordId, shot }: Item): Origin {
  const importer = collection('clerks').find(collection('uploadRecords').find(uploadRecordId)?.clerkId)
  const takenAt = shot.taken.replace(/^(\d+):(\d+):/, '$1-$2-')
  return {
    importedBy: importer?.name ?? '',
    importId: uploadRecordId,
    takenAt,
    camera: [shot.camera, shot.serial].filter(Boolean).join(' '),
  }
}

function listQuestions(call: Call) {
  const round = findRound(call, call.body)
  if (!round) return orderGone
  const { photos, videos } = mediaOf(call, round, call.body.status)
  const ask = <Kind extends Item, Row>(all: Kind[], rowOf: (one: Kind) => Row) =>
    all
      .filter(({ isUnclear }) => isUnclear)
      .map((newer) => ({ newer, earlier: possiblyCorrected(call, newer) }))
      .filter(({ earlier }) => earlier.length)
      .map(({ newer, earlier }) => {
        const row = (one: Kind) => ({ ...rowOf(one), ...originOf(call, one) })
        return { newer: row(newer), earlier: earlier.map(row) }
      })
  return ok({
    imgs: ask(photos, (photo) => photoRow(call, photo)),
    videos: ask(videos, (film) => videoRow(call, film)),
  } satisfies QuestionsReply)
}

interface Answers extends Partial<RoundKey> {
  status?: number
  /** By kind and id, as `versions` names them. */
  answers?: { newer: string; corrected?: string }[]
}

/** The newer photo's content takes the place of the older one, whose remarks and picks stay. */
function putInPlace(call: Call<unknown>, kind: 'photos' | 'videos', newer: Item, older: Item) {
  const files = call.collection(kind as 'photos')
  files.patch(older.id, corrected({ ...blankMedia, ...older }, newer))
  // what customers have picked meanwhile stays picked
  for (const copy of files.where({ ...keyOf(newer), sourceId: newer.id })) {
    if (copy.detailIds.length) files.patch(copy.id, { sourceId: older.id })
    else files.remove(copy.id)
  }
  files.remove(newer.id)
}

function settle(call: Call<Answers>) {
  const { answers = [] } = call.body
  const refusal = refusalOfResult(call, call.body)
  if (refusal) return refusal
  const round = roundOf(call, call.body)!
  const idsOf = (kind: string) =>
    answers.flatMap(({ newer, corrected: older = '' }) =>
      [newer, older].filter((key) => key.startsWith(kind)).map((key) => Number(key.split('-')[1])),
    )
  return withSeenMedia(call, { photos: idsOf('img'), videos: idsOf('video') }, (found) => {
    const byKey = new Map(found.map((one) => [keyOfMedia(one.kind, one.item), one]))
    const isOfStage = found.every(
      ({ item }) => item.status === Number(call.body.status) && roundOf(call, item) === round,
    )
    if (!isOfStage) return refuse('所选照片不属于该订单')
    const alreadyCorrected = new Set<string>()
    for (const { newer, corrected: older } of answers) {
      // of two that would correct the same photo, the second is asked about again
      if (older && alreadyCorrected.has(older)) continue
      const { kind, item } = byKey.get(newer)!
      const meant = older && byKey.get(older)
      if (older) alreadyCorrected.add(older)
      if (meant && meant.kind === kind) putInPlace(call, kind, item as Item, meant.item as Item)
      else call.collection(kind as 'photos').patch(item.id, { isUnclear: false })
    }
    followSources(call, round)
    return ok(null, '已保存')
  })
}

export const namesakeEndpoints = [
  route('post', 'sorvane/picture/getNamesakes', importers, listQuestions),
  route('post', 'sorvane/picture/settleNamesakes', importers, settle),
]
