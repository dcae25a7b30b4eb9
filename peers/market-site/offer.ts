import { activityKinds, activityStates } from '../../facts/marketing'
import { activityStatusOf, type Activity } from '../common/marketing/activities'
import { participantsIn, type SignUp } from '../common/marketing/signUps'
import { groupBy } from '../kernel/lists'
import type { Studio } from '../kernel/records'

const { groupBuy, enrolment, pictures, flashSale, paidInvitation } = activityKinds
const kindsWithFee: number[] = [enrolment, flashSale, paidInvitation]

/** What taking part costs at once. */
export function priceOf({ activityType, form }: Readonly<Activity>) {
  if (activityType === groupBuy) return Number(form.activityPrice) || 0
  return kindsWithFee.includes(activityType) ? Number(form.payPrice) || 0 : 0
}

/** Of a flash sale there are only so many, and of the gifts for looking at pictures. */
const stocks: Record<number, [field: string, soldOut: string]> = {
  [flashSale]: ['astrictNum', '已经抢完了'],
  [pictures]: ['goodsNum', '礼包已经领完了'],
}

/** How many more can take part; undefined where there is room for everybody. */
export function leftOf(studio: Studio, activity: Readonly<Activity>) {
  const stock = activity.form[stocks[activity.activityType]?.[0] ?? ''] ?? ''
  return stock === '' ? undefined : Math.max(0, Number(stock) - participantsIn(studio, activity).length)
}

const closedTexts = {
  [activityStates.toCome]: '活动还没有开始',
  [activityStates.over]: '活动已经结束',
  [activityStates.running]: '',
}

/** Why nobody can sign up now. */
export const closedText = (studio: Studio, activity: Readonly<Activity>) =>
  closedTexts[activityStatusOf(activity)] ||
  (leftOf(studio, activity) === 0 ? (stocks[activity.activityType]?.[1] ?? '') : '')

/** The groups of a group buy, by who has begun each, the newest first: the more they are, the less each pays. */
export function groupsIn(studio: Studio, activity: Readonly<Activity>) {
  if (activity.activityType !== groupBuy) return []
  const people = participantsIn(studio, activity)
  const byId = new Map(people.map((one) => [one.id, one]))
  const starterOf = (one: Readonly<SignUp>): Readonly<SignUp> => {
    const inviter = byId.get(one.inviterId)
    return inviter ? starterOf(inviter) : one
  }
  return [...groupBy(people, starterOf)].map(([starter, members]) => ({ starter, members })).toReversed()
}

interface PriceTier {
  activityMinNum: string | number
  activityPrice: string | number
}

/** What each of a group pays in all. */
export function groupPrice({ form }: Readonly<Activity>, size: number) {
  const reached = ((form.activityRuleEntity ?? []) as PriceTier[]).filter((tier) => size >= Number(tier.activityMinNum))
  return Math.min(Number(form.activityPagePrice), ...reached.map((tier) => Number(tier.activityPrice)))
}
