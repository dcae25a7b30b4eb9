import { photoFormats } from '../../facts/codes'
import { photoStages } from '../../facts/photos'
import type { ListedPicture, ListedVideo } from '../../src/common/photos/photo'
import { orderPages } from '../common/callers'
import { findRound, orderGone } from '../common/orders/findOrders'
import { keyOf, type RoundKey } from '../common/orders/records'
import { awaitsSync, mediaOf } from '../common/stages/photoFigures'
import { blankShot, type Media, type Photo, type Video } from '../common/stages/records'
import { ok, route, type Call } from '../kernel/endpoint'
import { groupBy } from '../kernel/lists'
import { likeness } from './likeness'
import { isRaw, photoRow, videoRow } from './mediaRows'

export interface MediaSet {
  photos: Readonly<Photo>[]
  videos: Readonly<Video>[]
}

export const narrowed = ({ photos, videos }: MediaSet, keeps: (item: Readonly<Media>) => unknown): MediaSet => ({
  photos: photos.filter(keeps),
  videos: videos.filter(keeps),
})

const fixedProducts: Record<number, string> = { [-1]: '入底', [-2]: '入册' }

/** Photos and films as they are listed: with their addresses, the names of their products and the ids of their sources. */
export function mediaRows(call: Call<unknown>, { photos, videos }: MediaSet) {
  const products = call.collection('orderProducts')
  const namesOf = ({ detailIds }: Media) =>
    detailIds.flatMap((id) => fixedProducts[id] ?? products.find(id)?.productName ?? [])
  return {
    imgs: photos.map((photo) => ({
      productNames: namesOf(photo),
      ...photoRow(call, photo),
      byImgId: photo.sourceId,
    })) satisfies ListedPicture[],
    videos: videos.map((film) => ({
      ...videoRow(call, film),
      productNames: namesOf(film),
      byVideoIds: film.sourceId,
    })) satisfies ListedVideo[],
  }
}

/** The reply of every call that lists photos. What isn't synced is counted in `whole`. */
export function mediaReply(call: Call<unknown>, shown: MediaSet, whole = shown) {
  const lacking = narrowed(whole, (item) => awaitsSync(item, call.store.id))
  return ok({ ...mediaRows(call, shown), notSyncImgNum: lacking.photos.length, notSyncVideoNum: lacking.videos.length })
}

/** As `status`: what the selection has deleted. */
const removed = 5

function removedOf({ collection }: Call<unknown>, round: RoundKey) {
  const where = { ...keyOf(round), status: photoStages.select as number, isRemoved: true }
  return { photos: collection('photos').where(where), videos: collection('videos').where(where) }
}

const stemOf = ({ imgName }: Photo) => imgName.replace(/\.[^.]*$/, '')
/** The shot that a photo shows, whichever number its name was given to tell it from another camera's. */
function shotOf(photo: Photo) {
  const { taken, fraction, serial } = { ...blankShot, ...photo.shot } // photos that were stored long ago have none
  return taken && [stemOf(photo).replace(/\(\d+\)$/, ''), taken, fraction, serial].join(' ')
}

/**
 * The products that photos are meant for: a source's are those of its copy in the selection; a fine-retouched photo's are
 * those of the picked photo of its shot, else of its name, and of several the one from the folder that is most like its own.
 */
function withPicks(call: Call<unknown>, round: RoundKey, { photos, videos }: MediaSet): MediaSet {
  const copies = mediaOf(call, round, photoStages.select)
  const [named, shown] = [groupBy(copies.photos, stemOf), groupBy(copies.photos, shotOf)]
  function copiesOf(photo: Photo) {
    if (photo.status !== photoStages.refiner)
      return (named.get(stemOf(photo)) ?? []).filter(({ sourceId }) => sourceId === photo.id)
    const namesakes = (shotOf(photo) && shown.get(shotOf(photo))) || (named.get(stemOf(photo)) ?? [])
    const best = Math.max(...namesakes.map(({ folder }) => likeness(folder, photo.folder)))
    return namesakes.filter(({ folder }) => likeness(folder, photo.folder) === best)
  }
  const picksOf = (own: Media[]) => [...new Set(own.flatMap(({ detailIds }) => detailIds))]
  return {
    photos: photos.map((photo) => ({ ...photo, detailIds: picksOf(copiesOf(photo)) })),
    videos: videos.map((film) => ({
      ...film,
      detailIds: picksOf(copies.videos.filter(({ sourceId }) => sourceId === film.id)),
    })),
  }
}

type Query = Partial<Record<keyof RoundKey | 'status' | 'type' | 'imgSuffix' | 'repaireCount', number | string>>

function listStage(call: Call<Query>) {
  const round = findRound(call, call.body)
  if (!round) return orderGone
  const { status, type, imgSuffix, repaireCount } = call.body
  if (Number(status) === removed) return mediaReply(call, removedOf(call, round))

  const whole = mediaOf(call, round, status)
  let shown = narrowed(
    whole,
    (item) =>
      (type === undefined || item.type === Number(type)) &&
      (!Number(repaireCount) || item.repaireCount === Number(repaireCount)),
  )
  if (imgSuffix) {
    const wantsRaw = Number(imgSuffix) === photoFormats.raw
    const photos = shown.photos.filter(({ imgName }) => isRaw(imgName) === wantsRaw)
    shown = { photos, videos: wantsRaw ? [] : shown.videos }
  }
  const hasPicks = Number(status) !== photoStages.select && Number(status) !== photoStages.designer
  return mediaReply(call, hasPicks ? withPicks(call, round, shown) : shown, whole)
}

export const photoListEndpoints = [route('post', 'sorvane/photograph/getOrderImgs', orderPages, listStage)]
