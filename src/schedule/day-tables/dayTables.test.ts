import { expect, test, vi } from 'vitest'
import { toValue } from 'vue'
import { today } from '@/core/helpers/dates'
import { dialog, field, formErrors, press, pressInBox, settled, toasts, type } from '@test/page'
import { freeDay } from '@test/schedule'
import { openScreen, openState, openStudio } from '@test/screen'
import { dayTables } from '../boards/boards'
import type { BoardRow } from '../boards/guest'
import { guestText } from '../boards/guestText'
import { useColours } from '../colours/useColours'
import ControlBook from '../control-book/ControlBook.vue'
import ServiceTimeDialog from '../staff-panels/ServiceTimeDialog.vue'
import { firstRowsOf, folded, nameWithRole } from './dayRows'
import DayTables from './DayTables.vue'
import { useDayTables } from './useDayTables'

const opened = () => vi.dynamicImportSettled().then(settled)

test('further spots of an order show only what is their own; ticked kinds of order show one row each', () => {
  const row = (orderNum: string, orderType: number, scenicName: string) =>
    ({ key: scenicName, orderId: 1, orderNum, orderType, scenicName, customerName: '林悦', customerSex: 1 }) as BoardRow
  const rows = folded([row('A', 1, '海边'), row('A', 1, '教堂'), row('B', 3, '白棚')])
  expect(
    rows.map((one) => [nameWithRole(one, 'customer'), guestText('orderNum', one), guestText('scenicName', one)]),
  ).toEqual([
    ['林悦(新娘)', 'A', '海边'],
    ['', '', '教堂'],
    ['林悦(女士)', 'B', '白棚'],
  ])
  expect(firstRowsOf([3, 1], rows).map(({ key }) => key)).toEqual(['白棚', '海边'])
})

test('sorted by a heading, every spot still stands under the name of its own guest', async () => {
  const { answer, records, signIn } = openStudio()
  records.collection('stores').patch(1, { storeType: 1 }) // one for weddings folds them
  signIn()
  const spot = (orderId: number, customerName: string, scenicName: string) => ({
    orderId,
    orderNum: `S${orderId}`,
    orderType: 1,
    customerName,
    scenicName,
    photographerStartDate: `${today()} 09:00:00`,
  })
  answer('getDetail', { code: 1, data: [spot(1, '林悦', '海边'), spot(1, '林悦', '教堂'), spot(2, '周宁', '花园')] })
  const { state } = await openState(useDayTables, { route: '/dayTables' })
  state.board.chooseKind('shooting')
  state.board.showDay(today())
  await settled()
  state.headers.sort!({ field: 'scenicName', order: 'asc' })
  expect(state.board.list.rows.map((row) => [row.scenicName, nameWithRole(row, 'customer') !== ''])).toEqual([
    ['海边', true],
    ['花园', true],
    ['教堂', true],
  ])
})

test('it begins with the month; a filter of staff goes to the server and ends with its kind', async () => {
  const { state, sent, records } = await openState(useDayTables, { route: '/dayTables', as: '前台' })
  const { board, columns } = state
  expect([board.view, board.kind, sent('getDetail')]).toEqual(['month', 'homeVisit', []])
  board.chooseKind('shooting')
  board.showDay(today())
  await settled()
  const all = board.list.rows
  const { dresser } = all.find((row) => row.dresser)!
  const dresserId = records.collection('clerks').where({ name: dresser! })[0]!.id
  await columns.headers.filter('dresser', [dresserId])
  expect(sent('getDetail').at(-1)).toMatchObject({ dateStr: today(), clerkType: 2, clerkIds: [dresserId] })
  expect(board.list.rows).toEqual(all.filter((row) => row.dresser?.includes(dresser!)))

  board.chooseKind('selection')
  await settled()
  expect(sent('getDetail').at(-1)).toMatchObject({ searchType: '1', clerkIds: [] })
})

test.each([
  [DayTables, '/dayTables?customerId=5', '日期'],
  [ControlBook, '/takenControl', '开始日期'],
])('重置 takes a day away that can’t be read, and holds no search any more', async (screen, route, label) => {
  const { sent } = await openScreen(screen, { route })
  await type(label, '年后')
  await press('重置')
  const before = sent('getDetail').length
  await press('查询')
  expect([field(label).value, sent('getDetail').length]).toEqual([today(), before + 1])
})

