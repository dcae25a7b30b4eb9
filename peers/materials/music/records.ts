/** Music that plays on the customers' pages. What the operator's store has is the library for all others. */
export interface MusicEntry {
  id: number
  storeId: number
  bgmName: string
  bgmUrl: string
  /** One of the store's `musicCategories`. */
  type: number
  /** 1 shown, 0 hidden. */
  status: number
  /** 1 taken from the library, 0 uploaded by the store. */
  isLibrary: number
  /** The entry of the library that it was taken from; 0 otherwise. */
  libraryId: number
  originStoreId: number
  createTime: string
}

export interface MusicCategory {
  id: number
  storeId: number
  value: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    music: MusicEntry
    musicCategories: MusicCategory
  }
}
