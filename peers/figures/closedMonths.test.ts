import { afterEach, expect, test, vi } from 'vitest'
import { conditionKinds } from '../../facts/codes'
import { stageStates } from '../../facts/orders'
import { countTypes } from '../../facts/salary'
import { askStudio } from '../../test/askStudio'
import { changeStage, keyOf, staffOf } from '../common/orders/records'
import { sumOf } from '../kernel/money'
import type { Studio } from '../kernel/records'
import { addDemoOrder } from '../orders/demoOrder'
import { allocate } from '../payments/allocate'
import { doneWork } from './pieces'

/** As a reset names them. */
const stageCodes = { shooting: 0, refiner: 3 }

afterEach(() => void vi.useRealTimers())

const manager = 1
const [january, february, march] = ['2040-01', '2040-02', '2040-03']
/** Long after all else in the demo studio. */
const at = (moment: string) => vi.useFakeTimers({ toFake: ['Date'], now: new Date(moment) })

const salaryOf = ({ collection }: Studio, clerkId: number, calculateDate: string) =>
  collection('salaries').where({ clerkId, calculateDate })[0]!

/** An order of 2000 that was paid, shot and retouched in January; its staff are told their pay on the 1st of February. */
async function open() {
  const { records, ask } = askStudio()
  const { collection } = records
  const person = (name: string) => collection('clerks').where({ storeId: 1, name })[0]!
  const staff = { seller: person('陈雨桐'), photographer: person('何嘉树'), retoucher: person('秦书瑶') }
  const earners = staffOf(
    records,
    Object.values(staff).map(({ id: clerkId }) => ({ clerkId })),
  )
  const [seller, photographer, retoucher] = earners as [(typeof earners)[0], (typeof earners)[0], (typeof earners)[0]]

  at(`${january}-10T10:00:00`)
  const order = addDemoOrder(records, { storeId: 1, sery: '百天小月亮', rounds: [] })
  collection('orders').patch(order.id, { seryPrice: 2000, discountAmount: 0, orderClerks: [seller] })
  const [round] = collection('rounds').where({ orderId: order.id })
  const key = keyOf(round!)
  async function call(path: string, body?: object) {
    const reply = await ask(manager, `${body ? 'post' : 'get'} /erpApi/${path}`, body)
    expect(reply).toMatchObject({ code: 1 })
    return reply.data
  }
  const usual = { ...key, customerId: order.customerId, storeId: 1, payMethodId: '1001' }
  const money = (path: string, received: number, fields: object) =>
    call(`sorvane/guest/payment/${path}`, { ...usual, received, ...fields })
  const forSeller = [{ clerkId: seller.clerkId, clerkType: 1, rate: 60 }]
  const forAll = [...forSeller, { clerkId: photographer.clerkId, clerkType: 3, rate: 10 }]
  const other = { orderId: addDemoOrder(records, { storeId: 1, sery: '百天小月亮', rounds: [] }).id, growNum: 1 }
  collection('orders').patch(other.orderId, { seryPrice: 1000, discountAmount: 0 })
  const desk = {
    records,
    staff,
    key,
    /** On which nothing is paid. */
    other,
    /** Whoever has worked by then earns with the payment. */
    pay: (received: number, fields = {}) =>
      money('beforePayment', received, {
        collectionTypeId: 2,
        achievements: collection('arrangements').where(key)[0]!.finished && !('orderId' in fields) ? forAll : forSeller,
        ...fields,
      }),
    refund: (received: number) =>
      money('refundOperation', received, {
        collectionTypeId: 17,
        achievements: [{ clerkId: manager, rate: 100, achievementType: 1 }],
      }),
    /** Says who has really earned on the first payment. */
    correct: (achievements: object[]) => {
      const { id: flowId } = collection('flows').where({ orderId: order.id })[0]!
      return call('achievement/updateAchievementsByFlowId', { flowId, achievements })
    },
    shoot() {
      for (const { id } of collection('arrangements').where(key)) {
        const done = {
          photographerStatus: stageStates.done,
          finished: `${new Date().toLocaleDateString('sv')} 12:00:00`,
        }
        collection('arrangements').patch(id, { photographerClerks: [photographer], ...done })
      }
      allocate(records, key, 'shooting')
    },
    retouch(refinedNum: number) {
      collection('rounds').patch(round!.id, { refinedNum })
      const finished = `${new Date().toLocaleDateString('sv')} 18:00:00`
      changeStage(records, round!.id, 'refiner', { clerks: [retoucher], status: stageStates.done, finished })
      allocate(records, key, 'refiner')
    },
    reset: (stage: keyof typeof stageCodes, isClearKpi: 0 | 1) =>
      call('arrange/update/upload/status', { ...key, status: stageCodes[stage], isClearKpi }),
    async tell(month: string) {
      await ask(manager, 'post /erpApi/salary/startCalculateSalary', { calculateDate: month })
      return collection('salaries').where({ storeId: 1, calculateDate: month })
    },
    earned(month: string) {
      const salaries = Object.values(staff).map(({ id }) => salaryOf(records, id, month))
      return salaries.map((salary) => salary && salary.achievementSalary + salary.pieceSalary)
    },
  }
  await desk.pay(2000)
  desk.shoot()
  desk.retouch(20)
  return desk
}
type Desk = Awaited<ReturnType<typeof open>>

function doubleRates({ collection }: Studio) {
  for (const { id, rate, salaryPlans } of collection('ratePlans').all()) {
    const steps = salaryPlans.map((step) => ({ ...step, rate: step.rate * 2 }))
    collection('ratePlans').patch(id, { rate: rate * 2, salaryPlans: steps })
  }
}

type Earned = [seller?: number, photographer?: number, retoucher?: number]

