import { ok, route } from '../kernel/endpoint'

export const scheduleLabelEndpoints = [
  route<{ type?: string; storeId?: number }>('post', 'sorvane/photoControl/getScheduleLabels', 'everybody', (call) => {
    const { type, storeId = call.store.id } = call.body
    return ok(call.collection('scheduleLabels').where({ type: String(type), storeId: Number(storeId) }))
  }),
]
