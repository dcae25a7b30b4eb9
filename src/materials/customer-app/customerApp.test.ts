import { expect, test } from 'vitest'
import { cellsOf, choose, dialog, field, press, pressInBox, rowOf, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import AnnouncementList from './announcements/AnnouncementList.vue'
import PointsRules from './points/PointsRules.vue'
import CustomerPosts from './posts/CustomerPosts.vue'
import AppProducts from './products/AppProducts.vue'

test('an announcement is published, and taken back', async () => {
  await openScreen(AnnouncementList, { as: '平台运营' })
  await press('添加公告')
  await type('公告标题', '春节放假安排')
  await type('公告内容', '除夕至初四休息')
  await press('保存')
  expect(cellsOf('春节放假安排')).toMatchObject({ 公告内容: '除夕至初四休息', 状态: '已发布' })
  await press('删除', rowOf('春节放假安排'))
  await pressInBox('确定')
  expect(cellsOf('春节放假安排')).toMatchObject({ 状态: '已删除' })
})

test('all products are listed, by however many pages they come', async () => {
  const { records, sent } = await openScreen(AppProducts, { as: '平台运营' })
  const products = records.collection('productArticles').all()
  expect(products.length).toBeGreaterThan(10)
  for (const { productTitle } of products) expect(rowOf(productTitle)).toBeTruthy()
  await press('下架', rowOf(products[0]!.productTitle))
  expect(sent('sorvaneProduct/updateStatus')).toEqual([{ status: '1', Id: String(products[0]!.id) }])
  expect(cellsOf(products[0]!.productTitle)).toMatchObject({ 状态: '已下架' })
})

test('points stay between 0 and 100', async () => {
  const { records, sent } = await openScreen(PointsRules, { as: '平台运营' })
  const rule = records.collection('scoreRules').where({ detail: '每日签到' })[0]!
  records.collection('scoreRules').patch(rule.id, { grade: 300 })
  await press('编辑', rowOf('每日签到'))
  expect(field('每次获取/消耗').value).toBe('100')
  await type('每天最高获取', '150', dialog()!)
  await press('保存')
  expect(sent('scoreRule/update')).toEqual([])
  await type('每天最高获取', '100', dialog()!)
  await press('保存')
  expect(sent('scoreRule/update')).toMatchObject([{ grade: 100, count: 100, cycle: 7 }])
})

test('stores see what their own customers publish', async () => {
  const { records } = openStudio()
  const elsewhere = records.collection('stores').find(222)!.id
  const foreign = records.collection('customerPosts').all()[0]!
  records.collection('customers').patch(foreign.customerId, { storeId: elsewhere })
  records.collection('customerPosts').patch(foreign.id, { nickname: '远方的客人', contentType: 4 })
  const { sent } = await openScreen(CustomerPosts)
  await choose('内容筛选', '成长报告')
  await type('请输入用户昵称', '远方')
  expect(sent('content/list')).toEqual([{ pageNum: 1, pageSize: 10 }])
  await press('查询')
  expect(sent('content/list')[1]).toMatchObject({ contentType: 4, userName: '远方' })
  expect(document.body.textContent).toContain('暂无数据')
})
