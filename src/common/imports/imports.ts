import { createEventHook } from '@vueuse/core'
import { ref, shallowReactive } from 'vue'
import { signedInUser, type UserInfo } from '@/common/session'
import { openAppWindow } from '@/core/host'
import { localText, localValue, sessionValue } from '@/core/storage'
import { links } from '../links'

/** The stages whose lists import photos. */
export const importStages = ['takePhotos', 'retouching', 'exquisiteRepair', 'design'] as const
export type ImportStage = (typeof importStages)[number]

export type ImportOwner = Pick<UserInfo, 'storeId' | 'clerkId'>
/** Ends the names of a user's queues and databases. */
export const userKeyOf = ({ storeId, clerkId }: ImportOwner) => `_${storeId}-${clerkId}`

/** One batch of files on its way to the studio's image server. */
export interface UploadProgress {
  /** The batch's time stamp in ms. */
  id: string
  /** Stage and kind, such as "初修-照片". */
  processName: string
  customerName: string
  customerMobile: string
  orderNum: string
  uploadSuccessNum: number
  /** Files in the batch. */
  realNumber: number
  /** Of the upload, 0 to 100. */
  percent: number
  /** Of the server's check of the files, 0 to 100. */
  validPercent: number
  /** `unknown`: no server answers, so nobody can say yet whether all has arrived. */
  state?: 'waiting' | 'running' | 'unknown' | 'done' | 'failed'
  /** Why it failed. */
  problem?: string
  /** The upload record in which the server keeps why it refused files. */
  refusedIn?: number
}

/** A file of an import, as it is handed to the import window and written down. */
export interface ImportFile {
  /** On the disk; empty where the window that chose the file sends it. */
  path: string
  type: string
  /** What it is sent as. */
  name: string
  size?: number
  lastModified?: number
  /** When it was chosen. */
  time: number
  /** Its place in the stage; empty where its folder isn't known. */
  webkitRelativePath?: string
  /** Its path as it was picked. */
  chosenAs?: string
}

/** How many imports the import window runs for a user; it keeps the number up to date. */
export const runningCount = ({ storeId, clerkId }: UserInfo) => localValue<number>(`${storeId}_${clerkId}-import`)
export const runningImports = (user: UserInfo) => Number(runningCount(user).get()) || 0
/** How many of its batches have failed. */
export const failedCount = (user: ImportOwner) => localValue<number>(`faileCount${userKeyOf(user)}`)

/** Out of sight. It serves whoever was signed in when it loaded, so it loads anew, unless imports run in it. */
export function openImportWindow() {
  const reload = runningImports(signedInUser()) === 0
  return openAppWindow(`#${links.importWindow}`, 'import', { hidden: true, reload, width: 440, height: 640 })
}

/** The photos that each stage's list has handed to the import window. */
export const handedFiles = {
  takePhotos: localValue<ImportFile[]>('isTakes'),
  retouching: localValue<ImportFile[]>('isRetouchs'),
  exquisiteRepair: localValue<ImportFile[]>('isExquisite'),
  design: localValue<ImportFile[]>('isDesign'),
} satisfies Record<ImportStage, unknown>

/** An import that ended with failures, for the main window to show. */
export const failedImport = localText('errorShow')

/** The import window is to stop; it removes this and answers with `stopAnswer`. */
export const stopRequest = localValue<1>('isTasking')
export const stopAnswer = localValue<1>('handleTasking')

/** How far the batches are that a stage's list uploads itself, in this window. */
export const uploadProgress = (stage: ImportStage) => sessionValue<UploadProgress[]>(`percentArr-${stage}`)
/** One entry for each of them that isn't finished. */
export const queuedUploads = (stage: ImportStage) => sessionValue<{ timestamp: string }[]>(`fileArr-${stage}`)
/** What stops each of them, by its time stamp. The session store outlasts a reload; these, like their files, don't. */
export const runningUploads = shallowReactive(new Map<string, () => Promise<void>>())
/** The server has refused files of the upload record with this id. */
export const refusedUploads = createEventHook<number>()

/** The main frame has opened the import window: photos for the image server are handed to it. */
export const hasImportWindow = ref(false)
