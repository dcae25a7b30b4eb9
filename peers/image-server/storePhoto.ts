import { taskStates } from '../../facts/photos'
import { keyOf, type RoundKey } from '../common/orders/records'
import { blankMedia, type Media, type Shot, type UploadRecord } from '../common/stages/records'
import type { Call } from '../kernel/endpoint'
import { momentText } from '../kernel/moments'
import type { Studio } from '../kernel/records'
import type { Arrived } from './disk'
import { isFilm } from './films'
import { isNamed, isNamesake, nameOf, whatItIs, type Compared, type Item } from './whatItIs'

/** A file that the image server has received, or one that went straight to cloud storage. */
export type Incoming = Arrived | { name: string; cloudUrl: string; digest: string; size: number; shot: Shot }
/** How it is filed: the kind of import, the folder that it was chosen in, and whether it goes on to cloud storage. */
type Filing = Partial<Pick<Media, 'type' | 'folder' | 'inCloud'>>

/** Photos and films differ only in the names of two fields. */
const filesLike = ({ collection }: Studio, name: string) => collection((isFilm(name) ? 'videos' : 'photos') as 'photos')
const named = (name: string) =>
  (isFilm(name) ? { videoName: name, isAccounting: 1 } : { imgName: name, accountingStatus: 1 }) as {
    imgName: string
    accountingStatus: number
  }

/** Compares a file with the photos of its stage, or with those before one, and tells which of them have its name. */
export function compare(
  studio: Studio,
  place: RoundKey & Pick<Media, 'status' | 'type'>,
  file: Compared,
  before = Infinity,
) {
  const { orderId, growNum, status, type } = place
  const namesakes: Item[] = filesLike(studio, file.name)
    .where({ orderId, growNum, status, type })
    .filter((photo) => photo.id < before && isNamesake(photo, file.name))
    .map((photo) => ({ ...blankMedia, ...photo }))
  const importerOf = ({ uploadRecordId }: Item) => studio.collection('uploadRecords').find(uploadRecordId)?.clerkId
  return { namesakes, verdict: whatItIs(file, namesakes, importerOf) }
}

/** What of a photo changes with its content. */
type Content = Pick<
  Media,
  | 'file'
  | 'cloudUrl'
  | 'storeId'
  | 'inCloud'
  | 'digest'
  | 'size'
  | 'shot'
  | 'isDel'
  | 'syncStoreIds'
  | 'cameFrom'
  | 'cameAs'
  | 'uploadRecordId'
  | 'createTime'
>

/** The name, or the first numbered one that is free: "IMG_1.jpg", "IMG_1(2).jpg". */
function freeName(name: string, folder: string, namesakes: Item[]) {
  const taken = namesakes.filter((photo) => isNamed(photo.folder, folder)).map(nameOf)
  const [, stem, extension] = /^(.*?)(\.[^.]*)?$/.exec(name)!
  let free = name
  for (let number = 2; taken.some((one) => isNamed(one, free)); number++) free = `${stem}(${number})${extension ?? ''}`
  return free
}

/** What a photo gains by its content's coming again, perhaps in another store. */
function broughtAgain(photo: Item, brought: Pick<Media, 'file' | 'cloudUrl' | 'storeId' | 'inCloud'>): Partial<Media> {
  const file = photo.file || brought.file
  if (brought.inCloud) return { file, inCloud: true, cloudUrl: photo.cloudUrl || brought.cloudUrl }
  if (!photo.storeId || photo.storeId === brought.storeId) return { file, storeId: brought.storeId, isDel: 0 }
  return { file, syncStoreIds: [...new Set([...photo.syncStoreIds, brought.storeId])] }
}

