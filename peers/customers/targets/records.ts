/** A target is for a month or for an activity. */
export const targetTypes = { month: 1, activity: 2 } as const
/** Which enquiries count. */
export const targetStandards = { all: 1, valid: 2 } as const
export const targetLevels = { store: 1, department: 2, person: 3 } as const

/** So many enquiries to win. A share is a target of its own, with kind, indicator and time of the one that it divides. */
export interface LeadTarget {
  id: number
  storeId: number
  /** 0 for a store's target. */
  parentId: number
  objectType: number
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
