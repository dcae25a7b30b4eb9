/** What the icon of an item shows. */
export const fileTypes = { folder: 0, picture: 1, film: 2, document: 3, other: 4 }

/** A file or folder of a store's library. */
export interface LibraryFile {
  id: number
  storeId: number
  /** The folder that it lies in; 0 at the top. */
  parentId: number
  fileName: string
  /** One of `fileTypes`. */
  fileType: number
  /** Bytes. */
  fileSize: number
  /** Empty for a folder. */
  url: string
  clerkId: number
  createTime: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    libraryFiles: LibraryFile
  }
}
