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
  return { records, list }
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
