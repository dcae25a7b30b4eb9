import { expect, test } from 'vitest'
import type { CallResult } from '@/core/request'
import { openStudio } from '@test/screen'
import {
  blankCase,
  copyShowcase,
  deleteModule,
  findCases,
  loadCase,
  loadCasesOf,
  loadCounterModules,
  loadModulesBelow,
  saveCase,
  sortCases,
} from './showcase.api'

async function dataOf<T>(call: Promise<CallResult<T>>): Promise<NonNullable<T>> {
  const result = await call
  if (!result.ok || !result.data) throw new Error('no data')
  return result.data
}
const namesOf = (cases: { caseName: string }[]) => cases.map(({ caseName }) => caseName)
const allCases = () => dataOf(findCases({ pageNumber: 1, pageSize: 300 }))

async function openModule(first: string, below: string) {
  const modules = await dataOf(loadCounterModules(1, { withHidden: true }))
  const { moduleId } = modules.find(({ moduleName }) => moduleName === first)!
  return (await dataOf(loadModulesBelow(moduleId))).find(({ moduleName }) => moduleName === below)!
}

test('a case has its own place in each module, and keeps it when it is saved', async () => {
  openStudio({ beyond: ['orderModule/getFirstList data(*)', 'orderCase/sort'] })
  const { moduleId } = await openModule('风格案例', '国风雅韵')
  const before = await dataOf(loadCasesOf(moduleId))
  const last = before.at(-1)!
  const order = [last, ...before.slice(0, -1)]
  await sortCases(
    moduleId,
    order.map(({ id }, sort) => ({ id, sort })),
  )
  await saveCase({ ...(await dataOf(loadCase(last.id))), caseName: '新的名字' })
  expect(namesOf(await dataOf(loadCasesOf(moduleId)))).toEqual(['新的名字', ...namesOf(before.slice(0, -1))])
})

test('a case goes nowhere when a colleague has deleted its module meanwhile', async () => {
  openStudio()
  const module = await openModule('风格案例', '国风雅韵')
  const { total } = await allCases()
  await deleteModule(module.moduleId)
  const form = { ...blankCase(), caseName: '墨色', coverUrl: '/墨.jpg', moduleVoList: [module] }
  expect(await saveCase(form)).toMatchObject({ why: 'refused', msg: expect.stringContaining('重新选择') as string })
  expect((await allCases()).total).toBe(total)
})

test('deleting a module takes all below it, but no case', async () => {
  openStudio()
  const { total } = await allCases()
  const [first] = await dataOf(loadCounterModules(1))
  const below = await dataOf(loadModulesBelow(first!.moduleId))
  await deleteModule(first!.moduleId)
  expect((await loadCasesOf(below[0]!.moduleId)).ok).toBe(false)
  expect((await allCases()).total).toBe(total)
})

test('a showcase that is copied twice is there once, with its cases in their places', async () => {
  const { records } = openStudio()
  const copies = () => records.collection('showcaseCases').where({ storeId: 2 })
  await copyShowcase(1, 2, '1')
  const once = copies().length
  await copyShowcase(1, 2, '1')
  const names = async (storeId: number) =>
    (await dataOf(loadCounterModules(storeId, { withHidden: true }))).map(({ moduleName }) => moduleName)
  expect(await names(2)).toEqual(await names(1))
  expect([once > 0, copies().length]).toEqual([true, once])
  const placed = copies().every(({ id }) => records.collection('casePlaces').where({ caseId: id }).length > 0)
  expect(placed).toBe(true)
})
