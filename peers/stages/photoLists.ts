import { ok, route, type Call } from '../kernel/endpoint'
import { findRound, orderGone } from '../orders/findOrders'
import { keyOf, type RoundKey } from '../orders/records'
import { isRaw, photoRow, videoRow } from './mediaRows'
import { awaitsSync, mediaOf } from './photoFigures'
import { photoStages, type Media, type Photo, type Video } from './records'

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
    imgs: photos.map((photo) => ({ productNames: namesOf(photo), ...photoRow(call, photo), byImgId: photo.sourceId })),
    videos: videos.map((film) => ({ ...videoRow(call, film), productNames: namesOf(film), byVideoIds: film.sourceId })),
  }
}

/** The reply of every call that lists photos. What isn't synced is counted in `whole`. */
export function mediaReply(call: Call<unknown>, shown: MediaSet, whole = shown) {
  const lacking = narrowed(whole, (item) => awaitsSync(item, call.store.id))
  return ok({ ...mediaRows(call, shown), notSyncImgNum: lacking.photos.length, notSyncVideoNum: lacking.videos.length })
}

/** As `status`: what the selection has deleted. */
const removed = 5
const formats = { ordinary: 1, raw: 2 }

function removedOf({ collection }: Call<unknown>, round: RoundKey) {
  const where = { ...keyOf(round), status: photoStages.select as number, isRemoved: true }
  return { photos: collection('photos').where(where), videos: collection('videos').where(where) }
}

/** A fine-retouched photo is meant for the products into which the customer put the photo of its name. */
function withPicks(call: Call<unknown>, round: RoundKey, { photos, videos }: MediaSet): MediaSet {
  const stem = ({ imgName }: Photo) => imgName.replace(/\.[^.]*$/, '')
  const picks = new Map(mediaOf(call, round, photoStages.select).photos.map((photo) => [stem(photo), photo.detailIds]))
  return { videos, photos: photos.map((photo) => ({ ...photo, detailIds: picks.get(stem(photo)) ?? [] })) }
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
    const wantsRaw = Number(imgSuffix) === formats.raw
    const photos = shown.photos.filter(({ imgName }) => isRaw(imgName) === wantsRaw)
    shown = { photos, videos: wantsRaw ? [] : shown.videos }
  }
  return mediaReply(call, Number(status) === photoStages.refiner ? withPicks(call, round, shown) : shown, whole)
}

export const photoListEndpoints = [route('post', 'sorvane/photograph/getOrderImgs', listStage)]
