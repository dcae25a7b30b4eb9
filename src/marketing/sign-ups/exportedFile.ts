import { activityKinds, isOrderKind } from '@/common/activities'
import type { ListedActivity } from './signUp'

const named = ['10', '11', '14', '21']
const film = '12'

/** What the spreadsheet of an activity's sign-ups is called; all further kinds share the film's name. */
export function exportedFile({ activityType, shareTitle }: Pick<ListedActivity, 'activityType' | 'shareTitle'>) {
  if (activityType && isOrderKind(activityType)) return `${shareTitle}.xlsx`
  return `${activityKinds.text(named.includes(activityType) ? activityType : film)}活动报名表.xlsx`
}
