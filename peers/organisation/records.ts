import { createHash } from 'node:crypto'

export interface StoreGroup {
  id: number
  name: string
  managerName: string
  logoUrl: string
  createTime: string
}

export const storeTypes = { child: 0, wedding: 1, combined: 2 }

export interface Store {
  id: number
  storeGroupId: number
  name: string
  /** One of `storeTypes`. */
  storeType: number
  phone: string
  address: string
  managerName: string
  logoUrl: string
  createTime: string
}

export interface Department {
  id: number
  storeId: number
  /** 0 for a department of the store itself. */
  parentId: number
  departmentName: string
}

export interface Role {
  id: number
  name: string
  roleLevel: number
  /** Permission flags that the role doesn't have; "*" stands for any text. */
  denied: string[]
}

export interface Clerk {
  id: number
  /** The store that employs the person; managers may enter the group's other stores too. */
  storeId: number
  departmentId: number
  roleId: number
  name: string
  /** Mobile number, which is the sign-in account too. */
  account: string
  passwordHash: string
  headUrl: string
  /** 1 at work, 0 left. */
  status: number
}

export interface Session {
  id: number
  token: string
  clerkId: number
  storeId: number
}

export const hashPassword = (password: string) => createHash('sha256').update(`studio:${password}`).digest('hex')

/** The accounts that the demo names to whoever starts it. */
export const demoPassword = 'demo2026'
export const demoAccounts = [
  { role: '店长', account: '13800000001' },
  { role: '前台', account: '13800000002' },
  { role: '平台运营', account: '13800000003' },
]

declare module '../kernel/records' {
  interface RecordKinds {
    storeGroups: StoreGroup
    stores: Store
    departments: Department
    roles: Role
    clerks: Clerk
    sessions: Session
  }
}
