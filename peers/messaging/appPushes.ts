import { appPushPage as page } from '../common/callers'
import { own } from '../common/organisation/access'
import { dayOf, momentOf, today } from '../kernel/days'
import { ok, refuse, route } from '../kernel/endpoint'
import { filterRows, mentions, pageOf, saveForm } from '../kernel/lists'
import { minutesAgo, momentText } from '../kernel/moments'
import type { Studio } from '../kernel/records'
import type { AppPush } from './records'

const gone = refuse('该推送任务不存在或已删除')
const mostLetters = 500

const blankPush = {
  pushTitle: '',
  pushContent: '',
  pushType: '',
  contentId: '' as number | '',
  contentName: '',
  roleId: '',
  roleName: '',
  pushTime: '',
}

const isSent = ({ wasTriggered, pushTime }: AppPush) => wasTriggered || pushTime <= momentText()

export function seedAppPushes({ collection }: Studio) {
  const everybody = { ...blankPush, storeId: 1, roleId: '-1', roleName: '全部', wasTriggered: false }
  const pushes = collection('appPushes')
  pushes.insert({
    ...everybody,
    pushTitle: '元旦活动素材已更新',
    pushContent: '新的海报和朋友圈文案已经放进素材库，今天就可以转发。',
    pushTime: minutesAgo(2 * 1440),
  })
  pushes.insert({
    ...everybody,
    pushTitle: '周五晚上的线上培训',
    pushContent: '周五 19:30 讲选片沟通技巧，请提前十分钟进入。',
    pushTime: minutesAgo(-3 * 1440),
  })
}

export const appPushEndpoints = [
  route('post', 'studio/app/push/list', page, ({ collection, store, body }) => {
    const pushes = collection('appPushes').where({ storeId: store.id }).toReversed()
    const rows = pushes.map(({ id, ...push }) => ({
      ...push,
      pushId: id,
      pushStatus: isSent({ id, ...push }) ? '1' : '0',
    }))
    const found = filterRows(rows, body, {
      keyWords: ({ pushTitle }, text: string) => mentions(text, pushTitle),
      pushStatus: true,
    })
    return ok(pageOf(found, body))
  }),
  route('post', 'studio/app/push/save', page, ({ collection, store, body }) => {
    const form = saveForm(body, blankPush)
    const pushTime = momentOf(form.pushTime)
    if (!form.pushTitle || !form.pushContent || !form.roleId || !pushTime) return refuse('请填写完整的推送任务')
    if (form.pushContent.length > mostLetters) return refuse(`推送内容最多${mostLetters}字`)
    if (dayOf(pushTime) < today()) return refuse('推送时间不能早于今天')
    collection('appPushes').insert({
      ...form,
      roleId: String(form.roleId),
      pushTime,
      storeId: store.id,
      wasTriggered: false,
    })
    return ok()
  }),
  route('get', 'studio/app/push/trigger/:id', page, (call) => {
    const push = own(call, 'appPushes', call.params.id)
    if (!push) return gone
    if (isSent(push)) return refuse('该任务已经推送')
    call.collection('appPushes').patch(push.id, { wasTriggered: true, pushTime: momentText() })
    return ok()
  }),
  route('get', 'studio/app/push/delete/:id', page, (call) => {
    if (!own(call, 'appPushes', call.params.id)) return gone
    call.collection('appPushes').remove(call.params.id)
    return ok()
  }),
]
