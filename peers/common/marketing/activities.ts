import { activityKinds, activityStates } from '../../../facts/marketing'
import type { Fields } from '../../kernel/endpoint'
import { momentText } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'

/** What the pages call a kind. */
export const kindNames: Readonly<Record<number, string>> = {
  [activityKinds.groupBuy]: '万人拼团',
  [activityKinds.enrolment]: '分享报名',
  [activityKinds.pictures]: '客片欣赏',
  [activityKinds.flashSale]: '限时秒杀',
  [activityKinds.preview]: '先睹为快',
  [activityKinds.invitation]: '呼朋唤友免费版',
  [activityKinds.film]: '花絮抢先看',
  [activityKinds.album]: '一册两本',
  [activityKinds.paidInvitation]: '呼朋唤友付费版',
}
/** Customers earn goods by inviting friends; of the other kinds they buy or sign up, and who sent them earns money. */
export const invitesFriends = (activityType: number) => activityType >= activityKinds.preview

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
interface ActivityVisits {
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

export function activityStatusOf({ activityStime, activityEtime }: Readonly<Activity>, now = momentText()) {
  if (now < activityStime) return activityStates.toCome
  return now > activityEtime ? activityStates.over : activityStates.running
}

/** A store's activities without those in the recycle bin, the newest first. */
export const activitiesOf = ({ collection }: Studio, storeId: number) =>
  collection('activities').where({ storeId, deletedAt: '' }).toReversed()

/** A store's activities that it wants to see in its statistics. */
export const countedActivities = (studio: Studio, storeId: number) =>
  activitiesOf(studio, storeId).filter(({ isStatistics }) => isStatistics === 1)
