import { own } from '../../common/organisation/access'
import { ok, refuse, route } from '../../kernel/endpoint'
import { tellCustomerPage } from '../customerPage'
import { mayEditActivities } from '../menu'
import { activityForm, keepActivity } from './forms'
import { activitiesOf } from '../../common/marketing/activities'

interface Editor {
  kinds: number[]
  record: string
  last: string
  save: string
}
const editors: Editor[] = [
  {
    kinds: [11, 21],
    record: 'friend/activity/activity',
    last: 'friend/activity/lastFriendActivityInfo',
    save: 'friend/activity/saveActivity',
  },
  {
    kinds: [12],
    record: 'video/activity/videoActivityInfo',
    last: 'video/activity/lastPreActivityInfo',
    save: 'video/activity/save',
  },
  {
    kinds: [10],
    record: 'pre/activity/preActivityInfo',
    last: 'pre/activity/lastPreActivityInfo',
    save: 'pre/activity/save',
  },
  {
    kinds: [14],
    record: 'album/activity/albumActivityInfo',
    last: 'album/activity/lastAlbumActivityInfo',
    save: 'album/activity/save',
  },
]

const endpointsOf = ({ kinds, record, last, save }: Editor) => [
  route('get', `${record}/:id`, mayEditActivities, (call) => {
    const activity = own(call, 'activities', call.params.id)
    if (!activity || activity.deletedAt || !kinds.includes(activity.activityType)) return refuse('该活动不存在或已删除')
    return ok(activityForm(call, activity))
  }),
  route('get', last, mayEditActivities, (call) => {
    const latest = activitiesOf(call, call.store.id).find(({ activityType }) => kinds.includes(activityType))
    return ok(latest ? activityForm(call, latest) : null)
  }),
  route('post', save, mayEditActivities, (call) => {
    const saved = keepActivity(call, kinds)
    if (typeof saved === 'string') return refuse(saved, { code: 10 })
    tellCustomerPage(call, saved)
    return ok()
  }),
]

export const editorEndpoints = [
  ...editors.flatMap(endpointsOf),
  route('get', 'jia/common/getSery', mayEditActivities, ({ collection, store }) => {
    const packages = collection('packages').where({ storeId: store.id })
    return { ok: true, data: null, beside: { seryList: packages.map(({ id, seryName }) => ({ id, seryName })) } }
  }),
]
