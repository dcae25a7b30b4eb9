/** How samples and customers' photos keep their files: lists as JSON texts. */
export interface PhotoSet {
  urls: string
  /** Parallel to `urls`. */
  thumbnailUrls: string
  waterUrls: string
  /** Pictures of QR codes by which customers buy. */
  buyLinks: string
  /** Diagrams of how the lamps stood. */
  lampUrls: string
  videoUrls: string
}

export const blankPhotoSet: PhotoSet = {
  urls: '[]',
  thumbnailUrls: '[]',
  waterUrls: '[]',
  buyLinks: '[]',
  lampUrls: '[]',
  videoUrls: '[]',
}

/** A finished shoot that the operator shows to all stores. */
export interface Sample extends PhotoSet {
  id: number
  /** An entry of the store dictionaries. */
  type: number
  sampleTitle: string
  /** 1 shown, 0 hidden. */
  status: number
  createTime: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    samples: Sample
  }
}

/** Pictures with their copies, as a record keeps them. */
export const pictureLists = (urls: string[]) => ({
  urls: JSON.stringify(urls),
  thumbnailUrls: JSON.stringify(urls),
  waterUrls: JSON.stringify(urls),
})
