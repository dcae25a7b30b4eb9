import { boardPages } from '../../common/callers'
import { ok, refuse, route, type Call } from '../../kernel/endpoint'
import type { BoardSettings } from './records'

function settingsOf({ collection, clerk, store }: Call<unknown>) {
  const hasHomeVisits = collection('doorTeams').where({ storeId: store.id, isUsing: 1 }).length > 0
  const all = [...(hasHomeVisits ? ['4'] : []), '0', '1', '6', '2', '3', '5']
  const first = { monthTypes: all, dayTypes: all, nocheduleStatua: 1 }
  return collection('boardSettings').where({ storeId: store.id, clerkId: clerk.id })[0] ?? first
}

export const boardSettingEndpoints = [
  route('post', 'clerkSchedule/getClerkScheduleType', boardPages, (call) => ok(settingsOf(call))),
  route<Partial<BoardSettings>>('post', 'clerkSchedule/updateClerkScheduleType', boardPages, (call) => {
    const { monthTypes, dayTypes, nocheduleStatua } = { ...settingsOf(call), ...call.body }
    if (!monthTypes.length || !dayTypes.length) return refuse('请至少选择一种客人')
    const key = { storeId: call.store.id, clerkId: call.clerk.id }
    call.collection('boardSettings').upsert(key, { monthTypes, dayTypes, nocheduleStatua })
    return ok()
  }),
]
