import { expect, test } from 'vitest'
import { auditStates, flowStatus } from '../../facts/money'
import { stageStates } from '../../facts/orders'
import { photoStages } from '../../facts/photos'
import { countTypes, rewardTypes } from '../../facts/salary'
import { askStudio } from '../../test/askStudio'
import { changeStage } from '../common/orders/records'
import type { Flow } from '../common/payments/records'
import type { Studio } from '../kernel/records'
import { addDemoOrder } from '../orders/demoOrder'
import { addFlow } from '../payments/addFlow'
import { addDemoPhotos } from '../stages/demoPhotos'
import { countFor } from './countFor'
import { payOf } from './pay'
import { salarySteps } from './salaryItems'

/** Long before anything else happened in the demo studio. */
const [february, march] = ['2020-02', '2020-03']
const { earnest, rest, earlyRefund, recharge } = flowStatus

function open() {
  const { records } = askStudio()
  const person = (name: string) => records.collection('clerks').where({ storeId: 1, name })[0]!
  const { id: orderId, customerId } = addDemoOrder(records, { storeId: 1, sery: '百天小月亮', rounds: [[11, -20]] })
  return { records, person, orderId, customerId }
}

/** Money of which one person earns a part. */
function earn(
  studio: Studio,
  { id: clerkId, name: clerkName }: { id: number; name: string },
  [status, received, rate, month]: [number, number, number, string],
  more: Partial<Flow> & Pick<Flow, 'customerId'>,
) {
  const paymentTime = `${month}-15 10:00:00`
  const share = { id: 1, clerkId, clerkName, clerkType: 1, scenicName: '', isMaster: 1, achievementType: 0 }
  const achievementAmount = (received * rate) / 100
  const achievements = [{ ...share, amount: received, rate, achievementAmount, allocatedAt: paymentTime }]
  const common = { storeId: 1, status, collectionTypeId: status, received, paymentTime, achievements }
  return addFlow(studio, { ...common, ...more })
}

const textOf = (detail: string) => detail.split('</p>').map((line) => line.replace('<p>', ''))

test('a seller: a base salary by performance, commissions by steps, a reward, a bonus and a fine', () => {
  const { records, person, orderId, customerId } = open()
  const seller = person('陈雨桐')
  earn(records, seller, [earnest, 12_000, 60, march], { orderId, customerId })
  earn(records, seller, [rest, 8000, 60, march], { orderId, customerId })
  earn(records, seller, [earlyRefund, 1000, 60, march], { orderId, customerId })
  earn(records, seller, [recharge, 5000, 80, march], { customerId })
  earn(records, seller, [rest, 9999, 60, february], { orderId, customerId })
  const [reward] = records.collection('rewards').where({ executeWay: 1 })
  const settled = { ...reward!, relatedEmployeeId: seller.id, executeTime: `${march}-20` }
  records.collection('rewards').insert({ ...settled, id: undefined, type: rewardTypes.reward, amount: 100 })
  records.collection('rewards').insert({ ...settled, id: undefined, type: rewardTypes.penalty, amount: 50 })

  // 7200 + 4800 - 600 = 11400 of orders, 4000 of recharges, 15400 in all
  const pay = payOf(records, seller, march)
  expect(pay).toMatchObject({
    baseSalary: 4500, // from 10000 on
    welfareSalary: 200,
    achievementSalary: 342 + 40, // 11400 × 3 % + 4000 × 1 %
    pieceSalary: 0,
    fullAmountSalary: 300, // from 10000 on
    bonusSalary: 100,
    fineSalary: 50,
    totalSalary: 4500 + 200 + 342 + 40 + 300 + 100 - 50,
  })
  expect(textOf(pay.achievementSalaryDetail)).toEqual([
    '接单提成：订单前期（实收）11400.00 元，阶梯 2（10001－50000）：11400.00 × 3% = 342.00 元',
    '充值提成：充值收入（实收）4000.00 元：4000.00 × 1% = 40.00 元',
    '',
  ])
  const [base] = records.collection('baseSalaries').where({ storeId: 1, salaryType: 1 })
  records.collection('baseSalaries').patch(base!.id, { baseSalaryPlans: base!.baseSalaryPlans.toReversed() })
  expect(payOf(records, seller, march)).toEqual(pay)
  expect(textOf(pay.baseSalaryDetail)[0]).toBe('个人业绩（实收）15400.00 元，达到标准 ≥ 10000：4500.00 元')
})

