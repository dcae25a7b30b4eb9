import { expect, test } from 'vitest'
import { today } from '@/core/helpers/dates'
import { click, press, pressInBox, toasts, type } from '@test/page'
import { openScreen } from '@test/screen'
import { deliveryScreens } from '../routes'

const open = (query: string) => openScreen(deliveryScreens, { route: `/sendOutConfirmation${query}`, as: '前台' })
const rows = () => [...document.querySelectorAll('.grid-row')]
const column = (field: string) => rows().map((row) => row.querySelector(`[data-field=${field}]`)!.textContent!.trim())
const buttons = () => document.querySelector('.list-page')!.textContent!.match(/确认(发片|返工)/g)

test('its button follows the address, and stays when its tab leads back to it', async () => {
  const { go } = await open('')
  const seen = [buttons()]
  for (const query of ['?selete=2', '', '?selete=1', '?selete=3']) {
    await go('/elsewhere')
    await go(`/sendOutConfirmation${query}`)
    seen.push(buttons())
  }
  expect(seen).toEqual([null, ['确认返工'], ['确认返工'], ['确认发片'], null])
})

test('ticked products go out order by order; a refusal keeps the ticks', async () => {
  const { sent, refuse, records } = await open('?selete=1')
  await press('确认发片')
  expect([toasts().at(-1), sent('sendBegin')]).toEqual(['请勾选相应产品', []])

  const [numbers, states] = [column('orderNum'), column('isSended')]
  const first = states.indexOf('未发出')
  const other = numbers.findIndex((number) => number !== numbers[first])
  for (const place of [first + 1, other, first]) await click(rows()[place]!.querySelector('.tick'))
  const allow = refuse('sendBegin', '服务维护中')
  await press('确认发片')
  allow()
  await press('确认发片')

  const [refused, taken] = sent<{ detailId: number[] }[]>('sendBegin')
  const [[later, earlier] = [], single] = taken!.map(({ detailId }) => detailId)
  expect([taken, later! > earlier!, single?.length]).toEqual([refused, true, 1])
  const products = taken!.flatMap(({ detailId }) => detailId).map((id) => records.collection('orderProducts').find(id)!)
  expect([toasts().at(-1), products.every(({ sendedTime }) => sendedTime)]).toEqual(['发片成功', true])
})

test('what was confirmed since the list was loaded is asked about', async () => {
  const { records, sent } = await open('?selete=2')
  const place = column('isReturned').indexOf('未返工')
  await click(rows()[place]!.querySelector('.tick'))
  const [orderNum, productName] = [column('orderNum')[place], column('productName')[place]]
  const order = records.collection('orders').where({ orderNum })[0]!
  const [product] = records.collection('orderProducts').where({ orderId: order.id, productName })
  records.collection('orderProducts').patch(product!.id, { returnedTime: `${today()} 09:00:00` })
  await press('确认返工')
  await pressInBox('取消')
  expect([sent('sendEnd'), column('isReturned')[place]]).toEqual([[], '已返工'])
})

test('what the customer has already is not sent out again unasked', async () => {
  const { records, sent } = await open('?selete=1')
  const [orderNum, productName] = [column('orderNum')[0], column('productName')[0]]
  const order = records.collection('orders').where({ orderNum })[0]!
  const [product] = records.collection('orderProducts').where({ orderId: order.id, productName })
  records.collection('orderProducts').patch(product!.id, { sendedTime: '', takedTime: `${today()} 09:00:00` })
  await press('查询')
  await click(rows()[0]!.querySelector('.tick'))
  await press('确认发片')
  await pressInBox('取消')
  expect(sent('sendBegin')).toEqual([])
})

test('a confirmed rework leaves a record; searches go without marks, and a reset without quick filter', async () => {
  const { sent, records } = await open('?selete=2')
  await press('已发未回')
  expect(new Set(column('isdone'))).toEqual(new Set(['未到店']))
  const [orderNum] = column('orderNum')
  await type('模糊查询', ` ${orderNum}，`)
  await press('查询')
  expect(new Set(column('orderNum'))).toEqual(new Set([orderNum]))

  await click(rows()[0]!.querySelector('.tick'))
  await press('确认返工')
  const [{ orderId, detailId }] = sent<[{ orderId: number; detailId: number[] }]>('sendEnd')[0]!
  expect(records.collection('reworks').all().at(-1)).toMatchObject({ orderId, orderDetailIdList: detailId })
  expect(column('isReturned')[0]).toBe('已返工')

  await press('重置')
  expect(sent('hairpiece/list').at(-1)).toEqual({ time: [], pageNumber: 1, pageSize: 10 })
})
