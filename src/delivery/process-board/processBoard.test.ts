import { expect, test, vi } from 'vitest'
import { cellsOf, click, dialog, press, rowOf, settled, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { deliveryScreens } from '../routes'
import { blankBoardQuery, exportBoard, type BoardQuery } from './board.api'

async function openBoard() {
  const screen = await openScreen(deliveryScreens, { route: '/processBoard' })
  const last = (name: string) => screen.sent<Partial<BoardQuery>>(`process/${name}`).at(-1)!
  return { ...screen, last, asked: () => last('getOrderList') }
}

const all = (selector: string) => [...document.querySelectorAll(selector)]
const tabs = () => all('.states [role=tab]').map((tab) => tab.getAttribute('aria-label'))
const countOf = (state: string) => document.querySelector(`[aria-label=${state}] .count`)!.textContent
const halves = () => all('.status-tabs [role=tab]')
const rowCount = () => all('.grid-row').length
const flagsOf = (query: object) => Object.entries(query).filter(([field]) => /^isArrange.*Date$/.test(field))
const hasFilter = (title: string) => document.querySelector(`[aria-label=筛选${title}]`) !== null
async function filter(title: string, ...presses: string[]) {
  await press(`筛选${title}`)
  for (const text of presses) await press(text, document.querySelector('.grid-filter')!)
}

test('a split state keeps its half through search and reset, and the counts cover both halves', async () => {
  const { asked, last, sent } = await openBoard()
  expect(['getOrderList', 'getOrderListCount'].map((name) => sent(`process/${name}`).length)).toEqual([1, 1])
  await press('已选片未设计')
  expect(flagsOf(asked())).toEqual([['isArrangeLookDesignerDate', 1]])
  await click(halves()[1])
  await press('查询')
  await press('重置')
  expect([flagsOf(asked()), flagsOf(last('getOrderListCount'))]).toEqual([[['isArrangeLookDesignerDate', 0]], []])

  const [booked, open] = halves().map((half) => Number(half.querySelector('.count')!.textContent))
  expect([countOf('已选片未设计'), rowCount()]).toEqual([String(booked! + open!), Math.min(10, open!)])

  await press('选片中')
  expect([halves(), flagsOf(asked()), asked().columnIndex]).toEqual([[], [], 7])
})

test('the search survives a change of state, status filters do not, and what a state settles has no filter', async () => {
  const { asked, last, user } = await openBoard()
  await press('已选片未精修')
  expect(['初修状态', '选片状态', '精修状态'].map(hasFilter)).toEqual([true, false, false])
  await type('关键字', '2')
  await press('未安排人员')
  await filter('初修状态', '已初修', '筛选')
  await filter('接单人', user.clerkName)
  expect(asked()).toMatchObject({ beginnerStatus: ['1'], clerkNameId: user.clerkId, isArrangeclerk: 0 })

  await press('已发厂家')
  expect(asked()).toMatchObject({ columnIndex: 17, beginnerStatus: [], clerkNameId: user.clerkId, queryText: '2' })
  await filter('接单人', '全部')
  await press('导出列表')
  expect([asked().clerkNameId, last('exportList')]).toMatchObject([0, { columnIndex: 17, pageNumber: 1 }])
})

test('the filter of a column that the next state lacks holds no longer, and its packages are exported', async () => {
  const { asked, last, records } = await openBoard()
  await press('已预约未拍摄')
  const without = countOf('已选片未精修')
  const photographer = records.collection('arrangements').all()[0]!.photographerClerks[0]!
  await filter('摄影师', photographer.clerkName)
  expect(asked().photographerId).toBe(photographer.clerkId)
  await press('已选片未精修')
  await settled()
  expect([asked().photographerId, countOf('已选片未精修')]).toEqual([0, without])

  await exportBoard({ ...blankBoardQuery(), seryIds: [3] })
  expect(last('exportList')).toMatchObject({ seryName: [3] })
})

test('rounds without staff are a search of their own, and counts tell what their tabs will list', async () => {
  const { asked } = await openBoard()
  await press('已选片未精修')
  const unbooked = countOf('已订单未预约')
  await filter('初修状态', '已初修', '筛选')
  expect(countOf('已订单未预约')).toBe(unbooked)

  const seen = []
  for (const button of ['未安排人员', '选片中', '查询'])
    seen.push(await press(button).then(() => asked().isArrangeclerk))
  expect(seen).toEqual([0, 0, undefined])
})

test('up to the design look rows offer to arrange work, from then on their products', async () => {
  await openBoard()
  const actionsIn = (state: string) => press(state).then(() => cellsOf('备注')['操作']!.replaceAll(/\s/g, ''))
  expect([await actionsIn('设计看版中'), await actionsIn('已精修看版未发厂家')]).toEqual([
    '安排工作备注',
    '发片取件备注',
  ])
  await press('批量安排工作')
  expect([toasts().at(-1), dialog()]).toEqual(['请选择订单', undefined])

  const isMarkedByClick = () => click(rowOf('备注').children[1]).then(() => rowOf('备注').matches('.current'))
  expect([await isMarkedByClick(), await isMarkedByClick()]).toEqual([true, false])
})

test('the tabs are chosen by their places in the settings; without any there is no list', async () => {
  const { asked, sent } = await openBoard()
  async function show(...states: string[]) {
    await press('状态设置')
    await vi.waitFor(() => expect(dialog()).toBeDefined())
    for (const text of ['重置', ...states, '确定']) await press(text, dialog())
  }
  expect(tabs()).toHaveLength(21)
  await show('已精修看版未发厂家')
  expect([tabs(), asked().columnIndex]).toEqual([['已精修看版未发厂家'], 21])

  const loads = sent('process/getOrderList').length
  await show()
  expect([tabs(), rowCount(), sent('process/getOrderList').length]).toEqual([[], 0, loads])
})

test('a board without settings offers to load again; late lists and lost counts change nothing', async () => {
  const allow = openStudio().refuse('getSettingInfo', '服务维护中')
  const { hold, cutOff } = await openBoard()
  expect(tabs()).toEqual([])
  allow()
  await press('重新加载')

  const arrive = hold('process/getOrderList')
  await press('已预约未拍摄')
  cutOff('process/getOrderListCount')
  await press('拍摄中')
  await arrive()
  await settled()
  expect(String(rowCount())).toBe(countOf('拍摄中'))
})
