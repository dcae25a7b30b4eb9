import { createHash } from 'node:crypto'
import type { Call } from '../kernel/endpoint'
import { momentText } from '../kernel/moments'
import type { Studio } from '../kernel/records'
import { keyOf } from '../common/orders/records'
import { likeness } from '../stages/likeness'
import { isRaw } from '../stages/mediaRows'
import { blankMedia, photoStages, taskStates, type Media, type UploadRecord } from '../common/stages/records'
import type { Arrived } from './disk'

/** A file that the image server has received, or one that went straight to cloud storage. */
export type Incoming = Arrived | { name: string; cloudUrl: string; digest: string }
/** How it is filed: the kind of import, the folder that it was chosen in, the round of repairs. */
export type Filing = Partial<Pick<Media, 'type' | 'folder' | 'repaireCount'>>

interface Manner {
  /** The user has said that it takes its place from another content. */
  replaces?: boolean
  /** It came in an archive, of whose names nobody was asked. */
  isPacked?: boolean
}

const digestOfNothing = createHash('sha256').digest('hex')
const isFilm = (name: string) => /\.(mp4|avi|mov)$/i.test(name)

/**
 * Which of a name's photos a file from that folder stands for. Equal names in other folders are other photos (page 1 of
 * each album), unless one waits for a repair that comes in an archive.
 */
function meantBy<Item extends Media>(
  all: Readonly<Item>[],
  task: { id: number },
  { folder, digest, isPacked }: { folder: string; digest: string; isPacked?: boolean },
) {
  // an import overwrites nothing that it has brought itself
  const namesakes = all.filter(
    (item) => item.uploadRecordId !== task.id || (item.cameFrom === folder && item.digest === digest),
  )
  const inPlace = namesakes.filter((item) => item.folder === folder)
  if (!isPacked) return inPlace
  const repeated = namesakes.filter((item) => item.digest === digest && item.cameFrom === folder)
  if (repeated.length || inPlace.length) return [...repeated, ...inPlace]
  const asked = namesakes.filter(({ repairAsked }) => repairAsked)
  const best = Math.max(...asked.map((item) => likeness(item.folder, folder)))
  const closest = asked.filter((item) => likeness(item.folder, folder) === best)
  return closest.length === 1 ? closest : []
}

/**
 * Files a photo or a film under its import's round and stage, and counts it; what is no picture is counted as a failure,
 * and false returned. The same file again is stored and counted once. Another content under a used name stands beside
 * the first among the shots, where two cameras give equal names, and replaces it at later stages and in cloud storage.
 */
export async function storePhoto(
  call: Pick<Call, 'collection' | 'services'>,
  task: Readonly<UploadRecord>,
  incoming: Incoming,
  { type = 0, folder = '', ...filing }: Filing = {},
  { replaces, isPacked }: Manner = {},
) {
  const { name } = incoming
  const { disk } = call.services
  const filePath = folder ? `${folder}/${name}` : name
  const isPhoto = !isFilm(name) && !isRaw(name)
  if (incoming.digest === digestOfNothing || ('path' in incoming && isPhoto && !(await disk.isPicture(incoming)))) {
    countFile(call, task, filePath, '文件已损坏，无法读取')
    return false
  }

  const content =
    'path' in incoming
      ? { digest: incoming.digest, file: disk.keep(incoming), cloudUrl: '', storeId: task.storeId }
      : { digest: incoming.digest, file: '', cloudUrl: incoming.cloudUrl, storeId: 0 }
  // cloud storage has one content at each place
  const standsBeside = task.status === photoStages.shooting && !replaces && !content.cloudUrl
  const place = { ...keyOf(task), status: task.status, type }
  function fieldsAmong<Item extends Media>(all: Readonly<Item>[]) {
    const namesakes = meantBy(all, task, { folder, digest: content.digest, isPacked })
    const same = namesakes.find(({ digest }) => digest === content.digest)
    const known = same ?? (standsBeside ? undefined : namesakes[0])
    const whereabouts =
      same && !content.cloudUrl
        ? { storeId: same.storeId, syncStoreIds: [...new Set([...same.syncStoreIds, task.storeId])] }
        : { syncStoreIds: [], inCloud: content.cloudUrl !== '', createTime: momentText() }
    const first = { ...blankMedia, ...place, folder, createTime: momentText() }
    return {
      ...first,
      ...known,
      ...content,
      ...whereabouts,
      ...filing,
      cameFrom: folder,
      isDel: 0,
      uploadRecordId: task.id,
    }
  }
  if (isFilm(name)) {
    const videos = call.collection('videos')
    videos.save({ isAccounting: 1, videoName: name, ...fieldsAmong(videos.where({ ...place, videoName: name })) })
  } else {
    const photos = call.collection('photos')
    photos.save({ accountingStatus: 1, imgName: name, ...fieldsAmong(photos.where({ ...place, imgName: name })) })
  }
  countFile(call, task, filePath)
  return true
}

/** Counts an import anew after one of its files was stored, or failed for a reason. */
export function countFile({ collection }: Studio, { id }: { id: number }, filePath: string, errorReason?: string) {
  const task = collection('uploadRecords').find(id)!
  const errors = task.errors.filter((error) => error.filePath !== filePath)
  if (errorReason) errors.push({ filePath, errorReason })
  const own = { uploadRecordId: id }
  const successNum = collection('photos').where(own).length + collection('videos').where(own).length
  collection('uploadRecords').patch(id, {
    errors,
    successNum,
    errorNum: errors.length,
    finishNum: successNum + errors.length,
    startTime: task.startTime || momentText(),
    ...(task.importStatus !== taskStates.done && { importStatus: taskStates.running }),
  })
}