/** 2 % of 1200; 8 % of 200 and two spots; 20 photos. */
const paid: Earned = [24, 96, 30]

test.each<[string, (desk: Desk) => unknown, february: Earned, march: Earned]>([
  ['nothing more happens', () => {}, [0, 0, 0], [0, 0, 0]],
  [
    'a payment of January is entered late, and the pay of February names it',
    async ({ records, pay, other, staff }) => {
      await pay(1000, { ...other, paymentTime: `${january}-28 10:00:00` })
      const { serialNumber } = records.collection('flows').where(other)[0]!
      return () =>
        expect(salaryOf(records, staff.seller.id, february).achievementSalaryDetail).toContain(
          `补计 ${january} ${serialNumber}：600.00 × 2% = 12.00 元`,
        )
    },
    [12, 0, 0],
    [0, 0, 0],
  ],
  [
    'the order is upgraded, and paid up in March',
    async ({ records, key, pay }) => {
      records.collection('orders').patch(key.orderId, { seryPrice: 3000 })
      await pay(400)
      return () => pay(600)
    },
    [4.8, 0, 0],
    [7.2, 8, 0],
  ],
  [
    'the photos are retouched again, five more than before',
    async ({ records, staff, reset, retouch }) => {
      await reset('refiner', 0)
      retouch(25)
      const piecesOf = (month: string) => sumOf(doneWork(records, staff.retoucher.id, month), ({ pieces }) => pieces)
      return () => expect([january, february].map(piecesOf)).toEqual([20, 5])
    },
    [0, 0, 7.5],
    [0, 0, 0],
  ],
  ['a quarter of the money goes back', ({ refund }) => refund(500), [-6, -4, 0], [0, 0, 0]],
  [
    'the rates are doubled, and the seller turns out never to have earned it',
    async ({ records, correct }) => {
      doubleRates(records)
      await correct([{ clerkId: manager, clerkType: 1, rate: 60 }])
    },
    [-24, -16, 0],
    [0, 0, 0],
  ],
  [
    'a quarter of the money goes back, and in March the seller turns out never to have earned it',
    async ({ refund, correct }) => {
      await refund(500)
      return () => correct([{ clerkId: manager, clerkType: 1, rate: 60 }])
    },
    [-6, -4, 0],
    [-18, -12, 0],
  ],
  [
    'what was upgraded is given back before it is paid up',
    async ({ records, key, refund }) => {
      records.collection('orders').patch(key.orderId, { seryPrice: 3000 })
      await refund(2000)
    },
    [-24, -16, 0],
    [0, 0, 0],
  ],
  [
    'the shooting is reset with its performance, and done again in the same month',
    async ({ reset, shoot }) => {
      await reset('shooting', 1)
      shoot()
    },
    [0, 0, 0],
    [0, 0, 0],
  ],
  [
    'the shooting is reset with its performance, and done again in March',
    async ({ reset, shoot }) => {
      await reset('shooting', 1)
      return shoot
    },
    [0, -16, 0],
    [0, 16, 0],
  ],
  [
    'the seller leaves',
    ({ staff, records }) => {
      records.collection('clerks').patch(staff.seller.id, { status: 0, isDel: 1, leftTime: `${february}-10 10:00:00` })
    },
    [0, 0, 0],
    [undefined, 0, 0],
  ],
  [
    'all plans are saved anew, at twice the rates and without conditions',
    (desk) => {
      const plans = desk.records.collection('commissionPlans')
      doubleRates(desk.records)
      for (const { id, items } of plans.all()) {
        const saved = items.map((item) => ({ ...item, id: item.id + 1000, conditions: [] }))
        plans.patch(id, { items: saved, countType: countTypes.received })
      }
    },
    [0, 0, 0],
    [0, 0, 0],
  ],
])('a closed month stays, and nothing is paid twice: %s', async (_name, happens, inFebruary, inMarch) => {
  const desk = await open()
  at(`${february}-01T09:00:00`)
  const told = await desk.tell(january)
  expect(desk.earned(january)).toEqual(paid)

  at(`${february}-10T10:00:00`)
  const goesOn = await happens(desk)
  expect(await desk.tell(january)).toEqual(told)
  at(`${march}-01T09:00:00`)
  const toldNext = await desk.tell(february)
  expect(desk.earned(february)).toEqual(inFebruary)

  at(`${march}-10T10:00:00`)
  if (typeof goesOn === 'function') await goesOn()
  at('2040-04-01T09:00:00')
  await desk.tell(march)
  expect(desk.earned(march)).toEqual(inMarch)
  expect([await desk.tell(january), await desk.tell(february)]).toEqual([told, toldNext])
})

test('two items that pay for the same change places, and each pays for what it has not paid yet', async () => {
  const { records, key, staff, tell, earned } = await open()
  const { collection } = records
  const plan = collection('commissionPlans').where({ planName: '门市提成' })[0]!
  const [atOnce] = plan.items
  const designed = { type: conditionKinds.process, status: 4, label: '设计OK', name: '设计OK' }
  const later = { ...atOnce!, id: 9, planId: plan.items[1]!.planId, conditions: [designed] }
  collection('commissionPlans').patch(plan.id, { items: [atOnce!, later] })
  at(`${february}-01T09:00:00`)
  await tell(january)
  expect(earned(january)[0]).toBe(24)

  collection('commissionPlans').patch(plan.id, { items: [later, atOnce!] })
  const [round] = collection('rounds').where(key)
  const clerks = staffOf(records, [{ clerkId: staff.retoucher.id }])
  changeStage(records, round!.id, 'designer', { clerks, status: stageStates.done, finished: `${february}-05 18:00:00` })
  at(`${march}-01T09:00:00`)
  await tell(february)
  expect(earned(february)[0]).toBe(12)
})
