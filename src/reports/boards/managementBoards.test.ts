import { expect, test, vi } from 'vitest'
import { formatDate, period } from '@/core/helpers/dates'
import { askStudio } from '@test/askStudio'
import { click, opens, press, settled, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { reportScreens } from '../routes'

const open = () => openScreen(reportScreens, { route: '/managementBoards' })
const part = (label: string) => document.querySelector<HTMLElement>(`section[aria-label=${label}]`)
const datesOf = (unit: 'day' | 'month', offset = 0) => period(unit, offset).map((day) => formatDate(day))
const incomes = 'v2/getIncomeRatio'
const customers = 'v2/getCustomerRatio'

/** The drawing of a chart, once it has these words. */
const drawn = (label: string, words: string) =>
  vi.waitFor(() => {
    const chart = part(label)?.querySelector<HTMLElement>('.drawing')
    expect(chart?.querySelector('svg')?.textContent).toContain(words)
    return chart!
  }, 20_000)

test('every showing begins with yesterday; a quick period or a range loads the shown board at once', async () => {
  const { sent, go, page } = await open()
  const [yesterday] = datesOf('day', -1)
  expect(sent('getNumData')).toEqual([{ startDate: yesterday, endDate: yesterday, channelIds: [] }])

  await press('本月')
  const [startDate, endDate] = datesOf('month')
  expect(sent('getNumData').at(-1)).toMatchObject({ startDate, endDate })
  expect(sent('getManageData').at(-1)).toMatchObject({ startDate, endDate })
  page.getComponent({ name: 'Picker' }).vm.$emit('update:modelValue', null)
  await settled()
  expect(sent('getNumData').at(-1)).toEqual({ channelIds: [] })

  await press('Boss看板') // the figures of this minute
  await press('生产看板')
  await go('/elsewhere')
  await go('/managementBoards')
  expect(sent('getProductionData').at(-1)).toEqual({ startDate: yesterday, endDate: yesterday, channelIds: [] })
  expect(sent('getNumData')).toHaveLength(4)
})

test('a board that the search holds back isn’t marked', async () => {
  await open()
  await type('全部', '查无此人')
  await press('生产看板')
  await expect.poll(toasts).toContain('没有找到“查无此人”，请重新选择')
  expect(document.querySelector('[role=tab][aria-selected=true]')!.textContent).toContain('Boss看板')
})

test('everybody sees the figures that they have chosen', async () => {
  const { refuse } = await open()
  expect(part('业绩数据')!.textContent).toContain('活动收入')
  await press('指标设置')
  await opens('客资数据')
  await press('活动收入')
  const allow = refuse('editReportMode', '服务繁忙')
  await press('确定')
  expect(toasts()).toContain('服务繁忙')
  allow()
  await press('确定')
  await vi.waitFor(() => expect(part('业绩数据')!.textContent).not.toContain('活动收入'))
  expect(part('业绩数据')!.textContent).toContain('总业绩')
})

test('a part opens by its place, by mouse or keys, also where two have one name', async () => {
  const studio = openStudio()
  const ratio = (name: string, rate: number, id?: number) => ({ name, total: rate, rate, id })
  studio.answer(incomes, ({ data }) => {
    const within = data.id === undefined ? undefined : [ratio(`其中${data.id as number}`, 100)]
    const ratioList = within ?? [ratio('合作', 50, 1), ratio('合作', 30, 2), ratio('其他', 20)]
    return Response.json({ code: 1, data: { ratioList, total: 100 } })
  })
  const { sent } = await open()
  await press('业绩看板')
  const chart = await drawn('按前中后', '30 (30%)')
  await drawn('合作', '其中1')

  const keys = (...names: string[]) =>
    names.forEach((key) => chart.dispatchEvent(new KeyboardEvent('keydown', { key })))
  keys('ArrowRight', 'ArrowRight', 'Enter')
  await drawn('合作', '其中2')
  keys('ArrowRight', 'Enter')
  await settled()
  expect(toasts()).toContain('暂无二级类目数据！')
  expect(part('合作')).toBeNull()
  expect(sent(incomes).map(({ id }) => id)).toEqual([undefined, 1, 2])
})

test('no board shows what another one or another period has asked for', async () => {
  const { hold, cutOff, sent } = await open()
  await press('本年度')
  const answerIncomes = hold(incomes)
  await press('业绩看板')
  await press('客资看板')
  await press('渠道')
  const ofChannels = part('按渠道')!.textContent
  await answerIncomes()
  expect(part('按渠道')!.textContent).toBe(ofChannels)
  expect(sent(incomes)).toHaveLength(1)

  const answerDay = hold(customers)
  await press('昨天')
  await press('本年度')
  await answerDay()
  expect(part('按渠道')!.textContent).toBe(ofChannels)

  const comeBack = cutOff(customers)
  await press('昨天')
  expect(part('按渠道')!.textContent).toContain('加载失败')
  expect(part('按渠道')!.querySelector('.el-loading-mask:not([style*="display: none"])')).toBeNull()
  comeBack()
  await press('重新加载')
  expect(part('按渠道')!.textContent).not.toContain('加载失败')
})

test('the staff figures follow the period and whoever is chosen', async () => {
  const { sent, page, records } = await open()
  await press('本年度')
  const { id } = records.collection('clerks').where({ storeId: 1, name: '陈雨桐' })[0]!
  const [field] = page.findAllComponents({ name: 'ElCascader' }).slice(-1)
  field!.vm.$emit('update:modelValue', [id])
  await settled()
  expect(sent('getManageData').at(-1)).toMatchObject({ clerkIds: [id] })
  expect(part('员工数据')!.querySelectorAll('.grid-row')).toHaveLength(1)
})

test('a board is about the people who are chosen when it opens', async () => {
  const { sent, page, records } = await open()
  const { id } = records.collection('clerks').where({ storeId: 1, name: '陈雨桐' })[0]!
  page.findComponent({ name: 'ElCascader' }).vm.$emit('update:modelValue', [id])
  await press('生产看板')
  expect(sent('getProductionData')).toMatchObject([{ channelIds: [id] }])
  expect(sent('getNumData')).toHaveLength(1)
})

test('a department without staff isn’t offered as somebody', async () => {
  const staff = [{ id: 7, name: '陈雨桐' }]
  openStudio().answer('getOrganization', {
    code: 1,
    data: [
      { id: 7, name: '财务部', subList: [] },
      { id: 8, name: '门市部', subList: staff },
    ],
  })
  const { page } = await open()
  expect(page.findComponent({ name: 'ElCascader' }).props('options')).toEqual([
    { value: 'branch-8', label: '门市部', children: [{ value: 7, label: '陈雨桐' }] },
  ])
})

test('the overview adds up the stores of a kind', async () => {
  const { sent, records } = await openScreen(reportScreens, { route: '/storeOverview' })
  const cards = () => document.querySelector('.figures')!.textContent!.match(/(\d+)人会员数量/)![1]
  const cardsOf = (...stores: number[]) =>
    records
      .collection('memberCards')
      .where({ isDel: 0 })
      .filter(({ storeId }) => stores.includes(storeId)).length
  const all = sent('getReportTitle')[0]!.storeIds as number[]
  expect(all.length).toBeGreaterThan(1)
  expect(cards()).toBe(String(cardsOf(...all)))
  await click(document.querySelector('[aria-pressed]:last-child'))
  expect(sent('getReportTitle').at(-1)).toMatchObject({ beginTime: expect.stringContaining('-01-01') })
})

test('a sum of which one store’s part isn’t told isn’t told', async () => {
  const { answer } = openStudio()
  answer('getReportTitle', { code: 1, data: null })
  answer('channel/recent', ({ data }) => {
    const cycleOrderCountData = data.storeId === 1 ? { currentCycleOrderNum: 5 } : null
    return Response.json({ code: 1, data: { cycleOrderCountData } })
  })
  await openScreen(reportScreens, { route: '/storeOverview' })
  expect(document.querySelector('.figures')!.textContent).toContain('--元总金额--单总订单--人有效客资总量')
})

test('the overview of a group lacks the store that doesn’t answer, and names it', async () => {
  const { answer, records } = openStudio()
  answer('channel/recent', ({ data }) => {
    if (data.storeId === 2) return Response.json({ code: 0, msg: '服务正忙' })
    return Response.json({ code: 1, data: { cycleOrderCountData: { currentCycleOrderNum: 5 } } })
  })
  const { sent } = await openScreen(reportScreens, { route: '/storeOverview' })
  const stores = sent('channel/recent').length
  const figures = document.querySelector('.figures')!.textContent
  expect(figures).toContain(`未计入：${records.collection('stores').find(2)!.name}`)
  expect(figures).toContain(`${(stores - 1) * 5}单总订单`)
})

test('only those who have the pages get figures, and none of another store', async () => {
  const { ask, records } = askStudio()
  const of = (storeId: number, roleId: number) =>
    records
      .collection('clerks')
      .where({ storeId, status: 1 })
      .find(({ roleIds }) => roleIds.includes(roleId))!.id
  const [manager, seller] = [of(1, 1), of(1, 4)]
  const calls = ['v1/getNumData', 'getManageData', incomes, customers, 'getProductionData', 'getRevenueData']
  for (const call of calls) {
    const path = `post dataReport/${call}`
    expect(await ask(seller, path, { incomeType: '1' }), call).toMatchObject({ code: 0, data: null })
    expect(await ask(manager, path, { incomeType: '1' }), call).toMatchObject({ code: 1 })
  }
  const others = records
    .collection('clerks')
    .where({ storeId: 2 })
    .map(({ id }) => id)
  const { data } = await ask(manager, 'post dataReport/getManageData', { clerkIds: others })
  expect(data).toEqual({ resultList: [] })
})
