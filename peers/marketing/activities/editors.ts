import { activityKinds } from '../../../facts/marketing'
import { activitiesOf } from '../../common/marketing/activities'
import { own } from '../../common/organisation/access'
import { phoneFor } from '../../common/organisation/phones'
import { ok, okWith, refuse, route, type Fields } from '../../kernel/endpoint'
import { tellCustomerPage } from '../customerPage'
import { activityEditors } from '../menu'
import { activityForm, keepActivity } from './forms'

const gone = '该活动不存在或已删除'

interface Editor {
  kinds: number[]
  record: string
  last: string
  save: string
}
const editors: Editor[] = [
  {
    kinds: [activityKinds.invitation, activityKinds.paidInvitation],
    record: 'friend/activity/activity',
    last: 'friend/activity/lastFriendActivityInfo',
    save: 'friend/activity/saveActivity',
  },
  {
    kinds: [activityKinds.film],
    record: 'video/activity/videoActivityInfo',
    last: 'video/activity/lastPreActivityInfo',
    save: 'video/activity/save',
  },
  {
    kinds: [activityKinds.preview],
    record: 'pre/activity/preActivityInfo',
    last: 'pre/activity/lastPreActivityInfo',
    save: 'pre/activity/save',
  },
  {
    kinds: [activityKinds.album],
    record: 'album/activity/albumActivityInfo',
    last: 'album/activity/lastAlbumActivityInfo',
    save: 'album/activity/save',
  },
]

const endpointsOf = ({ kinds, record, last, save }: Editor) => [
  route('get', `${record}/:id`, activityEditors, (call) => {
    const activity = own(call, 'activities', call.params.id)
    if (!activity || activity.deletedAt || !kinds.includes(activity.activityType)) return refuse(gone)
    return ok({ ...activityForm(call, activity), userPhone: phoneFor(call, activity.userPhone) })
  }),
  route('get', last, activityEditors, (call) => {
    const latest = activitiesOf(call, call.store.id).find(({ activityType }) => kinds.includes(activityType))
    // a new one begins like it, for another customer
    return ok(latest ? { ...activityForm(call, latest), userPhone: '' } : null)
  }),
  route('post', save, activityEditors, (call) => {
    const saved = keepActivity(call, kinds)
    if (typeof saved === 'string') return refuse(saved, { code: 10 })
    tellCustomerPage(call, saved)
    return ok()
  }),
]

const { groupBuy, enrolment, pictures, flashSale } = activityKinds
const orderKinds: number[] = [groupBuy, enrolment, pictures, flashSale]

/** What customers buy or sign up for is read in pieces, and saved in one. */
const orderEndpoints = [
  route('get', 'generator/activityinfo/activityInfo/:id', activityEditors, (call) => {
    const activity = own(call, 'activities', call.params.id)
    if (!activity || activity.deletedAt || !orderKinds.includes(activity.activityType)) return refuse(gone)
    const { bannerUrl, activityStoreEntities, activityRuleEntity, activityColumnEntities, ...activityInfo } =
      activityForm(call, activity) as Fields & { bannerUrl?: string[] }
    const { id: activityId } = activity
    return ok({
      activityInfo,
      bannerInfo: (bannerUrl ?? []).map((url, place) => ({ activityId, bannerUrl: url, id: place + 1, type: 1 })),
      activityStoreEntities,
      activityRuleEntity,
      activityColumnEntities,
    })
  }),
  route('post', 'generator/activityinfo/save', activityEditors, (call) => {
    const saved = keepActivity(call, orderKinds)
    if (typeof saved === 'string') return refuse(saved)
    tellCustomerPage(call, saved)
    return okWith(null, { id: saved.id })
  }),
]

export const editorEndpoints = [
  ...orderEndpoints,
  ...editors.flatMap(endpointsOf),
  route('get', 'jia/common/getSery', activityEditors, ({ collection, store }) => {
    const packages = collection('packages').where({ storeId: store.id })
    return okWith(null, { seryList: packages.map(({ id, seryName }) => ({ id, seryName })) })
  }),
]
