import { expect, test } from 'vitest'
import { storedRights } from '@/core/session'
import { customersNow } from '@test/customers'
import { click, dialog, press, pressInBox, rowOf, tick, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import CustomerList from './customer-list/CustomerList.vue'
import CustomerPanel from './customer-panel/CustomerPanel.vue'
import CustomerSettings from './settings/CustomerSettings.vue'

// The service would do whatever is sent here, and says no more than it has to.
const done = { code: 1, msg: '成功' }
const box = () => [...document.querySelectorAll('.el-message-box')].at(-1)?.textContent ?? ''

function openAccepting(path: string | RegExp) {
  const studio = openStudio()
  studio.answer(path, done)
  const known = customersNow(studio.records).filter(({ storeId, seasTime }) => storeId === 1 && !seasTime)
  const first = (status: string, stage?: number) =>
    known.find((one) => one.firstStatusCode === status && (stage ?? one.stage) === one.stage)!
  return { ...studio, first }
}

async function tickAll(...phones: string[]) {
  await press('重置')
  await click([...document.querySelectorAll('[role=tab]')].find((tab) => tab.textContent!.includes('全部')))
  for (const phone of phones) {
    await type('姓名、电话、微信', phone)
    await press('查询')
    await tick(phone)
  }
}

test.each([
  ['删除', 'customer/delete', '将找不到客户'],
  ['移入公海', 'customer/move/seas', '不再由原来的员工负责'],
])('%s: whoever has just ordered is named with what would be lost', async (button, path, loss) => {
  const { first, sent, records } = openAccepting(path)
  const { id, name, mobile } = first('FOLLOW')
  await openScreen(CustomerList)
  await tickAll(mobile)
  const [order] = records.collection('orders').where({ customerId: first('ORDER').id })
  records.collection('orders').patch(order!.id, { customerId: id })
  await press(button)
  await expect.poll(box).toContain(loss)
  expect(box()).toContain(name)
  await pressInBox('取消')
  expect(sent(path)).toEqual([])
  await press(button)
  await expect.poll(box).toContain(loss)
  await pressInBox('确定')
  expect(sent(path)).toEqual([{ customerIdList: [id] }])
})

test('whom a colleague has claimed from the high seas stays theirs', async () => {
  const { first, sent, records } = openAccepting('customer/fishBySeas')
  const { id, mobile } = first('FOLLOW')
  records.collection('customers').patch(id, { seasTime: '2999-01-01 10:00:00' })
  await openScreen(CustomerList)
  await press('公海')
  await expect.poll(() => dialog()?.textContent).toContain(mobile)
  await tick(mobile)
  records.collection('customers').patch(id, { seasTime: '' })
  await press('捞取')
  expect([toasts().at(-1), sent('customer/fishBySeas')]).toEqual([expect.stringContaining('刚刚有了变动'), []])
})

test('an audit is decided by who has the right to, and a colleague’s is taken back after a question', async () => {
  const { first, sent } = openAccepting('customer/cancelCheck')
  storedRights.set({ ...storedRights.get(), clientResourceManage_audit: 0 })
  const { id: customerId } = first('AUDIT')
  await openScreen(CustomerPanel, { props: { customerId, rows: [], statusCode: '' } })
  expect(dialog()!.textContent).toContain('等待主管审核')
  await press('撤销审核')
  expect(box()).toContain('同事')
  await pressInBox('取消')
  expect(sent('customer/cancelCheck')).toEqual([])
})

test('who waits for an audit isn’t merged', async () => {
  const { first, sent } = openAccepting('customer/merge/save')
  const audited = first('AUDIT')
  await openScreen(CustomerList)
  await tickAll(audited.mobile, first('FOLLOW').mobile)
  await press('合并')
  await expect.poll(() => dialog()?.textContent, { timeout: 10_000 }).toContain(audited.customerNumber)
  await press('合并', dialog())
  expect([toasts().at(-1), sent('merge/save')]).toEqual([expect.stringContaining('正在审核'), []])
})

test('who has come to the store doesn’t fall back with those who are still invited', async () => {
  const { first, records } = openAccepting('customer/allot')
  const both = [first('FOLLOW', 2), first('FOLLOW', 3)]
  for (const { id } of both) records.collection('customers').patch(id, { address: '', name: '同名的人' })
  await openScreen(CustomerList)
  await tickAll()
  await type('姓名、电话、微信', '同名的人')
  await press('查询')
  await tick(both[0]!.mobile, both[1]!.mobile)
  await press('分配')
  expect([toasts().at(-1), dialog()]).toEqual(['所选客资中有的已到门市阶段，请分开分配', undefined])
})

test('a class, a channel and a level that customers have are deleted after a question', async () => {
  const { first, sent, records, refuse } = openAccepting(/(dict|channel).delete/)
  const { level, channelId } = first('ORDER')
  const { dictName } = records.collection('crmDicts').find(level)!
  const { channelName, parentId } = records.collection('channels').find(channelId)!
  records.collection('channels').patch(parentId, { channelType: 1 })
  for (const { id } of customersNow(records).filter((one) => one.firstStatusCode === 'ALLOT'))
    records.collection('customers').patch(id, { channelId: 0 })
  const [classA] = records.collection('intentions').where({ storeId: 1, intentionDegree: 1 })
  records.collection('intentions').patch(classA!.id, { canBeDelete: 1 })
  await openScreen(CustomerSettings)
  await press('删除A类')
  await expect.poll(box).toContain('在使用“A类”')
  await pressInBox('取消')
  await press('客户等级')
  const tag = [...document.querySelectorAll('.el-tag')].find(({ textContent }) => textContent!.trim() === dictName)
  await click(tag!.querySelector('.el-tag__close'))
  expect(box()).toContain(`在使用“${dictName}”`)
  await pressInBox('取消')

  await press('渠道')
  await press(records.collection('channels').find(parentId)!.channelName)
  await press('删除', rowOf(channelName))
  await expect.poll(box).toContain(`在使用“${channelName}”`)
  await pressInBox('取消')
  expect(sent(/(dict|channel).delete/)).toEqual([])

  // who may not look them up knows that
  refuse('customer/list', '暂无权限')
  await press('客户等级')
  await click(tag!.querySelector('.el-tag__close'))
  await expect.poll(box).toContain('查不到')
  expect(sent(/dict.delete/)).toEqual([])
  await pressInBox('确定')
  expect(sent(/dict.delete/)).toHaveLength(1)
})
