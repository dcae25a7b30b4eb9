import { describe, expect, test } from 'vitest'
import { splitTypes } from '../../facts/codes'
import { serviceKinds, stageStates } from '../../facts/orders'
import { appointmentTypes } from '../../facts/schedule'
import { askStudio } from '../../test/askStudio'
import { changeStage, staffOf } from '../common/orders/records'
import { momentText } from '../kernel/moments'
import { addDemoOrder } from '../orders/demoOrder'
import { openRecords } from '../studio'
import { addFlow } from './addFlow'
import { allocate, takeSharesBack } from './allocate'

test('a retoucher earns from earlier payments once the work is done, once, and not after a reset', async () => {
  const { ask, records } = askStudio()
  const { id: orderId, customerId } = addDemoOrder(records, { storeId: 1, sery: '百天小月亮', rounds: [[5, -2]] })
  const flow = addFlow(records, { orderId, customerId, storeId: 1, status: 1, collectionTypeId: 1, received: 300 })
  const round = records.collection('rounds').where({ orderId })[0]!
  const shares = () => records.collection('flows').find(flow.id)!.achievements
  const before = shares()

  changeStage(records, round.id, 'beginner', { status: stageStates.done })
  allocate(records, round, 'beginner')
  allocate(records, round, 'beginner')
  const { clerkId } = round.stages.beginner.clerks[0]!
  expect(shares()).toMatchObject([...before, { clerkId, clerkType: 9, achievementType: 1, achievementAmount: 6 }])

  // whoever corrects a payment sends all its shares as theirs
  const achievements = shares().map((share) => ({ ...share, achievementType: 2 }))
  const corrected = { id: flow.id, collectionTypeId: 1, received: 200, payMethodId: '1001', achievements }
  await ask(1, 'post /erpApi/sorvane/guest/payment/beforePaymentEdit', corrected)
  expect(shares().at(-1)).toMatchObject({ clerkId, achievementType: 1, achievementAmount: 4 })

  changeStage(records, round.id, 'beginner', { status: stageStates.waiting })
  allocate(records, round, 'beginner')
  expect(shares()).toMatchObject(before.map(({ clerkId: id, rate }) => ({ clerkId: id, rate })))
  expect(shares()).toHaveLength(before.length)
})

describe('early money of an order with several shootings', () => {
  /** Three rounds, 1000 paid before the first, and 9 % of it for the first retouch. */
  function open(beforeType: number) {
    const records = openRecords()
    const { collection } = records
    const [setting] = collection('splitSettings').where({ storeId: 1, type: splitTypes.early })
    collection('splitSettings').patch(setting!.id, { beforeType, settingItems: [{ clerkType: 9, rate: 9 }] })
    const order = collection('orders')
      .where({ storeId: 1 })
      .find(({ id }) => collection('rounds').where({ orderId: id, delType: 0 }).length === 3)!
    const rounds = collection('rounds').where({ orderId: order.id })
    collection('flows').removeWhere({ orderId: order.id })
    const paid = { orderId: order.id, customerId: order.customerId, storeId: 1, status: 7, collectionTypeId: 7 }
    const { id } = addFlow(records, { ...paid, received: 1000, paymentTime: '2020-01-01 10:00:00' })
    for (const round of rounds)
      changeStage(records, round.id, 'beginner', { status: stageStates.waiting, finished: '' })
    return {
      finish(place: number, clerkId: number) {
        const clerks = staffOf(records, [{ clerkId }])
        changeStage(records, rounds[place]!.id, 'beginner', {
          status: stageStates.done,
          finished: momentText(),
          clerks,
        })
        allocate(records, rounds[place]!, 'beginner')
      },
      takeBack: (place: number) => takeSharesBack(records, rounds[place]!, ['beginner']),
      earned: () =>
        collection('flows')
          .find(id)!
          .achievements.map(({ clerkId, achievementAmount }) => [clerkId, achievementAmount]),
    }
  }

  test('each shooting brings its staff a part of the ratio, and takes back only its own', () => {
    const { finish, takeBack, earned } = open(0)
    finish(1, 6)
    expect(earned()).toEqual([[6, 30]])
    finish(0, 6)
    finish(2, 5)
    finish(2, 5)
    expect(earned()).toEqual([
      [6, 30],
      [6, 30],
      [5, 30],
    ])
    takeBack(0)
    expect(earned()).toEqual([
      [6, 30],
      [5, 30],
    ])
  })

  test('or all staff get equal parts after the last', () => {
    const { finish, takeBack, earned } = open(1)
    finish(0, 6)
    finish(1, 6)
    expect(earned()).toEqual([])
    finish(2, 5)
    expect(earned()).toEqual([
      [6, 45],
      [5, 45],
    ])
    takeBack(1)
    expect(earned()).toEqual([])
  })
})

