import { stageStates } from '../../../facts/orders'
import { appointmentTypes, scheduleTypes } from '../../../facts/schedule'
import { keyOf } from '../../common/orders/records'
import { balanceOf } from '../../common/payments/balances'
import { bookingsOn } from '../../common/schedule/places'
import { signature } from '../../demo-files'
import { dayAfter, today } from '../../kernel/days'
import { minutesAgo } from '../../kernel/moments'
import type { Studio } from '../../kernel/records'
import { colourUses } from './records'

const statusColours = ['#a86300', '#2f62d9', '#4f7f1a', '#d9363e', '#7a3fc4']
const [important, regular] = [
  { colorDesc: '重要客户', color: '#8e4585' },
  { colorDesc: '老客转介绍', color: '#1f7a80' },
]

/** Colours, pins, and what a day at the desk leaves on the bookings of today. */
export function seedBoards(studio: Studio) {
  const { collection } = studio
  const colours = collection('scheduleColours')
  statusColours.forEach((color, place) =>
    colours.insert({ storeId: 0, useType: place + 1, colorDesc: colourUses[place + 1]!, color, status: 1 }),
  )
  for (const storeId of [1, 2])
    for (const colour of [important, regular]) colours.insert({ ...colour, storeId, useType: 0, status: 1 })

  collection('dayPins').insert({ storeId: 1, dayStr: today(), content: '下午二号棚换布景，少排一组' })
  collection('dayPins').insert({ storeId: 1, dayStr: dayAfter(1), content: '加开夜景场，灯光组晚走' })

  const spots = collection('arrangements')
  // arrears would paint over both
  const [moved, coloured] = bookingsOn(studio, 1, today())
    .filter(({ type }) => type === scheduleTypes.photo)
    .filter(({ orderId, growNum }) => balanceOf(studio, orderId, growNum).total.arrears <= 0)
    .filter(({ orderId }, place, all) => all[place - 1]?.orderId !== orderId)
    .toReversed()
  spots.patch(coloured!.id, { backColor: important.color, remark: '宝宝怕生，先陪玩十分钟' })
  spots.patch(moved!.id, { editPhotographerTime: minutesAgo(26 * 60), remark: '从前天改到今天' })
  const before = (moment: string) => dayAfter(-2) + moment.slice(10)
  collection('changeRecords').insert({
    ...keyOf(moved!),
    type: scheduleTypes.photo,
    lastStartTime: before(moved!.start),
    lastEndTime: before(moved!.end),
    updateStartTime: moved!.start,
    updateEndTime: moved!.end,
    clerkName: collection('clerks').find(2)!.name,
    createTime: minutesAgo(26 * 60),
    remark: '宝宝感冒',
  })

  for (const type of [appointmentTypes.lookRefiner, appointmentTypes.lookDesigner])
    for (const { id, orderId } of collection('appointments').where({ type, status: stageStates.done })) {
      const { name } = collection('customers').find(collection('orders').find(orderId)!.customerId)!
      collection('appointments').patch(id, { signatureUrl: signature(name) })
    }
}
