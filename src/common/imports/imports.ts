import type { UserInfo } from '@/core/session'
import { localStore } from '@/core/storage'

/** The stages whose lists import photos. */
export const importStages = ['takePhotos', 'retouching', 'exquisiteRepair', 'design'] as const
export type ImportStage = (typeof importStages)[number]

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
}

/** A photo that a stage list hands to the import window. */
export interface ImportFile {
  path: string
  type: string
  name: string
  time: unknown
}

const runningKey = ({ storeId, clerkId }: UserInfo) => `${storeId}_${clerkId}-import` as const

/** How many imports the import window runs for a user; it keeps the number up to date. */
export const runningImports = (user: UserInfo) => Number(localStore.get(runningKey(user))) || 0

export const onRunningImportsChange = (user: UserInfo, changed: () => void) =>
  localStore.onChange(runningKey(user), changed)
