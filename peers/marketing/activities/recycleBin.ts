import { activityKinds } from '../../../facts/marketing'
import type { DeletedActivity } from '../../../src/marketing/activities/recycleBin.api'
import { kindNames } from '../../common/marketing/activities'
import { own } from '../../common/organisation/access'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import { filterRows, pageOf } from '../../kernel/lists'
import { activityList, recycleBinKeepers } from '../menu'
import { activityConditions, activityRow } from './list'

/** One in the recycle bin of the user's store. */
function deleted(call: Call, id: unknown) {
  const activity = own(call, 'activities', id)
  return activity?.deletedAt ? activity : undefined
}
const gone = refuse('该活动已不在回收站中')

function recover(call: Call, ids: unknown[]) {
  const activities = ids.map((id) => deleted(call, id))
  if (!activities.length || activities.includes(undefined)) return gone
  for (const activity of activities) call.collection('activities').patch(activity!.id, { deletedAt: '' })
  return ok()
}

export const recycleBinEndpoints = [
  route('post', 'jia/trash/list', activityList, (call) => {
    const { collection, store, body } = call
    const found = filterRows(
      collection('activities')
        .where({ storeId: store.id })
        .filter(({ deletedAt, activityType }) => deletedAt && activityType in kindNames)
        .toSorted((one, other) => other.deletedAt.localeCompare(one.deletedAt)),
      { ...body, isInTime: true },
      { ...activityConditions({ ...body, dateType: 2 }), activityType: true },
    )
    const page = pageOf(found, body, 'list')
    return ok({ ...page, list: page.list.map((activity) => activityRow(call, activity)) satisfies DeletedActivity[] })
  }),
  route('get', 'jia/trash/recover', recycleBinKeepers, (call) => recover(call, [call.query.activityId])),
  route('post', 'jia/trash/recoverMore', recycleBinKeepers, (call) =>
    recover(call, Array.isArray(call.body.ids) ? call.body.ids : []),
  ),
  // who signed up stays: gifts that were handed over count on
  route('get', 'jia/trash/delete', recycleBinKeepers, (call) => {
    const activity = deleted(call, call.query.activityId)
    if (!activity) return gone
    if (activity.activityType === activityKinds.paidInvitation) return refuse('付费活动不能彻底删除')
    call.collection('activities').remove(activity.id)
    return ok()
  }),
]
