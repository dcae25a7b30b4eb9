import type { Call } from '../kernel/endpoint'
import type { Activity } from '../common/marketing/activities'

export const marketSiteAddress = '/marketSite'

/** Where customers find an activity: for QR codes. `clerkId` is whose link it is. */
export const customerPage = (call: Pick<Call, 'request'>, { id }: Pick<Activity, 'id'>, clerkId: number) =>
  new URL(`${marketSiteAddress}/activity/${id}?clerk=${clerkId}`, call.request.url).href

/** Nobody's phone reaches the demo: whoever runs it opens the page from the terminal. */
export const tellCustomerPage = (call: Pick<Call, 'request' | 'services' | 'clerk'>, activity: Readonly<Activity>) =>
  call.services.tell(`活动“${activity.shareTitle}”的顾客页面：${customerPage(call, activity, call.clerk.id)}`)
