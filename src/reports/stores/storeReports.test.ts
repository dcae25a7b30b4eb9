import { expect, test } from 'vitest'
import { choose, click, press, rowOf } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { reportScreens } from '../routes'
import { customersRow, sourceRow } from './stores.api'

const revenue = 'sorvane/Report/1'

test('revenue begins with one store a page; a search keeps the page, 重置 doesn’t', async () => {
  const { sent, page } = await openScreen(reportScreens, { route: '/storeRevenue' })
  expect(sent(revenue)).toEqual([{ pageNumber: 1, pageSize: 1 }])
  await click([...document.querySelectorAll('.el-pager li')].at(-1))
  expect(rowOf('滨江店')).toBeDefined()
  page.getComponent({ name: 'Picker' }).vm.$emit('update:modelValue', ['2026-01-01', '2026-01-31'])
  await press('查询')
  const january = { beginTime: '2026-01-01', endTime: '2026-01-31' }
  expect(sent(revenue).at(-1)).toEqual({ ...january, pageNumber: 3, pageSize: 1 })

  await press('重置')
  const region = page.getComponent({ name: 'ElCascader' })
  region.vm.$emit('update:modelValue', ['330000', '330100', '330106'])
  await choose('付款方式', '微信')
  await press('查询')
  const sentRegion = { province: '330000', city: '330100', country: '330106', payMethodId: expect.any(String) }
  expect(sent(revenue).at(-1)).toEqual({ ...sentRegion, pageNumber: 1, pageSize: 1 })
  expect(rowOf('城西店')).toBeDefined()
})

test('order sources come whole', async () => {
  const { sent } = await openScreen(reportScreens, { route: '/orderSources' })
  expect(sent('sorvane/Report/selectOrder')).toEqual([{}])
  expect(document.querySelectorAll('.grid-row')).toHaveLength(2)
  expect(document.querySelector('.el-pagination')).toBeNull()
})

test('stores are shown though nobody tells how many there are', async () => {
  openStudio().answer('Report/selectCustomer', { code: 1, data: { jsonList: [{ storeName: '一店', customerNum: 9 }] } })
  await openScreen(reportScreens, { route: '/storeCustomers' })
  expect(rowOf('一店')).toBeDefined()
})

test('customers are told by the place of their source', () =>
  expect(
    customersRow({ storeName: '一店', customerNum: 9, customerChannelList: [{ Num: 4 }, { Num: 3 }, { Num: 2 }] }),
  ).toEqual({
    storeName: '一店',
    customerNum: 9,
    营销活动: 4,
    Sorvane门店: 3,
    老客户: 2,
    新客户: 0,
    意向客户: 0,
    医院: 0,
    学校: 0,
    其他: 0,
  }))

const counts = { xiaoOrderNum: 1, systemLuRu: 1, sorvaneYuyue: 0, memberAccount: 0, arrars: 0 }
test.each([
  ['1', '门店录入'],
  [1, '门店录入'],
  [2, '系统录入'],
  [undefined, '系统录入'],
])('orders of source %j are called %s', (isSorvaneStore, source) => {
  const channels = { 学校: 3, 抖音: 2, 美团: 4 }
  const channelNameList = Object.entries(channels).map(([channelName, num]) => ({ channelName, num }))
  const twice = [...channelNameList, { channelName: '学校', num: 5 }]
  expect(sourceRow({ ...counts, isSorvaneStore, channelNameList: twice })).toMatchObject({
    source,
    医院: 0,
    学校: 5,
    其他: 6,
  })
})
