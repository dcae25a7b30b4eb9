import type { Studio } from './index'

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

export function seedHome({ collection }: Studio) {
  collection('workloads').insert({
    storeId: 1,
    customers: { FOLLOW: 18, ALLOT: 5, AUDIT: 2, RESERVED: 7, ARRIVAL: 4, ORDER: 63 },
    today: { newNum: 9, reservedNum: 6, arrivalNum: 4, orderNum: 3, photoNum: 6, selectNum: 3 },
  })
  collection('workloads').insert({
    storeId: 2,
    customers: { FOLLOW: 11, ALLOT: 0, AUDIT: 1, RESERVED: 3, ARRIVAL: 2, ORDER: 41 },
    today: { newNum: 5, reservedNum: 3, arrivalNum: 2, orderNum: 1, photoNum: 2, selectNum: 4 },
  })
}
