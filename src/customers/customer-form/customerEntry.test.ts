import { expect, test } from 'vitest'
import { choose, click, dialog, field, press, pressInBox, settled, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import type { Customer } from '../customer'
import { blankDraft, draftOf, missingChoice } from './customerDraft'
import CustomerEntryDialog from './CustomerEntryDialog.vue'

test('entries in a row keep shot type and channel; a refusal keeps everything', async () => {
  const { records } = openStudio({ as: '前台' })
  const customers = records.collection('customers')
  const channel = records.collection('channels').where({ storeId: 1, channelName: '抖音' })[0]!
  localStorage.setItem('channelId', JSON.stringify([channel.parentId, channel.id]))
  const { user } = await openScreen(CustomerEntryDialog)

  await choose('服务类型', '爱婴')
  await type('客户姓名', '林一')
  await press('添加宝宝')
  await type('宝宝姓名', '小鱼')
  await type('手机号', customers.find(1)!.mobile)
  await press('保存并继续录入')
  expect(toasts().at(-1)).toContain('该手机号已存在')
  await type('手机号', '13600001111')
  await press('保存并继续录入')
  const first = customers.all().at(-1)!
  expect(first).toMatchObject({
    name: '林一',
    channelId: channel.id,
    exploiterId: user.clerkId,
    province: records.collection('stores').find(1)!.province,
    customerBabyList: [{ babyName: '小鱼', babySex: 1, isBorn: 1 }],
  })

  expect(field('客户姓名').value).toBe('')
  await type('客户姓名', '林二')
  await press('保存')
  expect(customers.all().at(-1)).toMatchObject({
    name: '林二',
    shotType: first.shotType,
    channelId: channel.id,
    customerBabyList: [],
  })
  await expect.poll(dialog).toBeUndefined()
})

test('a customer is entered once, however often 保存 is pressed and whether or not an answer comes', async () => {
  const { records, loseAnswer, sent } = openStudio({ as: '前台' })
  const channel = records.collection('channels').where({ storeId: 1, channelName: '抖音' })[0]!
  localStorage.setItem('channelId', JSON.stringify([channel.parentId, channel.id]))
  await openScreen(CustomerEntryDialog)
  await type('客户姓名', '林一')
  await type('微信号', 'lin_yi')
  loseAnswer('customer/save')
  const button = [...dialog()!.querySelectorAll('button')].find(({ textContent }) => textContent!.trim() === '保存')!
  button.click()
  await click(button)
  expect(toasts().at(-1)).toContain('可能已经保存')
  await press('保存')
  await pressInBox('取消')
  expect([sent('customer/save').length, field('客户姓名').value]).toEqual([1, '林一'])
  expect(records.collection('customers').where({ wechatNumber: 'lin_yi' })).toHaveLength(1)
})

test('the form is there at once: what comes later replaces nothing, and is no change of the user’s', async () => {
  const release = openStudio().hold('setup/storeInfo')
  await openScreen(CustomerEntryDialog)
  await type('客户姓名', 'zhangsan')
  await release()
  await settled()
  expect([field('客户姓名').value, field('地区').value]).toEqual(['zhangsan', expect.stringContaining('/')])
  await type('客户姓名', '')
  await press('取消')
  expect(dialog()).toBeUndefined()
})

test.each([
  [[], '渠道不能为空'],
  [[7], '渠道不能为空'],
  [[7, 8], undefined],
])('a customer comes through a channel, not through a big class alone: %j', (channelPath, fault) =>
  expect(missingChoice({ ...blankDraft(), shotType: 1, channelPath })).toBe(fault),
)

test('a record that lacks its calendar has the usual one', () =>
  expect(draftOf({ marryDate: '2027-05-20' } as Customer).wedding).toEqual({
    date: '2027-05-20',
    lunar: '0',
    leap: '0',
  }))

test('a remembered channel that is gone counts as none, and what was typed is not closed away', async () => {
  openStudio()
  localStorage.setItem('channelId', '[1,9999]')
  const { sent } = await openScreen(CustomerEntryDialog)
  await type('客户姓名', '林一')
  await press('保存')
  expect([toasts().at(-1), sent('customer/save')]).toEqual(['渠道不能为空', []])
  await press('取消')
  await pressInBox('取消')
  expect(field('客户姓名').value).toBe('林一')
})
