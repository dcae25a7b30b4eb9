/*
 * What a file is to the photos that are there already. Files that come straight to the image server, through the import
 * window, in archives or from cloud storage all meet here, one after the other, and nothing else decides. Every camera
 * names its first photo IMG_0001, and many retouchers their folder 初修: a name alone proves nothing.
 */
import { photoStages } from '../../facts/photos'
import type { Media, Photo, Shot, Video } from '../common/stages/records'
import { likeness } from '../stages/likeness'

export type Item = Readonly<Photo | Video>
export const nameOf = (item: Item) => ('imgName' in item ? item.imgName : item.videoName)
export const isNamed = (one: string, other: string) => one.toLowerCase() === other.toLowerCase()

/** A file of an import, or a photo that is compared anew. */
export type Compared = Pick<Media, 'status' | 'folder' | 'digest' | 'shot' | 'uploadRecordId'> & {
  name: string
  clerkId: number
}

export type Verdict =
  /** The same photo again. */
  | { is: 'known'; photo: Item }
  /** The correction of a photo, whose place it takes. */
  | { is: 'correction'; photo: Item }
  /** Another photo, whatever its name. */
  | { is: 'another' }
  /** One or the other, which only staff know; the likeliest stands first. */
  | { is: 'unclear'; photos: Item[] }

/** Undefined where the cameras say too little. */
function isSameShot(one: Shot, other: Shot, byOnePerson: boolean) {
  if (!one.taken || !other.taken) return undefined
  const differs = (field: keyof Shot) => Boolean(one[field] && other[field]) && one[field] !== other[field]
  if (differs('taken') || differs('fraction') || differs('camera') || differs('serial')) return false
  // two cameras of one model may both have released within that second
  const isProven = byOnePerson || (one.serial && other.serial) || (one.fraction && other.fraction)
  return isProven ? true : undefined
}

/** As far as both are known: a photo of a folder may come by itself the second time. */
function isSameFolder(one: string, other: string) {
  const shorter = Math.min(...[one, other].map((path) => (path ? path.split('/').length : 0)))
  return shorter === 0 || likeness(one, other) === shorter
}

/** At these stages the folder names the product: the same shot lies in the album and in the frame. */
const isSortedByProducts = (status: number) => status === photoStages.refiner || status === photoStages.designer

/** "IMG_1(2).jpg" may be the "IMG_1.jpg" that found its place taken. */
const withoutNumber = (name: string) => name.toLowerCase().replace(/\(\d+\)(?=(\.[^.]*)?$)/, '')
export const isNamesake = (photo: Item, name: string) => withoutNumber(nameOf(photo)) === withoutNumber(name)

/** `namesakes` are there, by their names with or without a number; `importerOf` tells who has brought them. */
export function whatItIs(file: Compared, namesakes: Item[], importerOf: (photo: Item) => number | undefined): Verdict {
  const isInPlace = ({ folder, cameFrom }: Item) =>
    isSameFolder(folder, file.folder) || (cameFrom !== '' && isSameFolder(cameFrom, file.folder))
  const closeness = ({ folder, cameFrom }: Item) =>
    Math.max(likeness(folder, file.folder), likeness(cameFrom, file.folder))
  const byCloseness = (one: Item, other: Item) => closeness(other) - closeness(one)

  const [known] = namesakes
    .filter((photo) => photo.digest === file.digest && (!isSortedByProducts(file.status) || isInPlace(photo)))
    .toSorted(byCloseness)
  if (known) return { is: 'known', photo: known }

  const possible = namesakes
    .filter((photo) => isNamed(nameOf(photo), file.name) || isNamed(photo.cameAs, file.name))
    // an import corrects nothing that it has brought itself
    .filter(({ uploadRecordId }) => uploadRecordId !== file.uploadRecordId)
    .map((photo) => ({ photo, isOwn: importerOf(photo) === file.clerkId }))
    .map((one) => ({ ...one, isSame: isSameShot(one.photo.shot, file.shot, one.isOwn) }))
    .filter(({ isSame }) => isSame !== false)
  if (!possible.length) return { is: 'another' }

  // an original is never replaced by itself, nor a correction by what it has corrected
  const isCertain = ({ photo, isSame, isOwn }: (typeof possible)[number]) =>
    isSame ? isInPlace(photo) : photo.repairAsked && isOwn && photo.folder === file.folder
  const certain = possible.filter(
    (one) => file.status !== photoStages.shooting && !one.photo.formerDigests.includes(file.digest) && isCertain(one),
  )
  if (certain.length === 1) return { is: 'correction', photo: certain[0]!.photo }
  const rank = ({ photo, isSame }: (typeof possible)[number]) => Number(isSame === true) + Number(photo.repairAsked)
  return {
    is: 'unclear',
    photos: possible
      .toSorted((one, other) => rank(other) - rank(one) || byCloseness(one.photo, other.photo))
      .map(({ photo }) => photo),
  }
}
