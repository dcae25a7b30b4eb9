import { expect, test } from 'vitest'
import { askStudio } from '../../../test/askStudio'
import { dayAfter } from '../../kernel/days'
import { franchiseStores } from '../stores/franchiseStores'
import { staffFigures, storeFigures } from './storeFigures'
import { addStoreOrders } from './storeOrders'
import { addStoreStaff } from './storeStaff'

const always = { from: '', until: '' }
const dayOf = (day: string) => ({ from: `${day} 00:00:00`, until: `${day} 23:59:59` })

test('the days of a store add up to all that it did, with records of its own or without', () => {
  const { records } = askStudio()
  const stores = franchiseStores(records)
  const days = Array.from({ length: 900 }, (_, ago) => dayOf(dayAfter(-ago)))
  const old = stores.find(({ createTime }) => createTime > days.at(-1)!.from && createTime < dayAfter(-300))!
  const income = (store: typeof old, period = always) => storeFigures(records, store, period, 'erp').income
  for (const store of [old, stores.find(({ id }) => id === 3)!]) {
    expect(income(store)).toBeGreaterThan(0)
    expect(days.reduce((sum, day) => sum + income(store, day), 0)).toBe(income(store))
  }
  const [newest] = stores.toReversed()
  expect(income(newest!, dayOf(dayAfter(-1)))).toBe(0)
  const hours = Array.from({ length: 24 }, (_, hour) => `${dayAfter(-1)} ${String(hour).padStart(2, '0')}`)
  const byHour = hours.map((hour) => income(old, { from: `${hour}:00:00`, until: `${hour}:59:59` }))
  expect(byHour.reduce((sum, one) => sum + one, 0)).toBe(income(old, dayOf(dayAfter(-1))))
})

test('what a store’s people did adds up to what the store did', () => {
  const { records } = askStudio()
  const [store] = franchiseStores(records).filter(({ id }) => id === 5179)
  const [own] = franchiseStores(records)
  for (const one of [store!, own!]) {
    for (const name of ['app', 'university'] as const) {
      const { shares, seconds } = storeFigures(records, one, always, name) as Record<string, number>
      const people = staffFigures(records, one, always, name).map(({ figures }) => figures as Record<string, number>)
      const sum = (field: string) => people.reduce((all, figures) => all + figures[field]!, 0)
      expect(name === 'app' ? sum('shares') : sum('seconds')).toBe(name === 'app' ? shares : seconds)
    }
  }
})

test('the first stores of the reports have statements of their own, which tell the same income', async () => {
  const { records, ask } = askStudio()
  records.writeMany(() => {
    addStoreStaff(records)
    addStoreOrders(records)
  })
  const path = 'post /kestrow_open_platform/sorvane/dataReport/findServicePerformanceReport'
  const { content } = (await ask(3, path, {})).data as { content: { id: number; performanceTotal: number }[] }
  expect(content).toHaveLength(10)
  for (const { id: storeId, performanceTotal: sumAmount } of content) {
    expect(sumAmount).toBeGreaterThan(0)
    const statement = await ask(3, 'post /erpApi/sorvane/flowReport/list', { storeId })
    expect(statement.data).toMatchObject({ list: { sumAmount } })
  }
  expect(
    records
      .collection('flows')
      .all()
      .filter(({ received }) => received < 0),
  ).toEqual([])
})
