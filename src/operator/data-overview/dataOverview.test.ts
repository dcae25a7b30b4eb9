import { expect, test, vi } from 'vitest'
import { cellsOf, press, rowOf, toasts } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { operatorScreens } from '../routes'
import DataOverview from './DataOverview.vue'

const tiles = () =>
  Object.fromEntries(
    [...document.querySelectorAll('.summary-tiles dl > div')].map((tile) => [
      tile.querySelector('dt')!.textContent,
      Number.parseFloat(tile.querySelector('dd')!.textContent!),
    ]),
  )

test('the period and the channel change the figures alone; a store’s data are a click away', async () => {
  const { records } = openStudio({ as: '平台运营', beyond: ['visit/summary data(*)'] })
  const { id: _, ...visit } = records.collection('storeVisits').all()[0]!
  const [busy] = records.collection('stores').where({ name: '晨光儿童摄影湖滨店' })
  for (let count = 0; count < 12; count++) records.collection('storeVisits').insert({ ...visit, storeId: busy!.id })
  const { sent, at } = await openScreen(DataOverview, { as: '平台运营' })
  const all = tiles()
  await press('百度推广')
  const ofChannel = tiles()
  await press('近七天')
  const ofWeek = tiles()
  for (const name of ['浏览量', '访问次数', '访客数', '新增用户']) {
    expect(ofChannel[name], name).toBeLessThan(all[name]!)
    expect(ofWeek[name], name).toBeLessThan(ofChannel[name]!)
    expect(ofWeek[name], name).toBeGreaterThan(0)
  }
  expect(sent('visit/summary').at(-1)).toEqual({ sourceType: '百度推广', timeQuantum: '7' })
  expect([sent('visit/zxTj'), sent('saleReport')].map(({ length }) => length)).toEqual([1, 1])

  expect(cellsOf('云上婚纱摄影浦东店')).toMatchObject({ 店长姓名: '陆景行', 跟进次数: expect.stringMatching(/^\d+$/) })
  expect(cellsOf(busy!.name).跟进次数).toBe('10+')
  await press('详情', rowOf('云上婚纱摄影浦东店'))
  expect(at()).toMatch(/^\/marketReportDetail\?id=\d+$/)
})

test('a contact that was just noted counts', async () => {
  const { go } = await openScreen(operatorScreens, { as: '平台运营', route: '/dataOverview' })
  const store = '小鹿儿童摄影徐汇店'
  const count = () => Number(cellsOf(store).跟进次数)
  const before = count()
  await go('/saleAnalysis')
  await press('跟进', rowOf(store))
  await press('确定')
  await go('/dataOverview')
  expect(count()).toBe(before + 1)
})

test('what the service doesn’t tell is left open, and the other days are drawn', async () => {
  const { answer } = openStudio({ as: '平台运营' })
  answer('visit/summary', { code: 1, data: { browseCount: 5, averageSeconds: null } })
  const counts = [{ count: null }, { count: 3 }]
  const dateInterval = [{ Date: null }, { Date: '2027-01-15' }]
  answer('visit/zxTj', {
    code: 1,
    data: { dateInterval, selectAllStoreNum: counts, selectAllseryNum: counts, marketMap: counts },
  })
  await openScreen(DataOverview)
  expect(document.querySelector('.summary-tiles')!.textContent).toContain('--秒')
  await vi.waitFor(() => expect(document.querySelector('.week svg')?.textContent).toContain('15'), 20_000)
})

test('the lines bear their own names and the days of the last week; a refusal is told in its words', async () => {
  const { refuse } = openStudio({ as: '平台运营', beyond: ['visit/summary data(*)'] })
  const allow = refuse('visit/zxTj', '统计服务维护中')
  await openScreen(DataOverview)
  expect(toasts()).toContain('统计服务维护中')
  allow()
  await press('重新加载')
  const texts = () => [...document.querySelectorAll('.week svg text')].map(({ textContent }) => textContent)
  const day = String(new Date().getDate()).padStart(2, '0')
  await vi.waitFor(() => expect(texts()).toEqual(expect.arrayContaining([day, '店铺访客数', '营销获客数'])), 20_000)
})
