import type { BestCase } from '../../../src/common/cases/cases'

/** What the platform's operator writes for all studios. */

/** A label of the photo-control boards, or of the shared content where `type` is "4" and `storeId` 0. */
export interface ScheduleLabel {
  id: number
  storeId: number
  type: string
  scheduleLabel: string
}

/** An entry of the knowledge base: a plan to read and to take away. */
export interface LibraryCase {
  id: number
  title: string
  thumbnailUrl: string
  caseType: number
  labelIds: string
  isHot: number
  falseBrowserNum: number
  falseDownNum: number
  realBrowserNum: number
  realDownNum: number
  zipUrl: string
  zipName: string
  /** Megabytes. */
  zipLength: number
  content: string
  isShow: number
  updateTime: string
}

export interface VersionNote {
  id: number
  versionNum: string
  versionTitle: string
  versionDescribe: string
  /** Of the store dictionary of products. */
  productType: number | ''
  /** JSON: a list of `{ imgUrl, videoId }`. */
  videos: string
  /** 1 published. */
  status: number
  createTime: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    scheduleLabels: ScheduleLabel
    bestCases: BestCase
    caseLibrary: LibraryCase
    versionNotes: VersionNote
  }
}
