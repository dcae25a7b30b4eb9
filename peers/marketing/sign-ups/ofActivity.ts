import { invitesFriends } from '../../common/marketing/activities'
import { allowed, own } from '../../common/organisation/access'
import { staffAtWork } from '../../common/organisation/presence'
import { okWith, ok, route, type Call } from '../../kernel/endpoint'
import { pageOf } from '../../kernel/lists'
import { activityList, auditCorrectors, rewardGoodsPages, signUpAuditors } from '../menu'
import { findSignUps } from './conditions'
import { signUpRow } from './signUpRow'

/** What the user may do with sign-ups. */
export const rightsOf = (call: Call) => ({
  auditstatusCheck: allowed(call, signUpAuditors),
  auditstatusUpdate: allowed(call, auditCorrectors),
  blacklistAdd: allowed(call, 'blacklist_add'),
})

/** The sign-ups of one activity whose customers invite friends. */
export const listEndpoints = [
  route('post', 'activity/signUpList', activityList, (call) => {
    const { collection, body } = call
    const activity = own(call, 'activities', body.activityId)
    const all =
      activity && invitesFriends(activity.activityType) ? collection('signUps').where({ activityId: activity.id }) : []
    const { list, total } = pageOf(findSignUps(call, all.toReversed(), body), body, 'list')
    return okWith(
      { list: list.map((signUp) => signUpRow(call, signUp)), totalCount: total },
      { isPermission: rightsOf(call) },
    )
  }),
  route('get', 'jia/activity/getStoreClerk', rewardGoodsPages, ({ collection, store }) =>
    ok(staffAtWork({ collection }, { storeId: store.id }).map(({ id, name }) => ({ id, name }))),
  ),
]
