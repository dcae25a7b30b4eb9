/** A file in the cloud storage: its name there and where the peers keep its bytes. */
export interface CloudObject {
  id: number
  key: string
  file: string
}

/** A stored video or sound of the courses and materials. */
export interface Media {
  id: number
  name: string
  url: string
  /** Seconds. */
  duration: number
  /** "1" 超清, "2" 高清, "3" 标清. */
  definition: string
}

/** A file that was sent or is on its way. */
export interface MediaUpload {
  id: number
  /** Of its beginning: a longer cut of the same film has the same. */
  fileMd5: string
  fileSize: number
  /** The chunks that have arrived, by number. */
  chunkSizes: Record<number, number>
  /** Of the whole file, once it is put together. */
  url: string
}

declare module '../kernel/records' {
  interface RecordKinds {
    cloudObjects: CloudObject
    media: Media
    mediaUploads: MediaUpload
  }
}
