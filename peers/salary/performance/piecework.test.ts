import { expect, test } from 'vitest'
import { askStudio } from '../../../test/askStudio'
import { payOf } from '../../figures/pay'
import { monthOf } from '../../figures/query'
import { workLines } from '../../figures/work'
import { cents, sumOf } from '../../kernel/money'

type Row = { dateTime?: string; clerkName?: string; amount: number; refiner?: number }
const [manager, seller, photographer, retoucher] = [1, 4, 6, 16]

function open() {
  const { records, ask } = askStudio()
  const list = async (clerkId: number, name: string, query: object) =>
    (await ask(clerkId, `post /erpApi/sorvane/clerk/piecework/statistics/${name}`, query)).data as Row[]
  return { records, ask, list }
}

test('days add up to what the month’s salary pays for pieces, to the cent', async () => {
  const { records, list } = open()
  const [month] = workLines(records)
    .filter(({ clerkId, kind, finished }) => clerkId === retoucher && kind === 'refiner' && finished)
    .map(({ finished }) => monthOf(finished))
  const query = { storeClerks: [{ clerkId: retoucher }], startTime: month, endTime: month }
  const days = await list(manager, 'list', query)
  const [person] = await list(manager, 'getListByClerks', query)
  const paid = payOf(records, { id: retoucher }, month!).pieceSalary
  expect(paid).toBeGreaterThan(0)
  expect([sumOf(days, ({ amount }) => cents(amount)) / 100, person!.amount]).toEqual([paid, paid])
  expect(sumOf(days, ({ refiner = 0 }) => refiner)).toBe(person!.refiner)
  expect(days.every(({ dateTime }) => dateTime!.startsWith(month!))).toBe(true)
})

test('whoever has left stays in the figures of the months in which they worked, and gets a last plan', async () => {
  const { records, ask, list } = open()
  const { name, roleIds } = records.collection('clerks').find(retoucher)!
  const everything = { startTime: '2022-08', endTime: '2099-12' }
  const before = (await list(manager, 'getListByClerks', everything)).find((row) => row.clerkName === name)
  const board = async () => {
    const query = { startTime: '2022-08-01', endTime: '2099-12-31' }
    const { data } = await ask(manager, 'post dataReport/getManageData', query)
    return (data as { resultList: { clerkId: number }[] }).resultList.find(({ clerkId }) => clerkId === photographer)
  }
  const ofPhotographer = await board()
  for (const id of [retoucher, photographer]) await ask(manager, `delete StoreClerk/delete/${id}/1`)
  expect(records.collection('clerks').find(retoucher)).toMatchObject({ isDel: 1 })
  expect((await list(manager, 'getListByClerks', everything)).find((row) => row.clerkName === name)).toEqual(before)
  expect(await board()).toEqual(ofPhotographer)

  const [base] = records.collection('baseSalaries').where({ storeId: 1, roleId: roleIds[0]! })
  const plan = { clerkId: retoucher, baseSalaryId: base!.id, commissionId: '' }
  expect(await ask(manager, 'post /erpApi/salary/saveClerkSalaryPlan', plan)).toMatchObject({ code: 1 })
})

test.each([
  [photographer, ['何嘉树']],
  [seller, ['许佳宁']],
  [manager, ['许佳宁', '何嘉树', '范冰洁']],
])('%i finds whom they may see, whoever they ask for', async (clerkId, names) => {
  const { list } = open()
  const asked = clerkId === photographer ? [photographer, 5] : [5, photographer, 24]
  const found = await list(clerkId, 'getListByClerks', { storeClerks: asked.map((id) => ({ clerkId: id })) })
  expect(found.map(({ clerkName }) => clerkName)).toEqual(names)
})
