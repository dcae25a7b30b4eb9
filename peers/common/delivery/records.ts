import type { RoundKey } from '../orders/records'

interface ReworkCategory {
  id: number
  storeId: number
  categoryName: string
}

/** Somebody who answers for a rework: `type` "0" a staff member, "1" a factory under its id and name. */
interface DutyClerk {
  type: string
  clerkId: number
  clerkName: string
}

export const blankRework = {
  categoryId: '' as number | '',
  /** Who takes it on. */
  clerkId: '' as number | '',
  clerkStoreId: '' as number | '',
  remark: '',
  orderDetailIdList: [] as number[],
  imgUrlList: [] as string[],
  /** 员工 or 厂家; empty where nobody was asked. */
  dutyType: '',
  dutyClerks: [] as DutyClerk[],
}

/** Products of one round go back to be made again. `storeId` is the order's. */
export type Rework = typeof blankRework & RoundKey & { id: number; storeId: number; createTime: string }

export const byMail = '邮寄'
/** How customers get their products. */
export const pickupWays = ['到店自取', byMail, '送件上门']
/** From the planned sending to the planned arrival. */
export const daysAtFactory = 6

declare module '../../kernel/records' {
  interface RecordKinds {
    reworks: Rework
    reworkCategories: ReworkCategory
  }
}
