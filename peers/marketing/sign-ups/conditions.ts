import type { Activity } from '../../common/marketing/activities'
import { customerStyleOf, type SignUp } from '../../common/marketing/signUps'
import { isWithin } from '../../kernel/days'
import { filterRows, isAmong, mentions } from '../../kernel/lists'
import type { Studio } from '../../kernel/records'
import { exchangeStatusOf } from './signUpRow'

/** By these the lists of sign-ups are searched. */
export function findSignUps(studio: Studio, signUps: readonly Readonly<SignUp>[], query: object) {
  const { startTime, endTime } = query as { startTime?: unknown; endTime?: unknown }
  return filterRows(signUps, query, {
    searchParams: ({ name, phone }, text: string) => mentions(text, name, phone),
    // everybody goes by their name; only who was entered by hand has no account
    nickName: ({ name }, text: string) => mentions(text, name),
    isnickName: ({ entries }, has: unknown) => Number(entries.length > 0) === Number(has),
    clerkId: true,
    // -99 stands for those whom nobody's link has brought
    clerkIdList: ({ clerkId }, ids: unknown) => isAmong(ids, clerkId || -99),
    activityId: true,
    auditStatus: true,
    salesStatus: true,
    isInviter: ({ inviterId }, has: unknown) => Number(inviterId > 0) === Number(has),
    customerStyle: (signUp, styles: unknown) => isAmong(styles, customerStyleOf(studio, signUp)),
    exchangeStatus: (signUp, status: unknown) => exchangeStatusOf(studio, signUp) === Number(status),
  }).filter(({ createTime }) => isWithin(createTime, startTime, endTime))
}

/** The sign-ups of an activity, the newest first, as the list of a group buy's orders is searched. */
export function findOrders(
  { collection }: Studio,
  { id: activityId }: Pick<Activity, 'id'>,
  query: Record<string, string>,
) {
  const all = collection('signUps').where({ activityId }).toReversed()
  return filterRows(all, query, {
    searchName: 'name',
    searchPhone: 'phone',
    salesStatus: true,
    inviterUserId: 'inviterId',
  }).filter(({ createTime }) => isWithin(createTime, query.minCreateTime, query.maxCreateTime))
}
