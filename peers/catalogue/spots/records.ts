/** What groups the spots of a store. */
export interface SpotCategory {
  id: number
  /** 0: every store has it, and none can delete it. */
  storeId: number
  scenicType: string
}

/** A set in the studio or a place outside where customers are photographed. */
export interface Spot {
  id: number
  storeId: number
  scenicName: string
  scenicTypeId: number
  /** Its class, which no screen edits. */
  type: string
  /** How demanding a shooting is there. */
  level: string
}

declare module '../../kernel/records' {
  interface RecordKinds {
    spotCategories: SpotCategory
    spots: Spot
  }
}
