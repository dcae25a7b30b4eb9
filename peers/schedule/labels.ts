import { ok, route } from '../kernel/endpoint'
import { inGroup, outOfReach } from '../organisation/access'

export const scheduleLabelEndpoints = [
  route<{ type?: string; storeId?: number }>('post', 'sorvane/photoControl/getScheduleLabels', 'everybody', (call) => {
    const { type, storeId } = call.body
    // 0 has those of all stores
    const store = storeId === 0 ? { id: 0 } : inGroup(call, storeId)
    return store ? ok(call.collection('scheduleLabels').where({ type: String(type), storeId: store.id })) : outOfReach()
  }),
]