/** Gives a photo the content of its correction. All that staff and customers have said of it stays. */
export function corrected({ formerDigests, digest: former }: Item, by: Content): Content & Partial<Media> {
  const { file, cloudUrl, storeId, inCloud, digest, size, shot, isDel, syncStoreIds } = by
  const { cameFrom, cameAs, uploadRecordId, createTime } = by
  return {
    file,
    cloudUrl,
    storeId,
    inCloud,
    digest,
    size,
    shot,
    isDel,
    syncStoreIds,
    cameFrom,
    cameAs,
    uploadRecordId,
    createTime,
    formerDigests: [...formerDigests, former],
  }
}

/**
 * Files a photo or a film under its import's round and stage, and counts it; what is no picture is counted as a failure.
 * The same file again is stored and counted once, whatever has become of it since. Only a certain correction takes the
 * place of another photo. Everything else gets a place of its own.
 */
export async function storePhoto(
  call: Pick<Call, 'collection' | 'services'>,
  task: Readonly<UploadRecord>,
  incoming: Incoming,
  { type = 0, folder = '', inCloud = false }: Filing = {},
) {
  const { name, digest } = incoming
  const { disk } = call.services
  const file = { uploadRecordId: task.id, path: folder ? `${folder}/${name}` : name, digest }
  const problem = 'path' in incoming && (await disk.faultOf(incoming))
  if (problem) return countFailure(call, task, file.path, problem)
  const { size, shot } = 'path' in incoming ? await disk.describe(incoming) : incoming

  // Nothing waits from here on: of two imports at once, the second meets what the first has stored.
  if (call.collection('arrivedFiles').where(file).length) return count(call, task, file.path)
  const place = { ...keyOf(task), status: task.status, type }
  const facts = { status: task.status, name, folder, digest, shot, uploadRecordId: task.id, clerkId: task.clerkId }
  const { verdict, namesakes } = compare(call, place, facts)
  const whereabouts =
    'path' in incoming
      ? { file: disk.keep(incoming), cloudUrl: '', storeId: inCloud ? 0 : task.storeId, inCloud }
      : { file: '', cloudUrl: incoming.cloudUrl, storeId: 0, inCloud: true }
  const content = {
    ...whereabouts,
    digest,
    size,
    shot,
    isDel: 0,
    syncStoreIds: [],
    cameFrom: folder,
    cameAs: name,
    uploadRecordId: task.id,
    createTime: momentText(),
  }
  const files = filesLike(call, name)
  if (verdict.is === 'known') files.patch(verdict.photo.id, broughtAgain(verdict.photo, whereabouts))
  else if (verdict.is === 'correction') files.patch(verdict.photo.id, corrected(verdict.photo, content))
  else {
    const isUnclear = verdict.is === 'unclear'
    const own = named(freeName(name, folder, namesakes))
    files.insert({ ...blankMedia, ...place, folder, ...content, isUnclear, ...own })
  }
  call.collection('arrivedFiles').insert(file)
  count(call, task, file.path)
}

/**
 * Counts an import anew, from what has arrived: a server that dies between two writes finds the right number at the next
 * try. A file that failed before and has come now is no failure any more.
 */
function count({ collection }: Studio, { id }: { id: number }, filePath: string, errorReason?: string) {
  const task = collection('uploadRecords').find(id)!
  const successNum = collection('arrivedFiles').where({ uploadRecordId: id }).length
  const errors = task.errors.filter((error) => error.filePath !== filePath)
  if (errorReason) errors.push({ filePath, errorReason })
  collection('uploadRecords').patch(id, {
    errors,
    successNum,
    errorNum: errors.length,
    finishNum: successNum + errors.length,
    startTime: task.startTime || momentText(),
    ...(task.importStatus !== taskStates.done && { importStatus: taskStates.running }),
  })
}

/** Counts a file that can't be stored. */
export function countFailure(studio: Studio, task: { id: number }, filePath: string, errorReason: string) {
  const hasArrived = studio.collection('arrivedFiles').where({ uploadRecordId: task.id, path: filePath }).length > 0
  if (!hasArrived) count(studio, task, filePath, errorReason)
}
