import { expect, test } from 'vitest'
import { handOver } from '@/common/order-lists'
import { orderToFind } from '@/common/order-lists/handedOrder'
import { orderRowsOf } from '@test/orders'
import { choose, click, field, press, settled, toasts, type } from '@test/page'
import { openScreen, openState, openStudio } from '@test/screen'
import { stageScreens } from '../routes'
import { useDigitalDesign } from './useDigitalDesign'

const route = '/digitalDesign'

test('a due bucket and a work state end the search before them, and each other', async () => {
  const { sent } = await openScreen(stageScreens, { route })
  const asked = () => sent('erpOrder/list').at(-1)!
  expect(asked()).toMatchObject({ step: '15', columnType: 9, isUseSchedule: 1, isHistoryOrder: 0 })
  for (const name of ['needDeal', 'orderArrangeStatus', 'status']) expect(asked()).not.toHaveProperty(name)

  const month = [...document.querySelectorAll('[role=tab]')].find((tab) => tab.textContent!.includes('本月待修片'))!
  const count = month.querySelector('.count')!.textContent
  await type('关键字', '没有这个人')
  await click(month)
  expect([asked().needDeal, field('关键字').value]).toEqual(['4', ''])
  expect(document.body.textContent).toContain(`共 ${count} 条`)

  await choose('工作状态', '已拍摄未初修（未约选片）')
  expect([asked().needDeal, asked().orderArrangeStatus]).toEqual([undefined, '6'])
  const states = [...document.querySelectorAll('td[data-field=orderStatus]')].map(({ textContent }) => textContent)
  expect(states.length).toBeGreaterThan(0)
  expect(states.filter((state) => !state!.includes('初修'))).toEqual([])

  await press('批量安排')
  expect(toasts()).toEqual(['请选择订单'])
})

test('an order that is handed over is found, even before its shooting', async () => {
  const row = orderRowsOf(openStudio()).find((one) => one.storeId === 1 && one.photographerStatus === '0')!
  handOver(row)
  const { state } = await openState(useDigitalDesign, { route })
  expect(state.list.rows.map(({ orderNum }) => orderNum)).toContain(row.orderNum)
})

test('amounts are sorted in the page, on every page; statuses go joined', async () => {
  const { state, sent } = await openState(useDigitalDesign, { route })
  const { list, shown, headers } = state
  const paid = ({ rows }: Pick<typeof list, 'rows'>) => rows.map(({ received }) => received)
  const largestFirst = () => paid(list).toSorted((one, other) => other - one)

  const loads = sent('erpOrder/list').length
  headers.sort!({ field: 'received', order: 'desc' })
  await settled()
  expect([sent('erpOrder/list').length, paid(shown)]).toEqual([loads, largestFirst()])
  await list.changePage(2)
  expect(paid(shown)).toEqual(largestFirst())
  expect(paid(shown)).not.toEqual(paid(list))
  headers.sort!(undefined)
  expect(paid(shown)).toEqual(paid(list))

  await headers.sort!({ field: 'selectDate', order: 'asc' })
  await headers.filter('orderStatus', [7, 10])
  expect(sent('erpOrder/list').at(-1)).toMatchObject({ status: '7,10', sort: [{ property: 'selectDate' }] })
})

test('every showing finds the work of all stores, not only the order that was last worked on', async () => {
  const { state, sent, go } = await openState(useDigitalDesign, { route })
  expect(sent('erpOrder/list').at(-1)).toMatchObject({ storeIds: [1, 2, 3], storeGroupIds: [1, 2, 3] })

  handOver(state.list.rows[0]!)
  state.list.query.storeIds = [2]
  await state.list.reload()
  await settled()
  expect(orderToFind.get() ?? '').toBe('')
  await go('/elsewhere')
  await go(route)
  expect(sent('erpOrder/list').at(-1)!.storeIds).toEqual([1, 2, 3])
})

test('a second click takes the mark off a row', async () => {
  await openScreen(stageScreens, { route })
  const marked = []
  for (let clicks = 0; clicks < 2; clicks++) {
    await click(document.querySelector('.grid-row td[data-field=customerName]'))
    marked.push(document.querySelectorAll('.grid-row.current').length)
  }
  expect(marked).toEqual([1, 0])
})
