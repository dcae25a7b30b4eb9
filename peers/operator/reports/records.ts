/** What the operator's sales know of a store. One a store at most. */
export interface StoreProfile {
  id: number
  storeId: number
  /** How the operator has won it. */
  sourceType: string
  /**
   * Of the stores that the demo has beside those of its accounts, from 2 to 6: so many people more or less work there, and
   * so much use they make of what the operator offers.
   */
  size: number
}

/** A contact of the operator's staff with a store. */
export interface StoreVisit {
  id: number
  storeId: number
  clerkId: number
  time: string
  /** Entries of the dictionary; 0 where nothing was chosen. */
  methodId: number
  resultId: number
  remark: string
}

/** A label that the operator's staff have given a store. */
export interface StoreLabel {
  id: number
  storeId: number
  /** Of the dictionary, from which it may be deleted since. */
  labelId: number
  labelValue: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    storeProfiles: StoreProfile
    storeVisits: StoreVisit
    storeLabels: StoreLabel
  }
}
