import { expect, test } from 'vitest'
import { today } from '@/core/helpers/dates'
import { appointmentTypes } from '@facts/schedule'
import { choose, optionsOf, press, settled, toasts, type } from '@test/page'
import { openScreen } from '@test/screen'
import { exportedBy } from '@test/sheets'
import ControlBook from '../control-book/ControlBook.vue'

test('the spreadsheet is named by kind and day, and holds the words of the grid and amounts as numbers', async () => {
  await openScreen(ControlBook, { route: '/takenControl', as: '前台' })

  const { name, lines } = await exportedBy('导出列表')
  expect(name).toBe(`拍照-${today()}客人详情.xlsx`)
  const [first] = lines
  expect(first).toMatchObject({
    拍摄预约时间: expect.stringMatching(/09:00-10:30\(星期.\)$/),
    拍摄状态: '已拍摄',
    欠款总额: expect.any(Number),
  })
  expect(first).not.toHaveProperty('操作')

  await type('订单号/姓名/电话', String(first!.订单号))
  const found = await exportedBy('导出列表')
  expect(new Set(found.lines.map(({ 订单号: orderNum }) => orderNum))).toEqual(new Set([first!.订单号]))
})

test('what goes onto paper or into a file has the remark that was typed last, and waits while it is refused', async () => {
  const { hold, refuse, sent } = await openScreen(ControlBook, { route: '/takenControl', as: '前台' })
  const write = (text: string) => type('备注', text, document.querySelector('.grid-row')!)
  const release = hold('updateArrangeRemark')
  await write('带一套衣服')
  await write('带两套衣服')
  const exported = exportedBy('导出列表')
  await settled()
  await release()
  expect((await exported).lines[0]).toMatchObject({ 备注: '带两套衣服' })

  refuse('updateArrangeRemark', '服务正忙')
  await write('带三套衣服')
  for (const output of ['顾客服务表', '工作单', '导出列表', '自选导出']) {
    if (output.endsWith('单') || output.endsWith('表')) await press('打印')
    await press(output)
    expect(toasts().at(-1)).toBe('服务正忙')
  }
  expect([sent('workOrderInfo'), document.querySelector('.el-dialog')]).toEqual([[], null])
})

test('cards are printed of the guests whom the board shows, whatever it narrows them by', async () => {
  const { hold, records } = await openScreen(ControlBook, { route: '/takenControl', as: '前台' })
  const guests = async () => (await exportedBy('导出列表')).lines.map(({ 订单号: orderNum }) => String(orderNum))
  const all = await guests()
  await press('更多条件')
  await choose('服务类型', (await optionsOf('服务类型'))[0]!)
  const shown = await guests()
  expect(shown.length).toBeLessThan(all.length)

  // another crew shoots there at the same time
  const order = records
    .collection('orders')
    .all()
    .find(({ orderNum }) => shown[0]!.startsWith(orderNum))!
  const { id: _id, ...spot } = records.collection('arrangements').where({ orderId: order.id })[0]!
  records
    .collection('arrangements')
    .insert({ ...spot, photographerClerks: [{ clerkId: 7, clerkName: '江雪', storeId: 1 }] })

  hold('getSettingInfo') // the sheet waits for what prints it
  await press('打印')
  await press('工作单')
  const sheet = [...document.body.children].map(({ shadowRoot }) => shadowRoot?.textContent).join()
  expect(all.filter((orderNum) => sheet.includes(orderNum))).toEqual(shown)
  expect(sheet.match(/江雪/g)).toHaveLength(1)
})

test('a customer who comes twice to select has two cards, each with its own remark', async () => {
  const { hold, records } = await openScreen(ControlBook, { route: '/takenControl', as: '前台' })
  const appointments = records.collection('appointments')
  const { id, ...first } = appointments
    .where({ arrangeStoreId: 1, type: appointmentTypes.select })
    .find(({ arrangeStartDate }) => arrangeStartDate.startsWith(today()))!
  appointments.patch(id, { remark: '带外婆' })
  appointments.insert({ ...first, remark: '带奶奶' })
  await press('选片客人')
  hold('getSettingInfo') // the sheet waits for what prints it
  await press('打印')
  await press('工作单')
  const sheet = [...document.body.children].map(({ shadowRoot }) => shadowRoot?.textContent).join()
  expect(sheet.match(/带外婆|带奶奶/g)).toEqual(['带外婆', '带奶奶'])
})
