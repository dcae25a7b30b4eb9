import { expect, test } from 'vitest'
import { askStudio } from '../../../test/askStudio'
import { dayAfter } from '../../kernel/days'
import { dismiss } from '../../organisation/staff/leaving'
import { franchiseStores } from '../stores/franchiseStores'
import { addStoreOrders } from './seedStoreOrders'
import { addStoreStaff } from './seedStoreStaff'
import { staffFigures, storeFigures } from './storeFigures'

const always = { from: '', until: '' }
const dayOf = (day: string) => ({ from: `${day} 00:00:00`, until: `${day} 23:59:59` })

test('the days of a store add up to all that it did, with records of its own or without', () => {
  const { records } = askStudio()
  const stores = franchiseStores(records)
  const days = Array.from({ length: 900 }, (_, ago) => dayOf(dayAfter(-ago)))
  const old = stores.find(({ createTime }) => createTime > days.at(-1)!.from && createTime < dayAfter(-300))!
  const income = (period = always) =>
    storeFigures(
      records,
      stores.find(({ id }) => id === 3)!,
      period,
      'erp',
    ).income
  const visits = (store: typeof old, period = always) => storeFigures(records, store, period, 'front').visits
  for (const count of [income, (period = always) => visits(old, period)]) {
    expect(count()).toBeGreaterThan(0)
    expect(days.reduce((sum, day) => sum + count(day), 0)).toBe(count())
  }
  const [newest] = stores.toReversed()
  expect(visits(newest!, dayOf(dayAfter(-1)))).toBe(0)
  const hours = Array.from({ length: 24 }, (_, hour) => `${dayAfter(-1)} ${String(hour).padStart(2, '0')}`)
  const byHour = hours.map((hour) => visits(old, { from: `${hour}:00:00`, until: `${hour}:59:59` }))
  expect(byHour.reduce((sum, one) => sum + one, 0)).toBe(visits(old, dayOf(dayAfter(-1))))
})

test('what a store’s people did adds up to what the store did, also when some have left', () => {
  const { records } = askStudio()
  const [own] = franchiseStores(records)
  const other = franchiseStores(records).find(({ id }) => id === 5179)!
  const sumsOf = (store: typeof other) =>
    [['app', 'shares'] as const, ['university', 'seconds'] as const].map(([name, field]) => {
      const figure = (figures: object) => (figures as Record<string, number>)[field]!
      const people = staffFigures(records, store, always, name)
      const sum = people.reduce((all, { figures }) => all + figure(figures), 0)
      expect(sum).toBe(figure(storeFigures(records, store, always, name)))
      return sum
    })
  sumsOf(other)
  const before = sumsOf(own!)
  const studied = staffFigures(records, own!, always, 'university').filter(({ figures }) => figures.seconds)
  expect(studied.length).toBeGreaterThan(0)
  for (const { clerk } of studied) dismiss(records, clerk)
  expect(sumsOf(own!)).toEqual(before)
})

test('every store has a statement and a board of its own, which tell the same income as the reports', async () => {
  const { records, ask } = askStudio()
  records.writeMany(() => {
    addStoreStaff(records)
    addStoreOrders(records)
  })
  const path = 'post /kestrow_open_platform/sorvane/dataReport/findServicePerformanceReport'
  const { content } = (await ask(3, path, { pageSize: 100 })).data as {
    content: { id: number; performanceTotal: number; payAmount: number }[]
  }
  const newToday = 2
  expect(content.filter(({ performanceTotal }) => performanceTotal > 0)).toHaveLength(content.length - newToday)
  for (const { id: storeId, performanceTotal: sumAmount } of content) {
    const statement = await ask(3, 'post /erpApi/sorvane/flowReport/list', { storeId })
    expect(statement.data).toMatchObject({ list: { sumAmount } })
  }
  const { id: storeId, payAmount } = content.at(-newToday - 1)!
  const [manager] = records.collection('clerks').where({ storeId })
  const board = await ask(manager!.id, 'post dataReport/v1/getNumData', {})
  expect(payAmount).toBeGreaterThan(0)
  expect(board.data).toMatchObject({
    reportPerformance: expect.arrayContaining([expect.objectContaining({ name: '活动收入', value: payAmount })]),
  })
  expect(
    records
      .collection('flows')
      .all()
      .filter(({ received }) => received < 0),
  ).toEqual([])
})
