import { dayAfter } from '../../kernel/days'
import { minutesAgo } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { managerOf } from './endpoints'
import { blankVipOrder } from './records'

const levels = [
  { vipLevel: 1, vipName: '普通VIP', amount: 199 },
  { vipLevel: 2, vipName: '超级VIP', amount: 2980 },
  { vipLevel: 3, vipName: '专享VIP', amount: 30000 },
]

export function seedMemberships(studio: Studio) {
  const { collection } = studio
  for (const [turn, storeId] of [1, 2, 3].entries()) {
    const manager = managerOf(studio, storeId)!
    const vipBeginTime = `${dayAfter(-300 + turn * 20)} 00:00:00`
    const vipEndTime = `${dayAfter(65 + turn * 20)} 23:59:59`
    const member = { userName: manager.name, userVipAccount: manager.account }
    collection('memberships').insert({ ...member, storeId, vipBeginTime, vipEndTime, vipInfoId: turn === 2 ? 2 : 3 })

    levels.slice(0, 3 - turn).forEach((level, place) => {
      const days = 300 - turn * 20 - place * 90
      collection('vipOrders').insert({
        ...blankVipOrder,
        ...level,
        userId: manager.id,
        account: manager.account,
        type: place === 0 ? 1 : 3,
        orderFrom: (turn + place) % 3,
        status: 1,
        createTime: minutesAgo(days * 1440 + 30),
        payTime: minutesAgo(days * 1440 + 22),
      })
    })
    const order = { ...blankVipOrder, ...levels[0]!, userId: manager.id, account: manager.account }
    collection('vipOrders').insert({
      ...order,
      type: 2,
      orderFrom: 1,
      status: 0,
      createTime: minutesAgo((turn + 2) * 1440),
    })
  }
}