test('only a row that the service can find gets a colour', async () => {
  const { state: colours, sent } = await openState(() => useColours(dayTables))
  const menu = (row: Partial<BoardRow>) => colours.menuOf({ key: '1', ...row }, 'service', () => {})
  expect(menu({ serviceId: 8, orderNum: 'S1' })).toEqual([])
  await menu({ serviceId: 8, arrangeId: 3 })[0]!.run!()
  expect(sent('updateArrangeColor')).toEqual([{ arrangeId: 3, backColor: expect.any(String) }])
})

test('services can be filtered though their rows tell no more than a name', async () => {
  const { answer, records, sent } = openStudio()
  const { id, productName: serviceName } = records.collection('products').where({ storeId: 1 })[0]!
  answer('getDetail', { code: 1, data: [{ serviceId: 8, orderNum: 'S1', customerName: '林悦', serviceName }] })
  const { state } = await openState(useDayTables, { route: '/dayTables' })
  state.board.chooseKind('service')
  state.board.showDay(today())
  await settled()
  const { filter } = state.columns.columns.find(({ field: name }) => name === 'serviceName')!
  expect(toValue(filter!.options)).toEqual([{ label: serviceName, value: id }])
  await state.columns.headers.filter('serviceName', [id])
  expect(sent('getDetail').at(-1)).toMatchObject({ productIds: [id] })
})

test('a service gets a remark and another day', async () => {
  const { records, sent } = await openScreen(DayTables, { route: '/dayTables?customerId=5', as: '前台' })
  const rows = () => [...document.querySelectorAll('.guest-grid .grid-row')]
  const before = rows().length
  await press('备注详情', rows()[0])
  await opened()
  await type('请输入回访信息，最多300字', '客人想改到下个月')
  await press('确定', dialog())
  expect(sent('insertremak')).toMatchObject([{ status: '13' }])
  expect(dialog()!.querySelector('.grid-row')!.textContent).toContain('客人想改到下个月')
  await press('关闭', dialog())

  await press(
    '改期',
    rows().find(({ textContent }) => textContent.includes('改期')),
  )
  await opened()
  await type('结束时间', `${freeDay} 11:00`, dialog())
  await type('开始时间', `${freeDay} 10:00`, dialog())
  await press('确定', dialog())
  expect(toasts().at(-1)).toBe('改期成功')
  const moved = records.collection('orderServices').find(sent('updateServiceTime')[0]!.serviceId)
  expect(moved).toMatchObject({ serviceBeginTime: `${freeDay} 10:00:00`, serviceEndTime: `${freeDay} 11:00:00` })
  expect(rows()).toHaveLength(before - 1)
})

test('a service that its own search doesn’t find gets another time all the same', async () => {
  const { answer, sent } = openStudio()
  answer('getDetail', { code: 1, data: [] })
  const service = { serviceId: 8, orderId: 3, serviceBeginTime: `${freeDay} 10:00:00` }
  await openScreen(ServiceTimeDialog, { props: { service } })
  await press('确定')
  expect(sent('updateServiceTime')).toMatchObject([service])
})

test('a service keeps its time until another one is given', async () => {
  const { sent } = openStudio()
  const service = { serviceId: 8, orderId: 3, serviceBeginTime: `${freeDay} 10:00:00` }
  await openScreen(ServiceTimeDialog, { props: { service } })
  await type('开始时间', '')
  await type('结束时间', '')
  await press('确定')
  await expect.poll(formErrors).toEqual(['请选择服务时间'])
  expect(sent('updateServiceTime')).toEqual([])
})

test('another day for a service takes none back that a colleague has set meanwhile', async () => {
  const { records, sent } = await openScreen(DayTables, { route: '/dayTables?customerId=5', as: '前台' })
  const row = [...document.querySelectorAll('.guest-grid .grid-row')].find((one) => one.textContent.includes('改期'))
  await press('改期', row)
  await opened()
  const services = records.collection('orderServices')
  const shown = field('开始时间', dialog()).value
  const theirs = { serviceBeginTime: `${freeDay} 15:00:00`, serviceEndTime: `${freeDay} 16:00:00` }
  const moved = services.all().filter(({ serviceBeginTime }) => serviceBeginTime.startsWith(shown))
  for (const { id } of moved) services.patch(id, theirs)
  await type('结束时间', `${freeDay} 11:00`, dialog())
  await type('开始时间', `${freeDay} 10:00`, dialog())
  await press('确定', dialog())
  expect(document.querySelector('.el-message-box')!.textContent).toContain(`${freeDay.slice(5)} 15:00至16:00`)
  await pressInBox('保留同事的')
  await settled()
  expect(sent('updateServiceTime').map(({ serviceBeginTime }) => serviceBeginTime)).toEqual([theirs.serviceBeginTime])
})
