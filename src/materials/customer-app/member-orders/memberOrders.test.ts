import { expect, test } from 'vitest'
import { cellsOf, choose, click, dialog, field, opens, press, pressInBox, rowOf, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import MemberOrders from './MemberOrders.vue'

const path = 'course/order/list'
const open = () => openScreen(MemberOrders, { as: '平台运营' })

test('the service chooses how long a page is, and sums up what was found', async () => {
  const { records, sent } = await open()
  const orders = records.collection('courseOrders').all()
  expect(sent(path)).toEqual([{}])
  expect(document.querySelectorAll('.grid-row')).toHaveLength(15)
  const pages = [...document.querySelectorAll('.el-pager .number')]
  expect(pages).toHaveLength(Math.ceil(orders.length / 15))
  await click(pages[1])
  expect(sent(path).at(-1)).toEqual({ pageNumber: 2 })

  await type('订单号/微信昵称', orders[0]!.deposit_no)
  await press('导出')
  const { order_money } = orders[0]!
  expect(document.querySelector('.figures')!.textContent).toContain(`订单金额 ${order_money.toFixed(2)}`)
  expect(sent('member/order/export')).toEqual([{ precise: orders[0]!.deposit_no }])

  await press('更多条件')
  await type('最低观看进度', '400')
  await press('查询')
  expect(sent(path).at(-1)).toMatchObject({ startRate: 400 })
})

test('orders are shown without the sums that didn’t come with them', async () => {
  const content = [{ id: 1, deposit_no: 'K1' }]
  openStudio({ as: '平台运营' }).answer(path, { code: 1, data: { page: { content, totalElements: 1 } } })
  await open()
  expect(rowOf('K1')).toBeDefined()
  expect(document.querySelector('.figures')!.textContent).toContain('订单金额 0.00')
})

test('another course has other schedules', async () => {
  const { sent } = await open()
  await choose('课程', '店长训练营')
  await choose('课程排期', '店长训练营第2期')
  await choose('课程', '儿童引导大课')
  expect(field('课程排期').closest('.el-select')!.textContent).toContain('全部')
  await press('查询')
  expect(Object.keys(sent(path).at(-1)!)).toEqual(['courseId'])
})

test('an order is looked at with its progress, and shipped once', async () => {
  const { records } = await open()
  const isShown = ({ deposit_no }: { deposit_no: string }) => document.body.textContent!.includes(deposit_no)
  const order = records.collection('courseOrders').where({ order_status: 2 }).filter(isShown)[0]!
  await press('查看', rowOf(order.deposit_no))
  await opens(order.deposit_no)
  await click(dialog()!.querySelector('.el-dialog__headerbtn'))
  await press('发货', rowOf(order.deposit_no))
  await pressInBox('确定')
  expect(cellsOf(order.deposit_no)).toMatchObject({ 订单状态: '待评论', 操作: '查看' })
})
