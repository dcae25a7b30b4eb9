import { taskStates, taskTypes } from '../../../facts/photos'
import type { RoundKey } from '../orders/records'

/** `isDel` of what the clean-up has taken from its image server. */
export const cleared = 2

/** What the camera has written into a photo, which retouching keeps: when it was taken, and by which camera. */
export const blankShot = { taken: '', fraction: '', camera: '', serial: '' }
export type Shot = typeof blankShot

export const blankMedia = {
  /** The kind of import: 0 plain, 1 溶图, 2 对比图, 3 排版图. */
  type: 0,
  /** The folder that it was chosen in, where a stage tells equal names apart by it. */
  folder: '',
  /** The folder and the name that its present content came in; those of a repair may be others. */
  cameFrom: '',
  cameAs: '',
  /** The stores whose image servers have a copy. */
  syncStoreIds: [] as number[],
  isDel: 0,
  inCloud: false,
  /** Where it lies if it went straight to cloud storage; it has no `file` then. */
  cloudUrl: '',
  /** SHA-256 of its bytes. */
  digest: '',
  /** The digests that it had before it was corrected. */
  formerDigests: [] as string[],
  size: 0,
  shot: blankShot,
  /** Named as an earlier photo is, and nobody has said yet whether it is that one's correction. */
  isUnclear: false,
  /** Its name among the image server's files, which many records may share. */
  file: '',
  uploadRecordId: 0,
  remark: '',
  customerRemark: '',
  /** The round of repairs that brought it; 0 is the first delivery. */
  repaireCount: 0,
  repairAsked: false,
  /** In the selection: the record that it is a copy of. */
  sourceId: 0,
  /** In the selection: -1 入底, -2 入册, else ids of the order's products. */
  detailIds: [] as number[],
  folderId: 0,
  isRemoved: false,
}

export type Media = typeof blankMedia &
  RoundKey & {
    id: number
    status: number
    /** The store whose image server received it; 0 where none did. */
    storeId: number
    createTime: string
  }
export type Photo = Media & { imgName: string; accountingStatus: number }
export type Video = Media & { videoName: string; isAccounting: number }

/** A file that an import has brought: it counts for the import, whatever becomes of the photo. */
interface ArrivedFile {
  id: number
  uploadRecordId: number
  /** Its place in the import. */
  path: string
  digest: string
}

interface ImportError {
  filePath: string
  errorReason: string
  /** A photo that shows what was refused, if there is one. */
  photoId?: number
}

export const blankUploadRecord = {
  type: taskTypes.import as number,
  importStatus: taskStates.waiting as number,
  /** 1: the image server pushes by itself. */
  pushType: 0,
  /** The store that a sync copies to. */
  syncStoreId: 0,
  imgNum: 0,
  /** Failures included. */
  finishNum: 0,
  successNum: 0,
  errorNum: 0,
  errors: [] as ImportError[],
  /** The import window's sync has saved its result and its log entry. */
  isClosed: false,
  /** Pinned tasks have one, the last pinned the highest. */
  topIndex: 0,
  /** Where an import for idle times finds its files. */
  folderPath: '',
  startTime: '',
  finishTime: '',
  /** When the image server works at it, in milliseconds; 0 for an import, which goes as fast as its files arrive. */
  startsAt: 0,
  endsAt: 0,
}

/** A task of an image server: an import, a push to cloud storage or a sync to another store. */
export type UploadRecord = typeof blankUploadRecord &
  RoundKey & { id: number; status: number; storeId: number; clerkId: number; uploadTime: string }

/** The newest program of the image servers. */
export const newestProgram = '3.6.2'

/** How an image server is installed, under the names of the operator's register. */
export const blankServerSetup = {
  /** Host and port; empty for the demo's own, which has another one at every start. */
  imgServer: '',
  imgServerVersion: newestProgram,
  threadCount: 8,
  /** How many imports it runs at the same time. */
  importCount: 5,
  /** Of the service that upgrades it. */
  imgUpdatePort: 8089,
  jarPath: 'D:\\imgServer\\server.jar',
  uploadPath: 'D:\\photos',
  pathSize: 1,
  /** Which of its upload paths is in use. */
  pathIndex: 1,
  createUser: '季晓',
  updateUser: '季晓',
  remoteAccount: '',
  remoteCode: '',
  remark: '',
  fireWallStatus: 1,
  sleepStatus: 0,
  autoExecute: 0,
  ipFixed: 0,
}
export type ServerSetup = typeof blankServerSetup

/** Sizes are in GB. `id` is that of its store. */
export interface ImageServer {
  id: number
  setup: ServerSetup
  totalSpace: number
  usedSpace: number
  threadNum: number
  totalMemory: number
  freeMemory: number
  osName: string
  osVersion: string
  needUpgrade: number
  /** 1: the store may upgrade it without customer service. */
  upgradeStatus: number
  isForce: number
  planUpgradeTime: string
  /** When a running upgrade will be done, in milliseconds. */
  upgradedAt: number
}

export const blankImageServer: Omit<ImageServer, 'id'> = {
  setup: blankServerSetup,
  totalSpace: 3726,
  usedSpace: 1482,
  threadNum: 12,
  totalMemory: 32,
  freeMemory: 21.4,
  osName: 'Windows 10',
  osVersion: '10.0',
  needUpgrade: 0,
  upgradeStatus: 1,
  isForce: 0,
  planUpgradeTime: '',
  upgradedAt: 0,
}

declare module '../../kernel/records' {
  interface RecordKinds {
    photos: Photo
    videos: Video
    uploadRecords: UploadRecord
    arrivedFiles: ArrivedFile
    imageServers: ImageServer
  }
}
