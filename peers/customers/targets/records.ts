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