test('service staff earn from what was paid on their line once it is done, and not after it is reopened', async () => {
  const { ask, records } = askStudio()
  const { collection } = records
  const line = collection('orderServices')
    .all()
    .find(({ orderId, serviceStatus }) => {
      const { storeId, serviceType } = collection('orders').find(orderId)!
      return storeId === 1 && serviceType === serviceKinds.service && !serviceStatus
    })!
  collection('flows').removeWhere({ orderId: line.orderId })
  collection('orders').patch(line.orderId, { discountAmount: 0 })
  for (const { id } of collection('orderServices').where({ orderId: line.orderId }))
    if (id !== line.id) collection('orderServices').remove(id)
  collection('orderServices').patch(line.id, {
    productPrice: 500,
    productNum: 1,
    orderServiceClerks: staffOf(records, [{ clerkId: 6 }]),
  })
  const { customerId } = collection('orders').find(line.orderId)!
  const paid = { orderId: line.orderId, customerId, storeId: 1, status: 7, collectionTypeId: 7, received: 500 }
  const { id } = addFlow(records, { ...paid, orderServices: [{ serviceId: line.id, received: 500 }] })

  const move = (status: number) =>
    ask(1, 'post /erpApi/sorvane/photoControl/updateServiceStatus', { serviceId: line.id, status })
  expect(await move(1)).toMatchObject({ code: 1 })
  expect(collection('orderServices').find(line.id)!.finished).toMatch(/^\d{4}-/)
  expect(collection('flows').find(id)!.achievements).toMatchObject([
    { clerkId: 6, clerkType: 15, serviceId: line.id, rate: 20, achievementAmount: 100 },
  ])
  expect(await move(3)).toMatchObject({ code: 1 })
  expect(collection('flows').find(id)!.achievements).toEqual([])
})

test.each([
  ['whoever met the customer at it', [5], [6], 6],
  ['whoever was planned for it', [5], [], 5],
  ['where nobody was planned, whoever says that it is over', [], [], 1],
])('a look was done by %s, who earns from it', async (_, planned, met, earner) => {
  const { ask, records } = askStudio()
  const { collection } = records
  const people = (ids: number[]) =>
    staffOf(
      records,
      ids.map((clerkId) => ({ clerkId })),
    )
  const [setting] = collection('splitSettings').where({ storeId: 1, type: splitTypes.early })
  collection('splitSettings').patch(setting!.id, { settingItems: [{ clerkType: 12, rate: 5 }] })
  const order = collection('orders')
    .where({ storeId: 1 })
    .find(({ id }) => collection('rounds').where({ orderId: id, delType: 0 }).length === 1)!
  const key = { orderId: order.id, growNum: 1 }
  const round = collection('rounds').where(key)[0]!
  changeStage(records, round.id, 'lookRefiner', {
    status: stageStates.waiting,
    clerks: people(planned),
  })
  collection('flows').removeWhere({ orderId: order.id })
  const { id } = addFlow(records, {
    ...key,
    customerId: order.customerId,
    storeId: 1,
    status: 7,
    collectionTypeId: 7,
    received: 1000,
  })
  collection('appointments').removeWhere(key)
  collection('appointments').insert({
    ...collection('appointments').all()[0]!,
    ...key,
    id: undefined,
    type: appointmentTypes.lookRefiner,
    status: stageStates.waiting,
    arrangeClerks: people(met),
  })
  expect(await ask(1, 'post /erpApi/sorvane/photoControl/updateLookRefinerStatus', key)).toMatchObject({ code: 1 })
  expect(collection('rounds').find(round.id)!.stages.lookRefiner.clerks).toMatchObject([{ clerkId: earner }])
  expect(collection('flows').find(id)!.achievements).toMatchObject([{ clerkId: earner, achievementAmount: 50 }])
})
