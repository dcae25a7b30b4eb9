import { userInfo } from '@/common/session'

/** The lower, the further someone reaches. A leader heads a store or reads its money. */
const levels = { platformStaff: 2, leader: 3 }

/** The servers send it as a number or as text. */
const ownLevel = () => Number(userInfo()?.roleLevel ?? Infinity)

/** One of the platform operator's own accounts. */
export const isOperator = () => ownLevel() <= levels.platformStaff
/** The operator's staff who keep the content that all stores share. */
export const isContentTeam = () => ownLevel() === levels.platformStaff
/** Leads a store or reads its money, as the operator does too. With a level: in the store that has it. */
export const isLeader = (roleLevel: number | string = ownLevel()) => Number(roleLevel) <= levels.leader
/** Whether the user gets at a store's own records: leaders those of their whole group. */
export const reaches = (storeId: number) => isLeader() || storeId === userInfo()?.storeId
export const isSuperAdministrator = () => userInfo()?.roleName === '超级管理员'
