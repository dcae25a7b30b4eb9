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

/** A file on its way: the chunks that have arrived, by number. */
export interface MediaUpload {
  id: number
  fileMd5: string
  chunkSizes: Record<number, number>
}

declare module '../kernel/records' {
  interface RecordKinds {
    cloudObjects: CloudObject
    media: Media
    mediaUploads: MediaUpload
  }
}
