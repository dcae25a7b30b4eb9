import { expect, test } from 'vitest'
import { askStudio } from '../../../test/askStudio'
import { today } from '../../kernel/days'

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
