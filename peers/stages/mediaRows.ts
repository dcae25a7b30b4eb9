import { awaitsSync, isKeptIn } from '../common/stages/photoFigures'
import type { Media, Photo, Video } from '../common/stages/records'
import type { Call } from '../kernel/endpoint'

/** Below this path cloud storage shows what was pushed to it. */
export const pushedAddress = '/uploadFile/pushed'

export type PhotoSize = 'full' | 'large' | 'small'
type Asker = Pick<Call, 'collection' | 'store' | 'services'>

export const isRaw = (name: string) => /\.(cr2|cr3|nef|raw|arw)$/i.test(name)

/** Part of an address. It changes with the content, so that browsers may keep what they have loaded. */
export const tagOf = ({ id, file }: Media) => `${id}-${file.slice(0, 12)}`

/** Changes with the content, and with nothing else. */
export const versionOf = ({ digest, file }: Media) => (digest || file).slice(0, 12)

/** The image server gives names as they are, blanks and "#" included; cloud storage encodes them. */
function addresses({ store, services }: Asker, item: Media, kind: 'photos' | 'videos', name: string) {
  const path = (size: PhotoSize) => `/${kind}/${tagOf(item)}/${size}/`
  const isHere = store.hasImageServer && isKeptIn(item, store.id)
  return {
    onServer: (size: PhotoSize) => (isHere ? `http://${services.imageServer}${path(size)}${name}` : ''),
    inCloud: (size: PhotoSize) =>
      item.cloudUrl || (item.inCloud ? pushedAddress + path(size) + encodeURIComponent(name) : ''),
  }
}

function mediaRow<Item extends Media>({ collection, store }: Asker, item: Readonly<Item>) {
  const { file: _file, digest: _digest, formerDigests: _former, cloudUrl: _url, ...known } = item
  const { cameFrom: _from, cameAs: _as, shot: _shot, syncStoreIds: _stores, ...fields } = known
  return {
    // A field stands first, here and below: begun with a spread, each row gets a shape of its own and lists crawl.
    isSync: Number(!awaitsSync(item, store.id)),
    version: versionOf(item),
    ...fields,
    isDel: isKeptIn(item, store.id) ? 0 : item.isDel,
    sourceStoreName: collection('stores').find(item.storeId)?.name ?? '',
  }
}

/** A photo with its addresses, as the user's store reaches it. */
export function photoRow(asker: Asker, photo: Readonly<Photo>) {
  const { onServer, inCloud } = addresses(asker, photo, 'photos', photo.imgName)
  return {
    offlineImg: onServer('full'),
    ...mediaRow(asker, photo),
    offlineThumbnail: onServer('large'),
    offlineThumbnail2: onServer('small'),
    imgUrl: inCloud('full'),
    thumbnailUrl: inCloud('large'),
    thumbnailUrl2: inCloud('small'),
    thumbnailTime: inCloud('large'),
  }
}

export function videoRow(asker: Asker, video: Readonly<Video>) {
  const { onServer, inCloud } = addresses(asker, video, 'videos', video.videoName)
  return { ...mediaRow(asker, video), offlineUrl: onServer('full'), videoUrl: inCloud('full') }
}
