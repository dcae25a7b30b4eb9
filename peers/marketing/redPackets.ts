import { own } from '../common/organisation/access'
import { okWith, refuse, route, type Call } from '../kernel/endpoint'
import { pageOf } from '../kernel/lists'
import { cents, sumOf, yuan } from '../kernel/money'
import { activityList } from './menu'

/** What promoters earned by the buyers whom they brought to an activity. */
function commissions(call: Call) {
  const { collection, query, store } = call
  const activity = own(call, 'activities', query.activityId)
  if (!activity) return refuse('该活动不存在或已删除')
  const people = collection('signUps')
    .where({ activityId: activity.id })
    .flatMap((signUp) => {
      const { redPacket, inviterId, name: detailName, createTime: crate_time } = signUp
      if (!redPacket) return []
      const nick_name = collection('signUps').find(inviterId)?.name ?? ''
      return { id: signUp.id, nick_name, name: store.name, detailName, crate_time, ...redPacket }
    })
    .toReversed()
  const money = [1, 0].flatMap((status) => {
    const group = people.filter((one) => one.status === status)
    return group.length ? { status, money: yuan(sumOf(group, (one) => cents(one.money))) } : []
  })
  const { list, total } = pageOf(people, query, 'list')
  return okWith(null, { page: { totalCount: total, list: people.length ? [{ money, people: list }] : [] } })
}

export const redPacketEndpoints = [route('get', 'app/activityinfo/listByActivityIdPc', activityList, commissions)]
