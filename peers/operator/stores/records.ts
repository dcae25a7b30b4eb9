/** Which of the operator's people look after a store; 0 for a duty that nobody has. One a store at most. */
export interface StoreService {
  id: number
  storeId: number
  marketUserId: number
  saleUserId: number
  serviceUserId: number
  operationsUserId: number
  technicalUserId: number
}

/** How many customers a store can take on a day of the week; 1 is Monday. */
export interface WeekCapacity {
  id: number
  storeId: number
  week: number
  maximumCapacity: number
}

declare module '../../kernel/records' {
  interface RecordKinds {
    storeServices: StoreService
    weekCapacities: WeekCapacity
  }
}
