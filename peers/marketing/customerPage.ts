import type { Activity } from '../common/marketing/activities'
import { allowed, own } from '../common/organisation/access'
import { qrCode } from '../demo-files'
import { ok, refuse, route, type Call } from '../kernel/endpoint'
import { activityEditors, activityList } from './menu'

export const marketSiteAddress = '/marketSite'

/** Where customers find an activity: for QR codes. `clerkId` is whose link it is. */
export const customerPage = (call: Pick<Call, 'request'>, { id }: Pick<Activity, 'id'>, clerkId: number) =>
  new URL(`${marketSiteAddress}/activity/${id}?clerk=${clerkId}`, call.request.url).href

/** Nobody's phone reaches the demo: whoever runs it opens the page from the terminal. */
export const tellCustomerPage = (call: Pick<Call, 'request' | 'services' | 'clerk'>, activity: Readonly<Activity>) =>
  call.services.tell(`活动“${activity.shareTitle}”的顾客页面：${customerPage(call, activity, call.clerk.id)}`)

/** What the codes of an activity hold: a link of its own below kind 10, a picture of the code from there on. */
export const codeEndpoints = [
  // for each kind, whether the user may make its activities
  route('get', 'common/auth/:kind', activityList, (call) =>
    allowed(call, activityEditors) ? ok() : refuse('您的权限不足，请联系管理员开通', { code: 10 }),
  ),
  route('get', 'generateUrlKey', activityList, (call) => {
    const activity = own(call, 'activities', call.query.activityId)
    if (!activity) return refuse('该活动不存在或已删除')
    tellCustomerPage(call, activity)
    return ok(customerPage(call, activity, call.clerk.id))
  }),
  route('post', 'jia/common/getQrCode', activityList, (call) => {
    const activity = own(call, 'activities', call.body.activityId)
    if (!activity) return refuse('该活动不存在或已删除')
    tellCustomerPage(call, activity)
    return ok(qrCode(customerPage(call, activity, call.clerk.id)))
  }),
]
