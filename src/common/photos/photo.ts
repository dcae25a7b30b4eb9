import { userInfo } from '@/common/session'

/** What photos and films share, as the services send them. An address that a file lacks is the empty text. */
interface Listed {
  id: number
  /** In which it was imported; empty or missing where that isn't known. */
  folder?: string | null
  /** Changes with its content; the copies of the selection have it too. Not every service tells it. */
  version?: string
  isDel: number
  isSync: number
  sourceStoreName: string
  remark: string | null
  customerRemark: string | null
  /** The products that the customer has put it into, and their lines of the order. */
  productNames?: string[] | null
  detailIds?: number[] | null
  /** Submitted for repair, and not reported as repaired yet. */
  repairAsked?: boolean
  /** The photo bears the name of an earlier one, and nobody has said yet whether it is its correction. */
  isUnclear?: boolean
  size?: number
  createTime?: string
}

export interface ListedPicture extends Listed {
  imgName: string | null
  /** In the selection: the photo that it is a copy of. */
  byImgId?: number
  accountingStatus: number
  /** On the image server: the file, its large and its small preview. */
  offlineImg: string
  offlineThumbnail: string
  offlineThumbnail2: string
  /** The same in cloud storage, and one more preview. */
  imgUrl: string
  thumbnailUrl: string
  thumbnailUrl2: string
  thumbnailTime: string
}

export interface ListedVideo extends Listed {
  videoName: string | null
  /** In the selection: the film that it is a copy of. One id, whatever the name says. */
  byVideoIds?: number
  isAccounting: number
  offlineUrl: string
  videoUrl?: string
}

/**
 * A photo or a film. Their ids collide: `key` tells them apart, and a photo from the correction that has taken its place,
 * so that a mark holds for what was seen. Fields stay as they came, addresses unencoded.
 */
export type Photo = ((ListedPicture & { kind: 'img' }) | (ListedVideo & { kind: 'video' })) & {
  key: string
  name: string
  /** What tells it from the listed photos of the same name. */
  shownFolder?: string
  /** Makes the browser fetch a replaced photo anew. */
  stamp?: number | string
  /** Where the image server has no small picture, the cloud's goes before the full one. */
  isReviewed?: boolean
  /** Its copies on this computer, which go before any other address. A film's is `large`. */
  cached?: { small?: string; large?: string }
}

const photoKey = (kind: Photo['kind'], { id, version = '' }: Listed) => `${kind}-${id}-${version}`

/** What the services call a file of either kind, whatever it shows by now. */
export const fileKeyOf = ({ kind, id }: Photo) => `${kind}-${id}`

export const asPicture = (listed: ListedPicture): Photo => ({
  ...listed,
  kind: 'img',
  key: photoKey('img', listed),
  name: listed.imgName ?? '',
})

export const asVideo = (listed: ListedVideo): Photo => ({
  ...listed,
  kind: 'video',
  key: photoKey('video', listed),
  name: listed.videoName ?? '',
})

/** A picked photo's name, with its folder where the service says that the name alone tells nothing. */
export const placedName = ({ folder, imgName }: { folder?: string | null; imgName?: string | null }) =>
  (folder ? `${folder}/` : '') + (imgName ?? '')

/** Shows the folders of photos that share their name, as far as they differ. */
export function withFolders(photos: Photo[]) {
  const namesakes = new Map<string, Photo[]>()
  for (const photo of photos) {
    const name = photo.name.toLowerCase()
    namesakes.set(name, [...(namesakes.get(name) ?? []), photo])
  }
  for (const all of namesakes.values()) {
    if (all.length < 2) continue
    const paths = all.map(({ folder }) => (folder ? folder.split('/') : []))
    const first = paths[0]!.findIndex((step, place) => paths.some((path) => path[place] !== step))
    all.forEach((photo, place) => (photo.shownFolder = paths[place]!.slice(first < 0 ? 0 : first).join('/')))
  }
  return photos
}

/** The clean-up has taken it from the image server. */
export const isCleared = ({ isDel }: Photo) => Number(isDel) === 2
/** The photo lies on another store's image server only. */
export const isElsewhere = (photo: Photo) => String(photo.isSync) === '0' && !isCleared(photo)
export const isCounted = (photo: Photo) =>
  String(photo.kind === 'img' ? photo.accountingStatus : photo.isAccounting) !== '0'
export const isRawFile = ({ name }: Photo) => /\.(cr2|cr3|nef|raw|arw)$/i.test(name)

/** The contents that the user sees. Whoever changes photos says so, or a correction that has just come would be meant. */
export const versionsOf = (photos: readonly Photo[]) =>
  Object.fromEntries(photos.map((photo) => [fileKeyOf(photo), photo.version]))

/** The services keep the two kinds apart. */
export function idsByKind(photos: readonly Photo[]) {
  const idsOf = (wanted: Photo['kind']) => photos.flatMap(({ kind, id }) => (kind === wanted ? id : []))
  return { imgIds: idsOf('img'), videoIds: idsOf('video') }
}

const addressFields = {
  small: ['offlineThumbnail2', 'offlineThumbnail', 'offlineImg', 'thumbnailUrl2'],
  reviewed: ['offlineThumbnail2', 'thumbnailUrl2', 'offlineThumbnail', 'offlineImg'],
  large: ['offlineThumbnail', 'offlineImg', 'thumbnailUrl', 'thumbnailTime'],
  compared: ['offlineThumbnail', 'thumbnailUrl', 'offlineImg'],
  full: ['offlineImg', 'imgUrl'],
} as const

/** Of visible characters alone, with some of them written by their numbers. */
const isEncoded = (address: string) => /^[!-~]*%[0-9a-f]{2}[!-~]*$/i.test(address)

/** An address of the image server, which gives names as they are or encoded; cloud storage has always encoded them. */
export const encodedAddress = (address: string) =>
  isEncoded(address) ? address : encodeURI(address).replaceAll('#', '%23')

const isOnServer = (field: string) => field.startsWith('offline')
/** The service names the image server's copies also to a store that doesn't reach one. */
const cloudFirst = (one: string, other: string) => Number(isOnServer(one)) - Number(isOnServer(other))

/** The address to show or fetch a photo at; a film has one for every use. Empty where there is none. */
export function pictureOf(photo: Photo, use: Exclude<keyof typeof addressFields, 'reviewed'>) {
  const reachesServer = Boolean(userInfo()?.imgServer)
  if (photo.kind === 'video') {
    const addresses = [encodedAddress(photo.offlineUrl ?? ''), photo.videoUrl ?? '']
    return photo.cached?.large || (reachesServer ? addresses : addresses.toReversed()).find(Boolean) || ''
  }
  const cached = use !== 'full' && photo.cached?.[use === 'small' ? 'small' : 'large']
  if (cached) return cached
  const known = addressFields[use === 'small' && photo.isReviewed ? 'reviewed' : use]
  const fields = reachesServer ? known : known.toSorted(cloudFirst)
  const field = fields.find((name) => photo[name])
  if (!field) return ''
  const address = photo[field]
  if (!isOnServer(field)) return address
  const stamp = photo.stamp ? `${address.includes('?') ? '&' : '?'}timestamp=${photo.stamp}` : ''
  return encodedAddress(address) + stamp
}
