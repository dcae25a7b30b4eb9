import { expect, test, vi } from 'vitest'
import { isServiceOrder } from '@/common/order-lists'
import { today } from '@/core/helpers/dates'
import { cellsOf, click, field, flip, formErrors, press, pressInBox, rowOf, settled, toasts, type } from '@test/page'
import { openScreen, openState, openStudio } from '@test/screen'
import { controlBook } from '../boards/boards'
import { useColours } from '../colours/useColours'
import ControlBook from './ControlBook.vue'
import { useBoardActions } from './useBoardActions'
import { useControlBook } from './useControlBook'
import { daysAfter } from './useGuestSearch'

const open = (query = '') => openScreen(ControlBook, { route: `/takenControl${query}`, as: '前台' })
const openBoard = () => openState(useControlBook, { route: '/takenControl' })
const all = (selector: string) => [...document.querySelectorAll(selector)]
const dayCell = (day: string) => document.querySelector(`.month-calendar [data-day="${day}"]`)!

/** Dialogs are fetched when they are first opened. */
const opened = () => vi.dynamicImportSettled().then(settled)

async function chooseInMenu(target: Element, text: string) {
  target.dispatchEvent(
    new MouseEvent('contextmenu', { bubbles: true, cancelable: true, button: 2, clientX: 9, clientY: 9 }),
  )
  await settled()
  await click(all('.mx-context-menu-item').findLast(({ textContent }) => textContent === text))
  await opened()
}

test.each([
  ['nothing', null, [today(), today()]],
  ['a range', '["2026-03-01","2026-03-08"]', ['2026-03-01', '2026-03-08']],
  ['no pair of days', '[null]', [today(), today()]],
])('with %s remembered it opens on the shootings of the right days', async (_, kept, [startDate, endDate]) => {
  openStudio()
  if (kept) localStorage.setItem('takenControlTime', kept)
  const { sent } = await openBoard()
  expect(sent('getDetail')).toMatchObject([{ searchType: '0', storeTypeId: '2', columnType: 15, startDate, endDate }])
  expect(localStorage.getItem('takenControlTime')).toBe(JSON.stringify([startDate, endDate]))
})

test('whoever left it on 今天 finds the present day, also after a night', async () => {
  openStudio()
  localStorage.setItem('takenControlTime', '["2026-03-01","2026-03-01"]')
  localStorage.setItem('takenControlToday', '2026-03-01')
  const { sent } = await openBoard()
  expect(sent('getDetail')).toMatchObject([{ startDate: today(), endDate: today() }])
})

test('a text is searched over all days, waits while the month shows, and is back before the list loads', async () => {
  const { state: board, sent } = await openBoard()
  const { customerName } = board.list.rows[0]!
  board.typed = ` ${customerName} `
  await board.search()
  board.view = 'month'
  await settled()
  expect([board.typed, localStorage.getItem('takenControlQueryText')]).toEqual(['', customerName])
  board.view = 'day'
  await settled()
  expect(sent('getDetail').slice(1)).toMatchObject([{ queryText: customerName }, { queryText: customerName }])
  expect([board.typed, board.query.startDate]).toEqual([customerName, ''])

  board.typed = ''
  await board.search()
  expect(sent('getDetail').at(-1)).toMatchObject({ startDate: today(), endDate: today() })
})

test('staff narrow the loaded rows, states are asked for; another kind drops both and costs one request', async () => {
  const { state: board, sent, records } = await openBoard()
  const [first] = board.list.rows
  const second = { clerkId: 1, clerkName: '乙', storeId: 1 }
  const spots = records.collection('arrangements')
  spots.patch(first!.photoId, { photographerClerks: [...spots.find(first!.photoId)!.photographerClerks, second] })
  board.list.source.headers.filter('photographerStatus', ['1'])
  await settled()
  expect(new Set(board.list.rows.map((row) => row.photographerStatus))).toEqual(new Set(['1']))
  board.list.source.headers.filter('photographer', ['乙'])
  await settled()
  expect([board.list.rows.map(({ key }) => key), sent('getDetail').length]).toEqual([[first!.key], 2])
  expect(board.list.found.total).toBeGreaterThan(1)
  const mayExport = board.list.found.mayExport()
  await settled()
  expect(document.querySelector('.el-message-box')!.textContent).toContain('不支持按摄影师筛选')
  await pressInBox('取消')
  expect(await mayExport).toBe(false)

  for (const kind of ['service', 'shooting'] as const) {
    board.chooseKind(kind)
    await settled()
  }
  expect(sent('getDetail').slice(2)).toMatchObject([{ searchType: '5', storeTypeId: '1' }, { searchType: '0' }])
  expect(sent('column/getList')).toEqual([{ columnType: 15 }, { columnType: 19 }])
  expect(board.list.booked).toBeGreaterThan(7)
})

