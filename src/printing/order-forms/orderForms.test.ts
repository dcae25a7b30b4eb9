import { expect, test } from 'vitest'
import { orderRowsOf } from '@test/orders'
import { click, dialog, field, press, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { orderForm } from './orderSheet'
import { orderedServiceText, servicesText, spotsText } from './paragraphs'
import PrintOrderButton from './PrintOrderButton.vue'

// fetched now, not in the middle of a test
await import('./OrderForm.vue')

test.each([
  ['01 10:00', '26-05-01 10:00', '26-05-01 10:00', '26-05-01 10:00'],
  ['01 11:30', '26-05-01 10:00 - 11:30', '26-05-01 10:00-11:30', '26-05-01 10:00-11:30'],
  ['02 10:00', '26-05-01 --26-05-02 10:00 - 10:00', '26-05-01 --26-05-02 10:00', '26-05-01 --26-05-02 10:00-10:00'],
])('from the 1st at 10:00 until %s', (until, shooting, childService, otherService) => {
  const [start, end] = ['2026-05-01 10:00:00', `2026-05-${until}:00`]
  const service = { serviceBeginTime: start, serviceEndTime: end, remark: '无名' }
  expect(spotsText([{ photographerStartDate: start, photographerEndDate: end, studioName: '没有编号' }])).toBe(
    `景点1：预拍时间：${shooting}；`,
  )
  expect(servicesText([service], true)).toBe(`服务时间：${childService}；`)
  expect(orderedServiceText(service, 1)).toBe(
    `服务2：服务类别：；服务名称：；服务时间：${otherService}；服务备注：无名`,
  )
})

test.each([
  [true, '第1次 景点1： 景点：花房；', 'all'],
  [false, '第1次：景点1： 景点：花房；', '服务内容,附加内容'],
  [undefined, undefined, '服务内容,附加内容'],
])('with the right to correct forms %s', (mayEdit, spots, editable) => {
  const { facts, contents } = orderForm(
    { orderGrowScenics: [{ orderScenics: [{ scenicName: '花房' }] }], orderGrowServices: [{}] },
    { kind: 'child', types: [], mayEdit },
  )
  const entries = [...facts.flat(), ...contents]
  const open = entries.filter(({ isEditable }) => isEditable).map(({ caption }) => caption)
  expect(contents.find(({ caption }) => caption === '拍摄安排')?.text).toBe(spots)
  expect(open.length === entries.length ? 'all' : open.join()).toBe(editable)
})

const cellAfter = (caption: string) =>
  [...dialog()!.querySelectorAll('td')].find(({ textContent }) => textContent.trim() === caption)?.nextElementSibling
const textAfter = (caption: string) => cellAfter(caption)?.textContent.trim()

test('corrections stay on their paper, and a saved agreement is on every later form of its store', async () => {
  const agreements = 'store/getDravelStoreList/: data(storeAttach(orderInstructions))'
  const rows = orderRowsOf(openStudio({ beyond: [agreements] })).filter(({ storeId }) => storeId === 1)
  const shooting = rows.find(({ serviceType, customerSex }) => serviceType === 0 && customerSex === 1)!
  const service = rows.find(({ serviceType, serviceName, arrears }) => serviceType === 4 && serviceName && arrears)!
  const { setProps, refuse } = await openScreen(PrintOrderButton, { props: { order: shooting } })
  await press('打印订单')
  expect(['客户姓名', '客户身份', '婚期'].map(textAfter)).toEqual([shooting.customerName, '妈妈', undefined])
  // the print record needn't tell these: the order does
  expect(['联系方式', '订单套系', '精修张数', '拍摄时间'].map(textAfter)).toEqual([
    shooting.customerMobile,
    shooting.seryName,
    `${shooting.refinedNum}`,
    shooting.photographerDate.slice(0, 16),
  ])
  expect(field('用户须知').value.split('\n')).toHaveLength(7)
  for (const caption of ['客户姓名', '拍摄备注', '附加内容']) {
    await click(cellAfter(caption))
    await type(caption, '改过')
  }
  await type('用户须知', '请准时到店')
  field('用户须知').dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', code: 'Escape', bubbles: true }))
  await press('保存用户须知')
  await press('取消')

  await setProps({ order: { ...shooting, serviceType: 1 } })
  await press('打印订单')
  expect(['客户姓名', '拍摄备注', '附加内容', '婚期'].map(textAfter)).toEqual([
    shooting.customerName,
    '备注：',
    '(空白 请手动输入)',
    '',
  ])
  expect(field('用户须知').value).toBe('请准时到店')
  await press('取消')

  await setProps({ order: service })
  await press('打印订单')
  expect(['接单人', '欠款金额'].map(textAfter)).toEqual([`${service.clerkName},`, service.arrears.toFixed(2)])
  expect([field('用户须知').value, dialog()!.querySelectorAll('.print-seal').length]).toEqual(['请准时到店', 1])
  await press('取消')

  await setProps({ order: { ...service, beginnerStoreId: 2 } })
  await press('打印订单')
  expect(field('用户须知').value).toMatch(/^1、本单经顾客签字后生效/)
  expect(dialog()!.textContent).not.toContain('保存用户须知')
  await press('取消')

  refuse('getOrderInfo', '该订单已删除')
  await press('打印订单')
  expect([dialog(), toasts().at(-1)]).toEqual([undefined, '该订单已删除'])
})
