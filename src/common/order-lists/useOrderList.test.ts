import { expect, test } from 'vitest'
import { useShown } from '@/core/blocks'
import { formatDate } from '@/core/helpers/dates'
import { openState, openStudio } from '@test/screen'
import { handOver, useOrderList, type OrderRow } from '.'

const shootingList = () =>
  useOrderList({
    columnType: 3,
    timeType: 2,
    timeType2: 1,
    clerkType: 1,
    storeTypeId: '2',
    step: 0,
    ownStatus: 'photographerStatus',
    todos: { droppedBy: 'filter' },
  })

test('a to-do shows as many rows as were counted, outlasts a search and goes with a header filter', async () => {
  const { state: orders } = await openState(shootingList)
  const { list, columns } = orders
  await orders.chooseTodo(1)
  await orders.search()
  expect(list.total).toBeGreaterThan(0)
  expect(list.total).toBe(list.figures.todos![1])
  for (const { photographerDate } of list.rows) expect(photographerDate).toContain(formatDate(list.reply!.nowDate))

  await columns.headers!.filter('isUrgent', ['1'])
  expect(list.searched).toMatchObject({ needDeal: null, isUrgent: '1' })
  expect(columns.columns.find(({ field }) => field === 'photographerStatus')!.filter).toBeUndefined()
})

test('the staff column that was filtered last decides, and an emptied one brings back the usual role', async () => {
  const { list, columns } = (await openState(shootingList)).state
  const headers = columns.headers!
  await headers.filter('dresser', [7])
  await headers.filter('designer', [18])
  expect(list.searched).toMatchObject({ clerkType: 7, clerkIds: [18] })
  expect(headers.chosen).toMatchObject({ dresser: [], designer: [18] })
  await headers.filter('designer', [])
  expect(list.searched).toMatchObject({ clerkType: 1, clerkIds: [] })
})

test('only a list that nobody has narrowed follows the order that was handed over', async () => {
  const { state: orders } = await openState(shootingList)
  const { list, columns } = orders
  const [first, second] = list.rows
  await list.changePage(2)
  handOver(first!)
  await orders.showAgain()
  expect(list.rows.map(({ orderNum }) => orderNum)).toEqual([first!.orderNum])

  await columns.headers!.filter('isUrgent', ['0'])
  handOver(second!)
  await orders.showAgain()
  expect(list.searched!.queryParams).toBe(first!.orderNum)
})

test('the dates of several stages narrow a search together', async () => {
  const { records } = openStudio()
  const { list } = (await openState(shootingList)).state
  const { arrangeId, arrangeNum, photographerDate } = list.rows.find((row) => row.photographerDate)!
  const { stages } = records.collection('rounds').find(arrangeId)!
  const beginner = { ...stages.beginner, planned: '2031-01-02 10:00:00' }
  records.collection('rounds').patch(arrangeId, { stages: { ...stages, beginner } })
  const day = photographerDate.slice(0, 10)
  for (const [shot, found] of [
    [day, [arrangeNum]],
    ['2031-01-02', []],
  ] as const) {
    const beginnerDates = { beginnerStartTime: '2031-01-02', beginnerEndTime: '2031-01-02' }
    Object.assign(list.query, beginnerDates, { photographerStartTime: shot, photographerEndTime: shot })
    await list.search()
    expect(list.rows.map((row) => row.arrangeNum)).toEqual(found)
  }
  await list.reset()
  expect(list.query.photographerStartTime).toBe('')
})

test('staff who may not read phones get none in full', async () => {
  const { records, user } = openStudio()
  records.collection('clerks').patch(user.clerkId, { isRead: 0 })
  const { rows } = (await openState(shootingList)).state.list
  expect(rows[0]!.customerMobile).toMatch(/^\d{3}\*{4}\d{4}$/)
  expect(JSON.stringify(rows)).not.toMatch(/"1\d{10}"/)
})

test('whoever opens an order of the list comes back to their search and page; one from another screen is looked for', async () => {
  const { state, go } = await openState(
    () => {
      const orders = shootingList()
      useShown(orders.showAgain)
      return orders
    },
    { route: '/takePhotos' },
  )
  const { list } = state
  const [{ orderNum }] = list.rows as [OrderRow]
  list.query.queryParams = orderNum.slice(0, 3)
  await state.search()
  await list.changePage(2)

  for (const [isOpenedHere, found] of [
    [true, [orderNum.slice(0, 3), 2]],
    [false, [orderNum, 1]],
  ] as const) {
    if (isOpenedHere) handOver(orderNum)
    await go('/detail')
    if (!isOpenedHere) handOver(orderNum)
    await go('/takePhotos')
    expect([list.searched!.queryParams, list.page]).toEqual(found)
  }
})
