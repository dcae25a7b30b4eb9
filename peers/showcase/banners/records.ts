/** A picture or film that a home page shows in turn with others. */
export interface Banner {
  id: number
  storeId: number
  /** The store that it was shared from; the own one otherwise. */
  originStoreId: number
  bannerName: string
  /** 1 on the home page, 10 in the mall. */
  type: number
  /** 1 shown, 0 hidden. */
  status: number
  isJump: number
  url: string
  /** A still picture of a film. */
  imgUrl: string
  sort: number
  createTime: string
}

/** The same for the training area, which all stores share. */
export interface TrainingBanner {
  id: number
  bannerName: string
  type: number
  status: number
  isJump: number
  url: string
  createTime: string
}

export const blankTrainingBanner = { bannerName: '', type: 1, status: 1, isJump: 0, url: '' }
export const blankBanner = { ...blankTrainingBanner, imgUrl: '' }

declare module '../../kernel/records' {
  interface RecordKinds {
    banners: Banner
    trainingBanners: TrainingBanner
  }
}
