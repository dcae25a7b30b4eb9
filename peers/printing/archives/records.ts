import { randomUUID } from 'node:crypto'
import type { DownloadRecord } from '../../../src/printing/downloads/downloads.api'
import type { Document } from '../../kernel/documents'
import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import type { DemoContent } from './demoArchive'

export interface ArchiveFields {
  storeId: number
  clerkId: number
  zipName: string
  /** 原片, 初修片, 选片, 精修片 or 设计片; else what the archive holds. */
  type: string
  /** Of photos: 0 as such, 1 in folders. */
  exportFolder?: number
  /** What a search finds it by: order numbers, names, mobiles. */
  keywords: string[]
}

export interface Archive extends Document, ArchiveFields {
  /** Part of its address, which asks for no sign-in. */
  key: string
  createTime: string
  /** Its name among the stored files, once it is packed. */
  stored?: string
  fileSize: number
  /** Of the demo's own archives, which are made when they are asked for. */
  demo?: DemoContent
  /** The demo's packing goes on for so many milliseconds after somebody first looks, that is until `readyAt`. */
  packingTime?: number
  readyAt?: number
  bytesPerSecond?: number
  /** Somebody has cleared the server's disk. */
  isGone?: boolean
}

declare module '../../kernel/records' {
  interface RecordKinds {
    // kept demo studios know them by this name
    exportPackages: Archive
    downloadRecords: Required<DownloadRecord>
  }
}

export const insertArchive = ({ collection }: Studio, fields: ArchiveFields & Partial<Archive>) =>
  collection('exportPackages').insert({ key: randomUUID(), createTime: momentText(), fileSize: 0, ...fields })
