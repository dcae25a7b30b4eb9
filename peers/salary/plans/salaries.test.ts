import { expect, test } from 'vitest'
import { flowStatus } from '../../../facts/money'
import { stageStates } from '../../../facts/orders'
import { askStudio } from '../../../test/askStudio'
import { dayAfter, today } from '../../kernel/days'
import { addDemoOrder } from '../../orders/demoOrder'
import { addFlow } from '../../payments/addFlow'
import { computeMonth } from './salaries'

const [manager, reception, otherManager] = [1, 2, 22]
const month = today().slice(0, 7)

type Rows = { content: { clerkId: number; clerkName: string; totalSalary: string }[] }

test('a month stays as it was told until it is computed again, with those who have left since', async () => {
  const { records, ask } = askStudio()
  const call = (path: string, body: object) => ask(manager, `post /erpApi/salary/${path}`, body)
  const [photographer] = records.collection('clerks').where({ name: '何嘉树' })
  const clerkIds = [photographer!.id]
  const told = async () => ((await call('getClerkSalarys', { calculateDate: month, clerkIds })).data as Rows).content
  expect(await told()).toEqual([])
  expect(await call('startCalculateSalary', {})).toMatchObject({ code: 0 })
  expect(await call('startCalculateSalary', { calculateDate: '2999-01' })).toMatchObject({ code: 0 })
  await call('startCalculateSalary', { calculateDate: month })
  const [first] = await told()

  const [base] = records.collection('baseSalaries').where({ storeId: 1, roleId: photographer!.roleIds[0] })
  records.collection('baseSalaries').patch(base!.id, { baseSalary: base!.baseSalary + 100 })
  records.collection('clerks').patch(photographer!.id, { status: 0 })
  expect(await told()).toEqual([first])
  await call('startCalculateSalary', { calculateDate: month })
  expect(Number((await told())[0]!.totalSalary)).toBe(Number(first!.totalSalary) + 100)
})

test('salaries and plans are for those who have the pages, and each store has its own', async () => {
  const { records, ask } = askStudio()
  for (const path of ['getClerkSalarys', 'startCalculateSalary', 'exportClerkSalary', 'getClerkSalaryPlans'])
    expect(await ask(reception, `post /erpApi/salary/${path}`, { calculateDate: month })).toMatchObject({ code: 0 })

  const other = (path: string, body: object) => ask(otherManager, `post /erpApi/salary/${path}`, body)
  expect((await other('getClerkSalarys', { clerkIds: [reception] })).data).toMatchObject({ content: [] })
  const [category] = records.collection('salaryCategories').where({ storeId: 1, type: 1, salaryType: 0 })
  const [plan] = records.collection('commissionPlans').where({ storeId: 1 })
  const refused = [
    other('saveAchievementPlan', { categoryId: category!.id, rate: 99 }),
    other('deleteSalaryPlanCategory', { id: category!.id }),
    other('deleteCommissionPlanById', { id: plan!.id }),
    other('saveClerkSalaryPlan', { clerkId: reception, baseSalaryId: '' }),
    other('saveClerkSalaryPlan', { clerkId: otherManager, commissionId: plan!.id }),
  ]
  for (const reply of await Promise.all(refused)) expect(reply).toMatchObject({ code: 0 })
})

test('an order that costs more after it was paid up brings only the difference in the next month', () => {
  const { records } = askStudio()
  const { collection } = records
  const [first, second] = ['2020-02', '2020-03']
  const { id: clerkId, name: clerkName } = collection('clerks').where({ name: '何嘉树' })[0]!
  collection('clerks').patch(clerkId, { createTime: '2019-01-01 09:00:00' })
  const { id: orderId, customerId } = addDemoOrder(records, { storeId: 1, sery: '百天小月亮', rounds: [[11, -20]] })
  for (const { id } of collection('arrangements').where({ orderId })) {
    const done = { photographerStatus: stageStates.done, finished: `${first}-01 12:00:00` }
    collection('arrangements').patch(id, { photographerClerks: [], ...done })
  }
  function pay(month: string, received: number, seryPrice: number) {
    collection('orders').patch(orderId, { seryPrice, discountAmount: 0 })
    const share = { id: 1, clerkId, clerkName, clerkType: 3, scenicName: '', isMaster: 1, achievementType: 0 }
    const paymentTime = `${month}-10 10:00:00`
    const earned = { amount: received, rate: 10, achievementAmount: received / 10, allocatedAt: paymentTime }
    const kind = { status: flowStatus.rest, collectionTypeId: flowStatus.rest }
    addFlow(records, {
      storeId: 1,
      orderId,
      customerId,
      received,
      paymentTime,
      ...kind,
      achievements: [{ ...share, ...earned }],
    })
    computeMonth(records, 1, month)
    return collection('salaries').where({ clerkId, calculateDate: month })[0]!.achievementSalary
  }
  expect(pay(first, 2000, 2000)).toBe(16) // 8 % of 200
  expect(pay(second, 1000, 3000)).toBe(8)
})

test('whoever leaves is paid for the last month, and a plan goes with the type of its category', async () => {
  const { records, ask } = askStudio()
  const { collection } = records
  const [leaver] = collection('clerks').where({ name: '钟灵' })
  await ask(manager, `delete StoreClerk/delete/${leaver!.id}/1`)
  const months = [month, dayAfter(40).slice(0, 7)]
  for (const one of months) computeMonth(records, 1, one)
  const paid = collection('salaries').where({ clerkId: leaver!.id })
  expect(paid.map(({ calculateDate }) => calculateDate)).toEqual([expect.any(String), month])

  const retype = (categoryName: string) => {
    const category = collection('salaryCategories').where({ storeId: 1, categoryName })[0]!
    return ask(manager, 'post /erpApi/salary/saveSalaryPlanCategory', { ...category, salaryType: 1 })
  }
  expect(await retype('技术提成')).toMatchObject({ code: 0, msg: expect.stringContaining('摄影师提成') })
  expect(await retype('外景技术提成')).toMatchObject({ code: 1 })
  const [open] = collection('salaryCategories').where({ categoryName: '外景技术提成' })
  expect(collection('ratePlans').where({ categoryId: open!.id })).toEqual([])
})
