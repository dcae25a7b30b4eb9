import { activityKinds, isOrderKind } from '@/common/activities'
import { marketing } from '@/common/apis'

const { preview, invitation, film, album, paidInvitation } = activityKinds.codes
/** The customers' pages in the service's app, by kind. */
const pages: Record<number, string> = {
  [preview]: 'pages/home',
  [invitation]: 'hupeng/hupeng',
  [film]: 'sidelightsPages/firstlook',
  [album]: 'twovolumes/home',
  [paidInvitation]: 'hupeng/hupengPay',
}

export interface ActivityCode {
  /** The QR code that opens the activity on a phone. */
  picture: string
  /** What it holds, where that is a link of one's own. */
  link?: string
}

/** How customers get to an activity. Each place that shows a code keeps its own; nothing when none came. */
export async function activityCode(activity: {
  id: number
  activityType: number | string
}): Promise<ActivityCode | undefined> {
  const { id: activityId, activityType } = activity
  if (isOrderKind(activityType)) {
    const query = { activityId, activityType }
    const link = await marketing.get<string>('/renren-fast/generateUrlKey', query)
    if (!link.ok || !link.data) return undefined
    const { toDataURL } = await import('qrcode')
    return { picture: await toDataURL(link.data, { type: 'image/jpeg' }), link: link.data }
  }
  const path = pages[Number(activityType)]
  const picture = path && (await marketing.post<string>('/renren-fast/jia/common/getQrCode', { activityId, path }))
  return picture && picture.ok && picture.data ? { picture: picture.data } : undefined
}
