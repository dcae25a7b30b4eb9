import { expect, test } from 'vitest'
import { cellsOf, formErrors, press, pressInBox, rowOf, tick, toasts, type } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import BlacklistPage from './BlacklistPage.vue'

test('the reception adds a phone once, and removes nobody', async () => {
  await openScreen(BlacklistPage, { as: '前台' })
  expect(document.body.textContent).not.toContain('移除')
  await press('新增')
  await type('手机号', '1710000')
  await press('添加')
  await expect.poll(formErrors).toEqual(['姓名不能为空', '请输入正确手机号码'])
  await type('姓名', '钱先生')
  await type('手机号', '17100000431')
  await press('添加')
  expect(toasts()).toContain('该手机号已在黑名单中')
  await type('手机号', '17100000999')
  await press('添加')
  expect(cellsOf('钱先生')).toMatchObject({ 客户电话: '17100000999' })
})

test('rights that come with the whole list only are asked for by it, and one that is granted meanwhile shows', async () => {
  const granted = { blacklistAdd: 0 }
  openStudio().answer('getAllBlackList', ({ text }) => {
    const isPermission = text === '{}' ? granted : undefined
    return Response.json({ code: 1, data: { list: [], total: 0 }, isPermission })
  })
  const { sent, refuse } = await openScreen(BlacklistPage)
  expect(document.body.textContent).not.toContain('新增')
  granted.blacklistAdd = 1
  await press('重置')
  const wholes = () => sent('getAllBlackList').filter((query) => !('pageNumber' in query)).length
  expect(wholes()).toBe(2)
  refuse('getAllBlackList', '稍后再试')
  await press('查询')
  expect(wholes()).toBe(2)
  await press('重置')
  await press('新增')
})

test('searches without marks; a refused removal is not told as done', async () => {
  const { sent, refuse } = await openScreen(BlacklistPage)
  await type('请输入客户姓名/手机号', '先 生，')
  await press('查询')
  expect(sent('getAllBlackList')).toContainEqual({ nameOrPhone: '先生', pageNumber: 1, pageSize: 10 })
  await press('批量移除')
  expect(toasts()).toContain('至少勾选一个客户！')
  await tick('胡先生')
  const allow = refuse('delCustomer', '稍后再试')
  await press('批量移除')
  await pressInBox('确定')
  expect(toasts()).not.toContain('移除成功！')
  allow()
  await press('批量移除')
  await pressInBox('确定')
  expect(toasts()).toContain('移除成功！')
  expect(() => rowOf('胡先生')).toThrow()
})
