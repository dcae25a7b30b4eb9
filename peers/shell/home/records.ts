/** A shortcut of someone's home page. */
export interface QuickMenuRecord {
  id: number
  clerkId: number
  menuId: number
  /** From 0. */
  sort: number
}

/** A function that someone keeps among the often used ones. */
export interface OftenFunction {
  id: number
  clerkId: number
  functionId: number
}

/** Whom the home page has told of which version. */
export interface ReadNews {
  id: number
  clerkId: number
  versionId: number
}

declare module '../../kernel/records' {
  interface RecordKinds {
    quickMenu: QuickMenuRecord
    oftenFunctions: OftenFunction
    readNews: ReadNews
  }
}
