import { expect, test } from 'vitest'
import { flowStatus } from '../../facts/money'
import { stageStates } from '../../facts/orders'
import { askStudio } from '../../test/askStudio'
import { changeStage } from '../common/orders/records'
import { dayAfter, dayOf, today } from '../kernel/days'
import { addDemoOrder } from '../orders/demoOrder'
import { addFlow } from '../payments/addFlow'
import { allocate } from '../payments/allocate'
import { shareLines } from './shares'

const seller = 4

test('a share counts when its person got it, and against them when the money went back, also before their work', () => {
  const { records } = askStudio()
  const { id: orderId, customerId } = addDemoOrder(records, { storeId: 1, sery: '百天小月亮', rounds: [[5, -2]] })
  const before = new Set(shareLines(records).map(({ share }) => share))
  const share = { clerkId: seller, clerkName: '', clerkType: 1, scenicName: '', isMaster: 1, achievementType: 0 }
  function book(status: number, received: number, paymentTime: string, more = {}) {
    const achievements = [
      { ...share, id: 1, amount: received, rate: 60, achievementAmount: received * 0.6, allocatedAt: paymentTime },
    ]
    addFlow(records, {
      orderId,
      customerId,
      storeId: 1,
      status,
      collectionTypeId: status,
      received,
      paymentTime,
      achievements,
      ...more,
    })
  }
  book(flowStatus.earnest, 300, `${dayAfter(-40)} 10:00:00`)
  book(flowStatus.earlyRefund, 100, `${dayAfter(-3)} 10:00:00`)
  book(flowStatus.earlyRefund, 50, `${dayAfter(-3)} 11:00:00`, { cancelStatus: 1 })
  book(flowStatus.otherExpense, 80, `${dayAfter(-3)} 12:00:00`, { orderId: 0 })

  const [round] = records.collection('rounds').where({ orderId })
  changeStage(records, round!.id, 'beginner', { status: stageStates.done })
  allocate(records, round!, 'beginner')

  const added = shareLines(records).filter((line) => !before.has(line.share))
  expect(added.map(({ share: { clerkId }, time, amount }) => [clerkId, dayOf(time), amount])).toEqual([
    [seller, dayAfter(-40), 18_000],
    [round!.stages.beginner.clerks[0]!.clerkId, today(), 600],
    [seller, dayAfter(-3), -6000],
    [round!.stages.beginner.clerks[0]!.clerkId, today(), -200],
  ])
})
