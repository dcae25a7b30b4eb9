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

/** What is to be done in a store, until customers and schedules have records of their own that tell. */
export interface Workload {
  id: number
  storeId: number
  /** Customers by the code of their first status. */
  customers: Record<string, number>
  today: {
    newNum: number
    reservedNum: number
    arrivalNum: number
    orderNum: number
    photoNum: number
    selectNum: number
  }
}

declare module '../../kernel/records' {
  interface RecordKinds {
    workloads: Workload
    quickMenu: QuickMenuRecord
    oftenFunctions: OftenFunction
    readNews: ReadNews
  }
}
