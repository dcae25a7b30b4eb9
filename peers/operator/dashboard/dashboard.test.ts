import { expect, test } from 'vitest'
import { operatorDashboard } from '.'
import { askStudio } from '../../../test/askStudio'
import { today } from '../../kernel/days'

const manager = 1
const operator = 3

test('a store has the same income in the ranking, in the reports and in its own journal', async () => {
  const { ask } = askStudio()
  const month = { beginTime: `${today().slice(0, 8)}01 00:00:00`, endTime: `${today()} 23:59:59` }
  type Rows = { id: number; amount: number; totalAmount: number }[]
  const { list } = (await ask(operator, 'post micro/erp/income/rank/listByMonth', { provinceName: '浙江', size: 50 }))
    .data as { list: Rows }
  const ranked = list.find(({ id }) => id === 1)!

  const report = (
    await ask(operator, 'post /kestrow_open_platform/sorvane/dataReport/findServiceReport', { pageSize: 50 })
  ).data as {
    content: { id: number; monthTurnover: number; turnoverTotal: number }[]
  }
  expect(report.content.find(({ id }) => id === 1)).toMatchObject({
    monthTurnover: ranked.amount,
    turnoverTotal: ranked.totalAmount,
  })
  const journal = await ask(manager, 'post /erpApi/sorvane/flowReport/list', { ...month, storeIds: ['1'] })
  expect(journal.data).toMatchObject({ title: { sumAmount: ranked.amount } })
})

test('a store that closes takes nothing of the past with it, and is named as closed', async () => {
  const { ask } = askStudio()
  const closing = 2
  const report = 'post /kestrow_open_platform/sorvane/dataReport/findServicePerformanceReport'
  type Performance = { content: { id: number; storeName: string }[]; sumData: object }
  const performance = async () => (await ask(operator, report, { pageSize: 100 })).data as Performance
  const week = async (path: string) =>
    ((await ask(operator, `post micro/${path}/listByRecentDays`, { days: 7 })).data as object[]).slice(0, -1)
  const past = async () => [(await performance()).sumData, await week('erp/income'), await week('visit/count')]
  const before = await past()
  for (const id of [closing, 5179]) await ask(operator, `delete store/delete/${id}`)
  expect(await past()).toEqual(before)
  const rowOf = ({ content }: Performance) => content.find(({ id }) => id === closing)
  expect(rowOf(await performance())!.storeName).toContain('已关闭')
  const later = await ask(operator, report, { beginTime: '2099-01-01', endTime: '2099-01-31', pageSize: 100 })
  expect(rowOf(later.data as Performance)).toBeUndefined()
})

test('whoever visits a store that came by no known channel counts, unless one channel is looked at', async () => {
  const { records, ask } = askStudio()
  const visitors = async (sourceType?: string) => {
    const { data } = await ask(operator, 'post /erpApi/sorvane/Report/visit/summary', { sourceType })
    return (data as { visitorCount: number }).visitorCount
  }
  const [{ sourceType } = { sourceType: '' }] = records.collection('storeProfiles').where({ storeId: 1 })
  const before = [await visitors(), await visitors(sourceType)]
  records.collection('storeProfiles').removeWhere({ storeId: 1 })
  expect(await visitors()).toBe(before[0])
  expect(await visitors(sourceType)).toBeLessThan(before[1]!)
})

test('nobody but the operator is answered', async () => {
  const { ask } = askStudio()
  const addresses = { storeApi: '/storeApi', erpApi: '/erpApi', openPlatform: '/kestrow_open_platform' }
  const paths = Object.entries(addresses).flatMap(([service, address]) =>
    operatorDashboard.endpoints![service as keyof typeof addresses]!.map(
      ({ method, path }) => `${method} ${address}/${path}`,
    ),
  )
  for (const path of paths) {
    const body = path.startsWith('get') ? undefined : { days: 7 }
    expect([path, (await ask(manager, path, body)).code]).toEqual([path, 0])
    expect([path, (await ask(operator, path, body)).code]).toEqual([path, 1])
  }
})
