import { expect, test } from 'vitest'
import { askStudio } from '../../../test/askStudio'
import { rewardsOf } from '../../common/salary/rewards'

const [manager, reception, photographer, otherManager] = [1, 2, 6, 22]
const path = 'post /erpApi/evaluate'

test('everybody reads what they may see, and writes only of others', async () => {
  const { records, ask } = askStudio()
  const rewards = records.collection('rewards').where({ storeId: 1 })
  const seenBy = async (clerkId: number) => {
    const { data } = await ask(clerkId, `${path}/getRewardPunishmentList`, { pageSize: 100 })
    return (data as { content: { relatedEmployeeId: number }[] }).content.map((row) => row.relatedEmployeeId)
  }
  expect(await seenBy(manager)).toHaveLength(rewards.length)
  expect(new Set(await seenBy(photographer))).toEqual(new Set([photographer]))
  const departmentOf = (id: number) => records.collection('clerks').find(id)!.departmentId
  expect(new Set((await seenBy(reception)).map(departmentOf))).toEqual(new Set([departmentOf(reception)]))

  const [fine] = records.collection('rewards').where({ relatedEmployeeId: photographer, type: 2 })
  const change = { ...fine, amount: 1 }
  for (const clerkId of [photographer, reception, otherManager]) {
    expect(await ask(clerkId, `${path}/addRewardPunishment`, change)).toMatchObject({ code: 0 })
    expect(await ask(clerkId, `${path}/delRewardPunishment`, { id: fine!.id })).toMatchObject({ code: 0 })
  }
  expect(records.collection('rewards').find(fine!.id)).toEqual(fine)
  expect(await ask(manager, `${path}/addRewardPunishment`, change)).toMatchObject({ code: 1 })
})

test('who sees what colleagues got gives nobody anything, and nobody themselves', async () => {
  const { records, ask } = askStudio()
  const clerks = records.collection('clerks')
  const rewards = records.collection('rewards')
  const [bonus] = rewards.where({ storeId: 1, type: 1 })
  const give = async (from: number, relatedEmployeeId: number) => {
    const before = rewards.all().length
    await ask(from, `${path}/addRewardPunishment`, { ...bonus, id: undefined, amount: 8888, relatedEmployeeId })
    return rewards.all().length - before
  }
  const [colleague] = clerks.where({ departmentId: clerks.find(reception)!.departmentId, name: '陈雨桐' })
  expect([await give(reception, reception), await give(reception, colleague!.id)]).toEqual([0, 0])
  expect([await give(manager, manager), await give(manager, reception)]).toEqual([0, 1])

  clerks.patch(reception, { isManager: 1 })
  expect(await give(reception, reception)).toBe(0)
  expect(await give(reception, colleague!.id)).toBe(1)
  expect(await give(reception, photographer)).toBe(0)

  const [fine] = rewards.where({ storeId: 1, type: 2 })
  rewards.patch(fine!.id, { relatedEmployeeId: manager })
  expect(await ask(manager, `${path}/delRewardPunishment`, { id: fine!.id })).toMatchObject({ code: 0 })
})

test("a month's salary takes in what is settled with it", () => {
  const { records } = askStudio()
  const [reward] = records.collection('rewards').where({ relatedEmployeeId: photographer, type: 1 })
  const add = (fields: object) => records.collection('rewards').insert({ ...reward!, id: undefined, ...fields })
  const executeTime = '2020-02-29'
  add({ executeTime, amount: 0.1 })
  add({ executeTime: '2020-02-01', amount: 0.2 })
  add({ executeTime, type: 2, amount: 30 })
  add({ executeTime, executeWay: 0, amount: 500 })
  add({ executeTime: '2020-03-01', amount: 500 })
  expect(rewardsOf(records, photographer, '2020-02')).toEqual({ bonus: 30, fine: 3000 })
})

test('what changes after a salary is closed goes with the next one, once', () => {
  const { records } = askStudio()
  const rewards = records.collection('rewards')
  const salaries = records.collection('salaries')
  const [closed] = salaries.where({ clerkId: photographer })
  const [reward] = rewards.where({ relatedEmployeeId: photographer, type: 1 })
  rewards.removeWhere({ relatedEmployeeId: photographer })
  const close = (calculateDate: string, bonusSalary: number) =>
    salaries.insert({ ...closed!, id: undefined, calculateDate, closedOn: '2020-09-01', bonusSalary, fineSalary: 0 })
  const add = (executeTime: string, amount: number) =>
    rewards.insert({ ...reward!, id: undefined, executeWay: 1, executeTime, amount })
  const bonus = (month: string) => rewardsOf(records, photographer, month).bonus

  const paid = add('2020-02-10', 500)
  close('2020-02', 500)
  expect(bonus('2020-03')).toBe(0)
  add('2020-02-11', 30)
  expect(bonus('2020-03')).toBe(3000)
  rewards.patch(paid.id, { executeTime: '2020-03-10' }) // it was paid in February
  expect(bonus('2020-03')).toBe(3000)
  close('2020-03', 30)
  expect(bonus('2020-04')).toBe(0)
  rewards.remove(paid.id)
  expect(bonus('2020-04')).toBe(-50_000)
})