test('the figures of the days are those of the store whose guests are listed; the month stays the own store', async () => {
  const { state: board, sent } = await openBoard()
  const lastAsked = () => sent('photoControl/list').at(-1)
  board.query.storeIds = [2]
  expect(lastAsked()).toMatchObject({ storeId: 1 })
  await board.search()
  await settled()
  expect([board.listedStore, lastAsked()]).toMatchObject([2, { storeId: 2 }])
  board.query.storeIds = [1, 2]
  await board.search()
  expect(board.listedStore).toBeUndefined()
  board.view = 'month'
  await settled()
  expect(lastAsked()).toMatchObject({ storeId: 1 })
})

test('a late answer never replaces a newer day, and a failed load leaves no rows of another', async () => {
  const { state: board, hold, cutOff } = await openBoard()
  const release = hold('getDetail')
  void board.showDays(daysAfter(-1, today()))
  void board.showDays(daysAfter(1, today()))
  await release()
  await settled()
  expect(board.list.rows[0]!.photographerStartDate).toContain(daysAfter(1, today()))
  cutOff('getDetail')
  await board.showDays(today())
  await settled()
  expect(board.list).toMatchObject({ rows: [], failed: true })
})

test('taking the shown kind away turns to the first that is left, and the server keeps the choice', async () => {
  openStudio({ beyond: ['clerkSchedule/getClerkScheduleType data(*)', 'clerkSchedule/updateClerkScheduleType'] })
  const { state: board, records } = await openBoard()
  board.chooseKinds(['pickup', 'selection'])
  await settled()
  expect([board.kind, localStorage.getItem('defaultkey')]).toEqual(['selection', '1'])
  expect(records.collection('boardSettings').all()).toMatchObject([{ dayTypes: ['3', '1'] }])
})

test('free places that are asked for before the kept settings have come stay', async () => {
  const { hold } = openStudio()
  const release = hold('getClerkScheduleType')
  const { state: board } = await openBoard()
  board.settings.showPlaces(true)
  await release()
  expect(board.settings).toMatchObject({ areKnown: true, showsPlaces: true })
})

test('a free place is disabled with a reason and restored; one that is gone meanwhile is refused', async () => {
  const { sent, refuse } = await open()
  await press('显示空档期')
  const places = () => [all('.free-place').length, all('.disabled-place').length]
  const [free, disabled] = places()
  await chooseInMenu(all('.free-place')[0]!, '禁用档期')
  await type('禁用备注', '设备检修')
  const undo = refuse('saveScheduleForbidden', '该档期已没有空位，不能禁用')
  await press('确定')
  expect([toasts().at(-1), field('禁用备注').value]).toEqual(['该档期已没有空位，不能禁用', '设备检修'])
  undo()
  await press('确定')
  expect(sent('saveScheduleForbidden').at(-1)).toMatchObject({ type: '1', startTime: `${today()} 10:30:00` })
  expect(places()).toEqual([free! - 1, disabled! + 1])
  await chooseInMenu(rowOf('设备检修'), '恢复档期')
  expect([toasts().at(-1), ...places()]).toEqual(['恢复档期成功！', free, disabled])
})

test.each([
  ['0', 'arrangements', 'remark'],
  ['1', 'appointments', 'remark'],
  ['3', 'appointments', 'remark'],
  ['5', 'orderServices', 'scheduleRemark'],
] as const)(
  'the remark in a row of kind %s is saved and emptied, but not over a colleague’s',
  async (kind, collection, name) => {
    const { records } = await open(`?customerId=${kind}`)
    const written = (text: string) => records.collection(collection).where({ [name]: text })
    const write = (text: string) => type('备注', text, all('.grid-row')[0])
    await write('带两套衣服')
    const { id } = written('带两套衣服')[0]!
    await write('')
    expect(written('带两套衣服')).toEqual([])

    records.collection(collection).patch(id, { [name]: '花生过敏' })
    await write('怕生')
    await pressInBox('保留同事的')
    expect([written('花生过敏').length, field('备注', all('.grid-row')[0]).value]).toEqual([1, '花生过敏'])
    await write('怕生')
    expect(written('怕生')).toHaveLength(1)
  },
)

