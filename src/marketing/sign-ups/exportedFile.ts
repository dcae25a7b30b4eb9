import { activityKinds, isOrderKind } from '@/common/activities'
import type { ListedActivity } from './signUp'

/** What the spreadsheet of an activity's sign-ups is called; all further kinds share the film's name. */
export function exportedFile({ activityType, shareTitle }: Pick<ListedActivity, 'activityType' | 'shareTitle'>) {
  if (activityType && isOrderKind(activityType)) return `${shareTitle}.xlsx`
  const hasOwnName = activityKinds.is(activityType, 'preview', 'invitation', 'album', 'paidInvitation')
  return `${activityKinds.text(hasOwnName ? activityType : activityKinds.codes.film)}活动报名表.xlsx`
}
