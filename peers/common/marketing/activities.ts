import type { Fields } from '../../kernel/endpoint'
import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'

/** From 10 on, customers earn goods by inviting friends; below, they buy or sign up, and who sent them earns money. */
export const activityKinds: Readonly<Record<number, string>> = {
  1: '万人拼团',
  3: '分享报名',
  4: '客片欣赏',
  5: '限时秒杀',
  10: '先睹为快',
  11: '呼朋唤友免费版',
  12: '花絮抢先看',
  14: '一册两本',
  21: '呼朋唤友付费版',
}
export const roundKinds = { preview: 10, album: 14 } as const
export const invitesFriends = (activityType: number) => activityType >= 10

export const blankActivity = {
  activityType: 0,
  shareTitle: '',
  shareIco: '',
  activityStime: '',
  activityEtime: '',
  /** 1: it counts in the store's figures. */
  isStatistics: 1,
  /** "1": the store's page shows it. */
  isShow1: '0',
  /** Of the customer whom a preview, film or album is for, and the round that its photos are of. */
  userPhone: '',
  preOrderId: 0,
  preGrowNum: 0,
}

/** A marketing activity that customers open on their phones. */
export type Activity = typeof blankActivity & {
  id: number
  storeId: number
  createrId: number
  createTime: string
  /** When it went into the recycle bin; empty until then. */
  deletedAt: string
  /** The rest of the form as it was sent. */
  form: Fields
}

/** How often a staff member's link was looked at and passed on in a day. */
export interface ActivityVisits {
  id: number
  activityId: number
  clerkId: number
  date: string
  visits: number
  shares: number
}

declare module '../../kernel/records' {
  interface RecordKinds {
    activities: Activity
    activityVisits: ActivityVisits
  }
}

export const activityStates = { running: '0', over: '1', toCome: '3' } as const

export function activityStatusOf({ activityStime, activityEtime }: Readonly<Activity>, now = momentText()) {
  if (now < activityStime) return activityStates.toCome
  return now > activityEtime ? activityStates.over : activityStates.running
}

/** A store's activities without those in the recycle bin, the newest first. */
export const activitiesOf = ({ collection }: Studio, storeId: number) =>
  collection('activities').where({ storeId, deletedAt: '' }).toReversed()

/** Those of them that the store wants to see in its statistics. */
export const countedActivities = (studio: Studio, storeId: number) =>
  activitiesOf(studio, storeId).filter(({ isStatistics }) => isStatistics === 1)
