/** Where help entries are filed: up to three levels, the same for all stores. */
export interface HelpCategory {
  id: number
  /** 0 at the top. */
  parentId: number
  categoryName: string
}

/** An entry of the help centre. Its categories are the path to it; the lower ones are empty where it lies higher. */
export interface HelpEntry {
  id: number
  categoryId1: number | ''
  categoryId2: number | ''
  categoryId3: number | ''
  title: string
  /** Of the store dictionary of products. */
  productType: number | ''
  /** JSON: a list of `{ imgUrl, videoId }`. */
  videos: string
  content: string
  isShow: number
  updateTime: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    helpCategories: HelpCategory
    helpEntries: HelpEntry
  }
}
