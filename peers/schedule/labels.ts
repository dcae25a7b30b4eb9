import { contentTeam } from '../common/callers'
import { inGroup, outOfReach } from '../common/organisation/access'
import { ok, refuse, route } from '../kernel/endpoint'

export const scheduleLabelEndpoints = [
  route<{ type?: string; storeId?: number }>('post', 'sorvane/photoControl/getScheduleLabels', 'everybody', (call) => {
    const { type, storeId } = call.body
    // 0 has those of all stores
    const store = storeId === 0 ? { id: 0 } : inGroup(call, storeId)
    return store ? ok(call.collection('scheduleLabels').where({ type: String(type), storeId: store.id })) : outOfReach()
  }),
  /** The boards add none: these are labels of the contents that all stores share. */
  route<{ scheduleLabel?: string }>('post', 'sorvane/photoControl/addScheduleLabels', contentTeam, (call) => {
    const label = { type: '4', storeId: 0, scheduleLabel: call.body.scheduleLabel?.trim() ?? '' }
    if (!label.scheduleLabel) return refuse('请输入标签名称')
    if (call.collection('scheduleLabels').where(label).length) return refuse(`“${label.scheduleLabel}”已存在`)
    call.collection('scheduleLabels').insert(label)
    return ok(null, '添加成功')
  }),
]