test('a colleague’s remark is found also where the guest has left the list by then', async () => {
  const { records } = await openScreen(ControlBook, { route: '/takenControl?customerId=0' })
  await type('备注', '带两套衣服', all('.grid-row')[0])
  const { id } = records.collection('arrangements').where({ remark: '带两套衣服' })[0]!
  records.collection('arrangements').patch(id, { photoStoreId: 2, remark: '花生过敏' })
  await type('备注', '怕生', all('.grid-row')[0])
  await pressInBox('保留同事的')
  expect(records.collection('arrangements').find(id)!.remark).toBe('花生过敏')
})

test('a remark that is corrected while its first save is on its way is the same guest’s, whichever list is shown by then', async () => {
  const { records, hold } = await open()
  const release = hold('updateArrangeRemark')
  const write = (text: string) => type('备注', text, all('.grid-row')[0])
  await write('带一套衣服')
  await write('带两套衣服')
  await press('选片客人')
  await release()
  expect(records.collection('arrangements').where({ remark: '带两套衣服' })).toHaveLength(1)
  expect(document.querySelector('.el-message-box')).toBeNull() // no colleague has written anything
})

test('a remark that is refused is told with its text when another day takes its row away', async () => {
  const { refuse } = await open()
  refuse('updateArrangeRemark', '服务正忙')
  await type('备注', '带两套衣服', all('.grid-row')[0])
  await press('明天')
  expect(document.querySelector('.el-notification')?.textContent).toMatch(/.的备注没有保存带两套衣服/)
})

test('a service with open money can only be cancelled; a paid one is finished and reopened', async () => {
  const { sent } = await open('?customerId=5')
  const [owing, paid] = ['.grid-row.in-arrears', '.grid-row:not(.in-arrears)'].map((rows) => () => all(rows)[0]!)
  await press('完成', owing!())
  await press('取消', owing!())
  await press('撤销', owing!())
  expect(toasts().filter((text) => text?.startsWith('当前订单有欠款')).length).toBeGreaterThan(0)
  await press('完成', paid!())
  expect(paid!().textContent).toContain('已服务')
  await press('撤销', paid!())
  expect(sent('updateServiceStatus')).toMatchObject([{ status: 2 }, { status: 1 }, { status: 3 }])
})

test('摄控 opens the round of the selected guest; a look is finished in its row', async () => {
  const { sent } = await open('?customerId=6')
  await press('看版完成', all('.grid-row')[0])
  await pressInBox('确定')
  expect(all('.grid-row')[0]!.textContent).toContain('看版已完成')
  await press('摄控')
  await opened()
  const [{ orderId }] = sent('updateLookRefinerStatus') as [{ orderId: number }]
  expect([sent('getOrderArrangeByOrderId'), sent('arrangeList')]).toEqual([[{ orderId, growNum: 1 }], []])
})

test('the popup tells of the order, and the panel files remarks under the stage of the list', async () => {
  const { records } = await open('?customerId=2')
  await chooseInMenu(all('.grid-row')[0]!, '订单概要')
  expect(all('.facts p').map(({ textContent }) => textContent?.replace(/\s/g, ''))).toEqual(
    expect.arrayContaining(['拍摄状态：已拍摄', '取件状态：未取件']),
  )
  await chooseInMenu(all('.grid-row')[0]!, '回访备注')
  await press('确定')
  expect(toasts()).toContain('备注信息不能为空')
  await type('请输入回访信息，最多300字', '已电话确认')
  await press('确定')
  expect(cellsOf('已电话确认')).toMatchObject({ 操作步骤: '设计' })
  expect(records.collection('stageRemarks').where({ content: '已电话确认' })).toMatchObject([{ status: '5' }])
})

test('the month shows the slots of the chosen kind under its line, and a pin is edited and deleted', async () => {
  const { sent, records } = await open()
  await press('月历')
  expect(dayCell(today()).textContent).toContain('拍照客人：0/8/13')
  await press('具体容量')
  expect(sent('list2')).toMatchObject([{ searchType: '3' }])
  expect(dayCell(today()).textContent).toMatch(/爱婴上门：0\/2\/409:00-11:000\/1\/2.*拍照客人/)

  await chooseInMenu(dayCell(today()), '编辑图钉')
  await type('图钉内容', '全员培训')
  const [pin] = records.collection('dayPins').where({ storeId: 1, dayStr: today() })
  records.collection('dayPins').patch(pin!.id, { content: '二号棚维修' })
  await press('确定')
  await pressInBox('保存我的')
  expect(dayCell(today()).querySelector('.pin')?.getAttribute('aria-label')).toBe('图钉：全员培训')
  await chooseInMenu(dayCell(today()), '删除图钉')
  await pressInBox('确定')
  expect(dayCell(today()).querySelector('.pin')).toBeNull()
})

