import { photoStages } from '../../facts/photos'
import { keyOf, type RoundKey } from '../common/orders/records'
import { blankMedia, type Photo, type Video } from '../common/stages/records'
import { demoFilmFile, demoPhotoFile } from '../demo-files/photos'
import { momentText } from '../kernel/moments'
import type { Studio } from '../kernel/records'

function placeOf({ collection }: Studio, round: RoundKey, status: number) {
  const storeId = collection('orders').find(round.orderId)!.storeId
  const hasServer = collection('stores').find(storeId)!.hasImageServer
  const createTime = collection('arrangements').where(keyOf(round))[0]?.finished || momentText()
  return { ...blankMedia, ...keyOf(round), status, createTime, storeId: hasServer ? storeId : 0, inCloud: !hasServer }
}

/** So many more photos for a round's stage, in the order's store. The n-th of every stage shows the same picture. */
export function addDemoPhotos(
  studio: Studio,
  round: RoundKey,
  status: number,
  count: number,
  fields: Partial<Photo> | ((index: number) => Partial<Photo>) = {},
) {
  const photos = studio.collection('photos')
  const place = placeOf(studio, round, status)
  const before = photos.where({ ...keyOf(round), status }).length
  return Array.from({ length: count }, (_, index) => {
    const number = before + index
    return photos.insert({
      ...place,
      imgName:
        status === photoStages.designer ? `内页 ${number + 1}.jpg` : `DSC_${1001 + round.orderId * 37 + number}.jpg`,
      file: demoPhotoFile(round.orderId * 7 + number),
      accountingStatus: 1,
      ...(typeof fields === 'function' ? fields(index) : fields),
    })
  })
}

export function addDemoFilms(
  studio: Studio,
  round: RoundKey,
  status: number,
  count: number,
  fields: Partial<Video> = {},
) {
  const place = placeOf(studio, round, status)
  return Array.from({ length: count }, (_, index) =>
    studio
      .collection('videos')
      .insert({ ...place, videoName: `花絮 #${index + 1}.mp4`, file: demoFilmFile, isAccounting: 1, ...fields }),
  )
}