test('a photographer: money counts once, when all is paid and the photos are taken; shootings by the piece', () => {
  const { records, person, orderId, customerId } = open()
  const photographer = person('何嘉树')
  const { id: clerkId, name: clerkName } = photographer
  records.collection('orders').patch(orderId, { seryPrice: 2000, discountAmount: 0 })
  earn(records, photographer, [earnest, 500, 10, february], { orderId, customerId })
  const spots = records.collection('arrangements').where({ orderId })
  for (const [place, { id }] of spots.entries()) {
    const photographerClerks = place ? [] : [{ clerkId, clerkName, storeId: 1 }]
    const done = { photographerStatus: stageStates.done, finished: `${february}-20 12:00:00` }
    records.collection('arrangements').patch(id, { photographerClerks, ...done })
  }
  expect(payOf(records, photographer, february)).toMatchObject({ achievementSalary: 0, pieceSalary: 40 })

  earn(records, photographer, [rest, 1500, 10, march], { orderId, customerId })
  expect(payOf(records, photographer, february).achievementSalary).toBe(0)
  expect(payOf(records, photographer, march)).toMatchObject({
    baseSalary: 4500,
    welfareSalary: 300,
    achievementSalary: 16, // (50 + 150) × 8 %
    pieceSalary: 0,
    totalSalary: 4500 + 300 + 16,
  })
})

test('a retoucher: photos by the piece, at the rate of the step that is reached', () => {
  const { records, person, orderId } = open()
  const { id: clerkId, name: clerkName } = person('秦书瑶')
  const [round] = records.collection('rounds').where({ orderId })
  const refine = (refinedNum: number) => {
    records.collection('rounds').patch(round!.id, { refinedNum })
    const clerks = [{ clerkId, clerkName, storeId: 1 }]
    changeStage(records, round!.id, 'refiner', { clerks, status: stageStates.done, finished: `${march}-08 18:00:00` })
    return payOf(records, { id: clerkId }, march)
  }
  expect(refine(80).pieceSalary).toBe(120) // 80 × 1.5
  expect(refine(150)).toMatchObject({ pieceSalary: 300, totalSalary: 3500 + 200 + 300 }) // 150 × 2
  expect(refine(600).pieceSalary).toBe(1200) // above the last step as in it

  const [plan] = records
    .collection('ratePlans')
    .all()
    .filter(({ salaryPlans }) => salaryPlans[0]?.rate === 1.5)
  records.collection('ratePlans').patch(plan!.id, { isOverHigh: 0 })
  expect(refine(600).pieceSalary).toBe(1000) // 500 × 2

  const [unpaid] = addDemoPhotos(records, round!, photoStages.refiner, 6)
  records.collection('photos').patch(unpaid!.id, { accountingStatus: 0 })
  expect(refine(600).pieceSalary).toBe(7.5) // 5 × 1.5
})

test('rejected money earns nothing, and says so; what is given back later is taken off, in steps too', () => {
  const { records, person, orderId, customerId } = open()
  const seller = person('陈雨桐')
  const auditStatus = auditStates.rejected
  earn(records, seller, [earnest, 1000, 50, february], { orderId, customerId, auditStatus })
  const pay = payOf(records, seller, february)
  expect(pay).toMatchObject({ achievementSalary: 0, baseSalary: 3500 })
  expect(textOf(pay.achievementSalaryDetail)).toContain('审核拒绝，不计入业绩：500.00 元')

  earn(records, seller, [earlyRefund, 1000, 50, march], { orderId, customerId })
  expect(payOf(records, seller, march).achievementSalary).toBe(-10) // at the first step's 2 %
})

test('a store has earned what came in, however many people share it', () => {
  const { records, person, orderId, customerId } = open()
  const [seller, second] = [person('陈雨桐'), person('许佳宁')]
  const flow = earn(records, seller, [earnest, 1000, 100, march], { orderId, customerId })
  const [share] = flow.achievements
  const achievements = [share!, { ...share!, id: 2, clerkId: second.id, clerkName: second.name }]
  records.collection('flows').patch(flow.id, { achievements })
  const figures = ['个人业绩', '门店业绩', '个人业绩占比'].map((name) => {
    const { stepId } = salarySteps.find(({ stepName }) => stepName === name)!
    return countFor(records, seller.id, march).figureOf(stepId, countTypes.received)
  })
  expect(figures).toEqual([1000, 1000, 50])
})
