import type { Activity } from '../common/marketing/activities'
import { worthOf } from '../common/marketing/signUps'
import { cents, sumOf, yuan } from '../kernel/money'
import type { Studio } from '../kernel/records'

const nothing = {
  visits: 0,
  shares: 0,
  signUps: 0,
  money: 0,
  /** Sign-ups by a staff member's own link, and by friends of those. */
  direct: 0,
  referred: 0,
}
export type Figures = typeof nothing

/** Whether somebody of the one department belongs to the other: departments hold others. */
export const isInDepartment = ({ collection }: Studio, id: number, top: number): boolean =>
  id === top || (id > 0 && isInDepartment({ collection }, collection('departments').find(id)?.parentId ?? 0, top))

/** What a staff member's link brought an activity on a day. */
export type FigureLine = Figures & { activityId: number; clerkId: number; date: string }

/**
 * All that some activities brought, in lines to choose from and add up: those of a day, a person, an activity. A pair of
 * day and person may have several.
 */
export function activityFigures({ collection }: Studio, activities: readonly Pick<Activity, 'id'>[]): FigureLine[] {
  return activities.flatMap(({ id: activityId }) => [
    ...collection('activityVisits')
      .where({ activityId })
      .map(({ clerkId, date, visits, shares }) => ({ ...nothing, activityId, clerkId, date, visits, shares })),
    ...collection('signUps')
      .where({ activityId })
      .map((signUp) => {
        const { clerkId, createTime, inviterId } = signUp
        const worth = worthOf(signUp)
        const way = inviterId ? { referred: worth.signUps } : { direct: worth.signUps }
        return { ...nothing, activityId, clerkId, date: createTime.slice(0, 10), ...worth, ...way }
      }),
  ])
}

export const totalOf = (lines: readonly Figures[]): Figures => ({
  visits: sumOf(lines, ({ visits }) => visits),
  shares: sumOf(lines, ({ shares }) => shares),
  signUps: sumOf(lines, ({ signUps }) => signUps),
  money: yuan(sumOf(lines, ({ money }) => cents(money))),
  direct: sumOf(lines, ({ direct }) => direct),
  referred: sumOf(lines, ({ referred }) => referred),
})