test('colours: a state keeps its name and its mark, one that is off paints nothing, other stores keep theirs', async () => {
  const { sent, records } = await open()
  const shared = structuredClone(records.collection('scheduleColours').where({ storeId: 0 }))
  expect(['.in-arrears', '.moved', '.coloured'].map((mark) => all(mark).length > 0)).toEqual([true, true, true])
  await press('颜色设置')
  await opened()
  await press('新增')
  await press('保存')
  await expect.poll(formErrors).toEqual(['请输入', '请选择颜色'])
  await press('取消')
  const arrears = () => all('.el-dialog .grid-row').find(({ textContent }) => textContent?.includes('欠款'))!
  expect(arrears().textContent).not.toContain('删除')
  await press('编辑', arrears())
  expect(field('自定义名称').disabled).toBe(true)
  await press('保存')
  expect(sent('updateColor')).toMatchObject([{ useType: 4, mark: 'status4' }])
  expect(sent('updateColor')[0]).not.toHaveProperty('status')
  await flip(arrears())
  await click(document.querySelector('.el-dialog__headerbtn'))
  await expect.poll(() => all('.in-arrears')).toEqual([])
  expect(records.collection('scheduleColours').where({ storeId: 0 })).toEqual(shared)
})

test('the board works with what the real services tell: counts beside slots, named service types, booked services', async () => {
  const { records } = openStudio()
  const { state: board } = await openBoard()
  expect(board.list.serviceTypes).toContainEqual({ label: '儿童摄影', value: expect.any(Number) })
  board.view = 'month'
  board.isDetailed = true
  await settled()
  expect(board.month.days.get(today())).toMatchObject({ photoCount: 8, schedules: [{ inners: expect.any(Array) }] })
  board.view = 'day'
  board.chooseKind('service')
  await settled()
  expect(board.list.rows.every((row) => isServiceOrder(row))).toBe(true)
  expect(records.collection('boardSettings').all()).toEqual([])
})

test('a service without the id of its order is a guest all the same, and a refused load of columns hides nobody', async () => {
  const { answer, refuse } = openStudio({ as: '前台' })
  const service = { serviceId: 8, orderNum: 'S1', customerName: '林悦', serviceName: '化妆', scheduleRemark: '早点到' }
  answer('getDetail', { code: 1, data: [service] })
  refuse('column/getList', '列表设置加载失败')
  await open('?customerId=5')
  expect(cellsOf('林悦')).toMatchObject({ 客户姓名: '林悦', 服务内容: '化妆', 备注: '早点到' })
  expect(document.querySelector('.figures')!.textContent).toContain('预约 1条')
})

test('either end of the shown days can be chosen alone', async () => {
  const { sent } = await open('?customerId=0')
  const days = [0, 1, 3].map((count) => daysAfter(count, today()))
  await type('结束日期', days[2]!)
  expect(sent('getDetail').at(-1)).toMatchObject({ startDate: days[0], endDate: days[2] })
  await type('开始日期', days[1]!)
  expect(sent('getDetail').at(-1)).toMatchObject({ startDate: days[1], endDate: days[2] })
})

test('staff who are chosen narrow the days that are shown, not others', async () => {
  const { state: board } = await openBoard()
  board.list.source.headers.filter('photographer', ['没有这个人'])
  expect(board.list.rows).toEqual([])
  await board.refresh()
  expect(board.list.rows).toEqual([])
  await board.showDays(daysAfter(1, today()))
  await settled()
  expect(board.list.rows.length).toBeGreaterThan(0)
})

test('a free place of another store is offered to the orders of that store, and disabled there', async () => {
  const { answer, sent } = openStudio({ as: '前台' })
  const time = { photographerStartDate: `${today()} 09:00:00`, photographerEndDate: `${today()} 10:30:00` }
  answer('getAllTimeDetail', { code: 1, data: [time] })
  answer('saveScheduleForbidden', { code: 1 })
  const { state: board } = await openState(() => {
    const own = useControlBook()
    return { own, actions: useBoardActions(own, useColours(controlBook)) }
  })
  const { own, actions } = board
  own.query.storeIds = [2]
  own.settings.showPlaces(true)
  await own.search()
  await settled()
  own.selected = own.list.rows[0]
  void actions.arrangeSelected()
  await opened()
  expect(sent('arrangeList').at(-1)).toMatchObject({ storeIds: [2] })
})
