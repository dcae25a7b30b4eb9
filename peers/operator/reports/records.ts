/** What the operator's sales know of a store. One a store at most. */
export interface StoreProfile {
  id: number
  storeId: number
  /** How the operator has won it. */
  sourceType: string
  /**
   * Of the stores that exist in the demo by their names only: how many orders they take in a week. Their figures follow
   * from that, and what really happens there comes on top.
   */
  ordersAWeek: number
}

declare module '../../kernel/records' {
  interface RecordKinds {
    storeProfiles: StoreProfile
  }
}
