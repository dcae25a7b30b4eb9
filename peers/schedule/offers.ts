import { findOrder } from '../common/orders/findOrders'
import { keyOf } from '../common/orders/records'
import { inGroup, outOfReach } from '../common/organisation/access'
import { shootingTypeOf, slotsOn } from '../common/schedule/places'
import { doorTeamRow } from '../customers/settings/doorTeams'
import { dayOf, momentOf } from '../kernel/days'
import { ok, refuse, route } from '../kernel/endpoint'

/** What a store offers to whoever books: slots, deadlines, door teams. */
export const offerEndpoints = [
  route('post', 'sorvane/photograph/appointmentShooting', 'everybody', (call) => {
    const { body } = call
    const store = inGroup(call, body.storeId)
    if (!store) return outOfReach()
    const day = dayOf(momentOf(body.photoDate))
    if (!day) return refuse('请选择预约日期')
    const type = Number(body.type) || shootingTypeOf(findOrder(call, body.orderId))
    const slots = slotsOn(call, store.id, type, day, keyOf(body))
    return ok(slots, slots.length ? undefined : '当天没有档期，请选择其他日期')
  }),
  route('post', 'sorvane/photoControl/getStoreScheduleSetting', 'everybody', (call) => {
    const { storeId, type, week } = call.body
    const store = inGroup(call, storeId)
    if (!store) return outOfReach()
    return ok(call.collection('scheduleSettings').where({ storeId: store.id, type: Number(type), week: String(week) }))
  }),
  route('post', 'sorvane/photoControl/getDoorTeams', 'everybody', (call) => {
    const store = inGroup(call, call.body.storeId)
    if (!store) return outOfReach()
    const teams = call
      .collection('doorTeams')
      .where({ storeId: store.id, isUsing: 1 })
      .map((team) => doorTeamRow(call, team))
    return ok({ aiYing: teams.length ? 1 : 0, teams })
  }),
]
