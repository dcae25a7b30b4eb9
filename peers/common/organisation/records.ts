import { createHash } from 'node:crypto'
import { staffStates, storeTypes } from '../../../facts/organisation'
import type { ChosenRegion } from '../../../src/common/regions/region'

const noRegion: ChosenRegion = {
  province: '',
  provinceName: '',
  city: '',
  cityName: '',
  country: '',
  countryName: '',
}

/** What only a group that the operator has given an account has. */
export const blankGroupAccount = {
  ...noRegion,
  address: '',
  /** With which its head signs in. */
  accountName: '',
  passwordHash: '',
  /** 0: the head can't sign in. */
  status: 1,
}

export interface StoreGroup extends Partial<typeof blankGroupAccount> {
  id: number
  name: string
  managerName: string
  logoUrl: string
  createTime: string
}

/** The platform operator's own store, which also owns the default roles. */
export const operatorStoreId = 222

/** What a store's form holds beside name, phone and logo, under the form's own names. */
export const blankStoreDetails = {
  ...noRegion,
  address: '',
  longitude: '',
  latitude: '',
  /** The manager's phone. */
  telephone: '',
  startTimeAm: '',
  endTimePm: '',
  qrUrl: '',
  businessLicense: '',
  sealUrl: '',
  isWatermark: 0,
  watermarkFont: '',
  watermarkTransparent: '' as number | '',
  watermarkFontSize: '' as number | '',
  watermarkUrl: '',
}
type StoreDetails = typeof blankStoreDetails

/** What the operator keeps about a store, under the names of its form. */
export const blankStoreRegister = {
  /** The person in charge; without one it is the manager. */
  bossName: '',
  bossPhone: '',
  storeSerialNumber: '',
  /** 0 a franchise, 1 run by its group itself, 2 the operator's own. */
  storeAttribute: 0,
  /** 0: its staff aren't offered the order-taking system. */
  isActivedOrderSystem: 1,
  /** 0 photography, 1 dresses, 2 weddings, 3 hotels. */
  businessType: 0,
  /** The business under which its group keeps it: 0 children, 1 weddings, 2 others. Empty: by its `storeType`. */
  typeId: '' as number | '',
  storeCover: '',
}
type StoreRegister = typeof blankStoreRegister

export interface Store extends StoreDetails, StoreRegister {
  id: number
  storeGroupId: number
  name: string
  /** One of `storeTypes`. */
  storeType: number
  /** Of the customer service. */
  phone: string
  managerName: string
  logoUrl: string
  /** The operator has registered one. */
  hasImageServer: boolean
  /** "1": customers may book online. */
  isOnlineBook: string
  /** The agreement printed on its order forms; null until one is saved. */
  orderInstructions: string | null
  /** The notice printed on its production sheets. */
  productionInstructions?: string
  createTime: string
  /** 1: deleted. The record stays, because orders and flows show the name. */
  isDel?: 1
  /** When it was deleted: what it did until then counts in every report of that time. */
  closedTime?: string
}

export const blankStore = {
  ...blankStoreDetails,
  ...blankStoreRegister,
  storeType: storeTypes.combined,
  logoUrl: '',
  hasImageServer: false,
  isOnlineBook: '0',
  orderInstructions: null,
}

export interface Department {
  id: number
  storeId: number
  /** 0 for a department of the store itself. */
  parentId: number
  departmentName: string
  sort: number | null
}

export interface UserGroup {
  id: number
  storeId: number
  groupName: string
  clerkIds: number[]
}

/** The lower, the further someone reaches. A leader heads a store or reads its money. */
export const levels = { platformHead: 1, platformStaff: 2, leader: 3, staff: 4 }

export interface Role {
  id: number
  /** The operator's store for a default role. */
  storeId: number
  /** The store that it was shared from; its owner otherwise. */
  originStoreId: number
  name: string
  remark: string
  /** "SUPER_MANAGER" marks the super administrator's role. */
  perms: string
  /** One of `levels`. */
  roleLevel: number
  createTime: string
}

/** What a role grants in a store. A store follows the operator's grants of a default role until it has its own. */
export interface RoleGrant {
  id: number
  roleId: number
  storeId: number
  permissionIds: number[]
}

/** An entry of the one tree from which menus, flags, hidden buttons and staff choices follow. */
export interface MenuEntry {
  id: number
  /** 0 at the top. */
  parentId: number
  /** One of `entryTypes`. */
  type: number
  name: string
  sort: number
  url: string
  /** Names by which the servers ask for the right, joined by commas. */
  perms: string
  icon: string
  /** Of a page: what the flags of its buttons begin with. */
  className: string
  /** Of a button: what its flag ends with. */
  idName: string
  /** No store is offered it. */
  isOperators: boolean
  /** Which declaration it was made from, whatever has been changed since; empty for one that the operator added. */
  declaredAs: string
}

export interface Clerk {
  id: number
  /** The store that employs the person; leaders may enter the group's other stores too. 0 for a visitor. */
  storeId: number
  /** 0 for none. */
  departmentId: number
  name: string
  /** Mobile number, which is the sign-in account too. */
  account: string
  passwordHash: string
  headUrl: string
  clerkQrCode: string
  /** One of `staffStates`. */
  status: number
  /** 1: head of the department. */
  isManager: number
  /** Travels with the form; nothing reads it. */
  isManage: number
  /** 0: lists mask the customers' phones. */
  isRead: number
  orderSystemAffirm: number
  orderSystemDelScheme: number
  customerScheduleInform: number
  /** 0: a photographer whom customers can't choose when they book online. */
  onlineStatus?: number
  roleIds: number[]
  /** Entries that the person holds beyond the roles, and those of the roles that the person doesn't. */
  granted: number[]
  withheld: number[]
  /** 1: deleted. The record stays, because orders and flows show the name. */
  isDel: number
  createTime: string
  /** When somebody who isn't at work any more was disabled or deleted: the last month is still paid. */
  leftTime?: string
}

export const blankClerk: Omit<Clerk, 'id' | 'storeId' | 'name' | 'account' | 'roleIds' | 'createTime'> = {
  departmentId: 0,
  passwordHash: '',
  headUrl: '',
  clerkQrCode: '',
  status: staffStates.atWork,
  isManager: 0,
  isManage: 0,
  isRead: 1,
  orderSystemAffirm: 1,
  orderSystemDelScheme: 0,
  customerScheduleInform: 0,
  granted: [],
  withheld: [],
  isDel: 0,
}

export interface Session {
  id: number
  token: string
  clerkId: number
  storeId: number
  /** The token of the first session, where the person has moved on from it to another store. */
  signIn?: string
}

export const hashPassword = (password: string) => createHash('sha256').update(`studio:${password}`).digest('hex')

/** The accounts that the demo names to whoever starts it. */
export const demoPassword = 'demo2026'
export const demoAccounts = [
  { role: '店长', account: '13800000001' },
  { role: '前台', account: '13800000002' },
  { role: '平台运营', account: '13800000003' },
]

declare module '../../kernel/records' {
  interface RecordKinds {
    storeGroups: StoreGroup
    stores: Store
    departments: Department
    userGroups: UserGroup
    roles: Role
    roleGrants: RoleGrant
    menuEntries: MenuEntry
    clerks: Clerk
    sessions: Session
  }
}
