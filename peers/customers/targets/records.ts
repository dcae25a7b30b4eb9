export const targetLevels = { store: 1, department: 2, person: 3 } as const

/** So many enquiries to win. A share is a target of its own, with kind, indicator and time of the one that it divides. */
export interface LeadTarget {
  id: number
  storeId: number
  /** 0 for a store's target. */
  parentId: number
  /** 1 for a month, 2 for an activity. */
  objectType: number
  /** 1 all enquiries count, 2 the valid ones. */
  objectStandard: number
  startTime: string
  activityId: number
  objectLevel: number
  departmentId: number
  clerkId: number
  objectTitle: string
  objectNum: number
  managerId: number
}

declare module '../../kernel/records' {
  interface RecordKinds {
    leadTargets: LeadTarget
  }
}
