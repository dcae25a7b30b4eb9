/** A short film that customers view and share. */
export interface StudioVideoRecord {
  id: number
  storeId: number
  categoryId: number | ''
  videoName: string
  url: string
  pictureUrl: string
  thumbnailUrl: string
  sources: string
  fileSize: number | ''
  mimeType: string
  /** One of `publishStates`. */
  status: string
  releaseTime: string
  browsingNum: number
  shareNum: number
  getNum: number
  commendNum: number
}

export const blankVideo = {
  categoryId: '' as number | '',
  videoName: '',
  url: '',
  pictureUrl: '',
  thumbnailUrl: '',
  sources: '',
  fileSize: '' as number | '',
  mimeType: '',
}

declare module '../../kernel/records' {
  interface RecordKinds {
    studioVideos: StudioVideoRecord
  }
}
