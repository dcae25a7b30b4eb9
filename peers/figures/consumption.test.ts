import { expect, test } from 'vitest'
import { cardMethodId } from '../../facts/codes'
import { flowStatus } from '../../facts/money'
import { stageStates } from '../../facts/orders'
import { askStudio } from '../../test/askStudio'
import { changeStage, keyOf } from '../common/orders/records'
import { cents, sumOf } from '../kernel/money'
import { addDemoOrder } from '../orders/demoOrder'
import { addFlow } from '../payments/addFlow'
import { consumptionOf } from './consumption'
import { addHistory } from './history'
import { moneyLines, netOf } from './money'

test('over two years, what is consumed and what is left add up to what customers have paid', async () => {
  const { records, ask } = askStudio()
  records.writeMany(() => addHistory(records))
  const stores = records.collection('stores').all()
  const lines = moneyLines(records, new Set(stores.map(({ id }) => id)), { from: '', until: '' })
  const paid = lines.filter(({ flow }) => !flow.otherOrderId && flow.status !== flowStatus.otherExpense)
  const found = stores.flatMap(({ id }) => consumptionOf(records, id))

  expect(sumOf(found, ({ consumed, left }) => consumed + left)).toBe(netOf(paid))
  expect(found.filter(({ consumed, left }) => consumed < 0 || left < 0)).toEqual([])
  expect(sumOf(found, ({ consumed }) => consumed)).toBeGreaterThan(0)
  expect(sumOf(found, ({ left }) => left)).toBeGreaterThan(0)

  const totalOf = async (list: string, total: string) => {
    const { data } = await ask(1, `post /erpApi/finance/${list}`, {})
    return cents((data as { title: Record<string, number> }).title[total])
  }
  const ofStore = found.filter(({ storeId }) => storeId === 1)
  const told =
    (await totalOf('getDigestionOrders', 'totalDigestionAmount')) +
    (await totalOf('getUnDigestionList', 'totalUnDigestionAmount'))
  expect(told).toBe(sumOf(ofStore, ({ received }) => received))
})

test('money is consumed by what is done: shootings, services, add-ons that were handed over, payments by card', () => {
  const { records } = askStudio()
  const { collection } = records
  const order = addDemoOrder(records, { storeId: 1, sery: '三次成长记录', rounds: [[4, -9], [2], [1]] })
  const { id: orderId, storeId, customerId } = order
  const [first, second] = collection('rounds').where({ orderId })
  const example = { ...collection('memberCards').all()[0]!, id: undefined }
  const { id: memberId } = collection('memberCards').insert({ ...example, storeId, customerId })
  const { id: serviceId } = collection('orderServices').insert({
    ...collection('orderServices').all()[0]!,
    ...keyOf(first!),
    id: undefined,
    productPrice: 80,
    productNum: 1,
    moneyAffiliation: 2,
    serviceStatus: 0,
  })
  const pay = (status: number, received: number, fields = {}) =>
    addFlow(records, { storeId, customerId, orderId, status, collectionTypeId: status, received, ...fields })
  const inYuan = () => {
    const own = consumptionOf(records, storeId).filter((one) => one.customerId === customerId)
    return own.map(({ consumed, left }) => [consumed / 100, left / 100])
  }

  pay(flowStatus.whole, 100)
  pay(flowStatus.late, 60)
  pay(flowStatus.middle, 50, { orderServices: [{ serviceId, received: 50 }] })
  pay(flowStatus.recharge, 500, { orderId: 0, memberId, totalAmount: 600, giveAmount: 100 })
  expect(inYuan()).toEqual([
    [33.33, 176.67],
    [0, 500],
  ])

  for (const { id } of collection('arrangements').where(keyOf(second!)))
    collection('arrangements').patch(id, { photographerStatus: stageStates.done })
  expect(inYuan()[0]).toEqual([66.67, 143.33])
  collection('orderServices').patch(serviceId, { serviceStatus: 1 })
  expect(inYuan()[0]).toEqual([116.67, 93.33])
  changeStage(records, first!.id, 'taked', { status: stageStates.done })
  expect(inYuan()[0]).toEqual([176.67, 33.33])

  // the gift on a card is spent last, and was never received
  pay(flowStatus.late, 450, { payMethodId: cardMethodId, memberId })
  expect(inYuan()).toEqual([
    [176.67, 33.33],
    [450, 50],
  ])
  pay(flowStatus.late, 120, { payMethodId: cardMethodId, memberId })
  expect(inYuan()[1]).toEqual([500, 0])
})
