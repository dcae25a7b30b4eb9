import { expect, test } from 'vitest'
import { cellsOf, press, pressInBox, rowOf, tick, toasts, type } from '@test/page'
import { openScreen } from '@test/screen'
import { marketingScreens } from '../routes'

const route = '/activityList'

test('an activity leaves the list and the sums with it, and a refused deletion isn’t told as done', async () => {
  const { records, answer } = await openScreen(marketingScreens, { route })
  const title = '9.9 元抢周岁体验名额'
  expect(cellsOf(title)).toMatchObject({
    活动类型: '呼朋唤友付费版',
    活动状态: '进行中',
    报名人数: '3',
    进账金额: '29.70',
  })
  const allow = answer(/activityinfo.delete/, { code: 0, msg: '请稍后再试', data: null })
  await press('删除', rowOf(title))
  expect(toasts()).toEqual(['请稍后再试'])
  allow()
  await press('删除', rowOf(title))
  expect(toasts()).toContain('删除成功')
  expect(() => rowOf(title)).toThrow()
  expect(records.collection('activities').where({ shareTitle: title })[0]!.deletedAt).not.toBe('')
})

test('only sign-ups of one kind are exported, and those of ticked activities alone', async () => {
  const { sent } = await openScreen(marketingScreens, { route })
  await press('导出客资')
  expect(toasts()).toEqual(['请先选择活动类型!'])
  await press('筛选活动类型')
  const panel = document.querySelector('.grid-filter')!
  await press('万人拼团', panel)
  await press('筛选', panel)
  await type('请输入活动名称/手机号', '周岁')
  await press('查询')
  await press('导出客资')
  expect(document.querySelector('.el-message-box')!.textContent).toContain('不支持按活动标题筛选')
  await pressInBox('取消')
  expect(sent(/export.order/)).toEqual([])
  await tick('周岁抓周体验日')
  await press('导出客资')
  expect(sent(/export.order/)).toEqual([{ activityType: '1', activityIds: expect.any(String) as string }])
})

test('figures by a name that holds signs of an address are those of that name', async () => {
  await openScreen(marketingScreens, { route })
  await press('查看', rowOf('周岁抓周体验日'))
  expect(document.body.textContent).toContain('转介绍量')
  await type('请输入内容', 'x&activityId=1')
  await press('查询', document.querySelector('.el-dialog')!)
  expect(document.querySelector('.el-dialog')!.textContent).toContain('暂无数据')
})

test('whoever comes back from an editor finds the list as it is now', async () => {
  const { records, go } = await openScreen(marketingScreens, { route })
  const activities = records.collection('activities')
  activities.patch(activities.where({ shareTitle: '周岁抓周体验日' })[0]!.id, { shareTitle: '抓周体验日' })
  await go('/activityTemplates')
  await go(route)
  await expect.poll(() => rowOf('抓周体验日').textContent).toContain('万人拼团')
})

test('what a reply leaves out stays as it was', async () => {
  const { answer } = await openScreen(marketingScreens, { route })
  answer(/findList/, { code: 0, data: { amountData: { signUp: 4321 } } })
  await press('查询')
  expect(document.body.textContent).toContain('4321')
  expect(rowOf('周岁抓周体验日').textContent).toContain('万人拼团')

  // a page without rows is one, however it is written
  answer(/findList/, { code: 0, data: { PageData: { total: 0 } } })
  await press('查询')
  expect(() => rowOf('周岁抓周体验日')).toThrow()
})
