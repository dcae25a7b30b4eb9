import { expect, test } from 'vitest'
import { keepTime, openClient } from './harness'
import { userOf } from './user'

test('the operator founds a store and its first account, which signs in and finds its own store alone', async () => {
  const { page, context, host, records } = await openClient({
    as: '平台运营',
    in: 'browser',
    route: '#/franchiseStoreAdmin',
  })
  const { press, pressInBox, type, field, dialog, rowOf, addPicture } = await userOf(page)

  await press('添加门店')
  await field('请选择省 / 市 / 区县').click()
  for (const region of ['江苏省', '苏州市', '姑苏区']) await page.getByRole('menuitem', { name: region }).click()
  await type('详细地址', '平江路 1 号')
  await type('门店名称', '平江儿童摄影')
  await type('店长姓名', '苏晓')
  await addPicture(dialog().locator('.tile.add').first())
  await press('确定')
  await rowOf('平江儿童摄影').waitFor()

  await press('账号管理', rowOf('平江儿童摄影'))
  await press('添加账号')
  await type('姓名', '苏晓', dialog('新增'))
  await type('手机号', '13700000002', dialog('新增'))
  await type('密码', 'first2026')
  await type('确认密码', 'first2026')
  await addPicture(dialog('新增').locator('.tile.add').first())
  await press('店长', dialog('新增'))
  await pressInBox('确定')
  await press('确定')
  await rowOf('13700000002').waitFor()

  const elsewhere = await context.browser()!.newContext({ viewport: { width: 1366, height: 768 } })
  await keepTime(elsewhere)
  const manager = await elsewhere.newPage()
  const theirs = await userOf(manager)
  await manager.goto(`${host.address}#/login`)
  await theirs.type('账号', '13700000002')
  await theirs.type('密码', 'first2026')
  await manager.keyboard.press('Enter')
  // leaders choose between their group and its stores
  await manager.getByRole('button', { name: '平江儿童摄影' }).last().click()
  await manager.waitForURL('**/#/home')

  await theirs.openFromMenu('门店', '门店信息')
  await manager.getByRole('article', { name: '平江儿童摄影' }).getByText('江苏省 苏州市 姑苏区').waitFor()
  expect(await manager.getByRole('article').count()).toBe(1)
  const menu = manager.getByRole('navigation', { name: '菜单' })
  expect(await menu.getByText('平台运营').count()).toBe(0)

  await theirs.openFromMenu('组织', '员工管理')
  await theirs.rowOf('苏晓').waitFor()
  // the store works by settings of its own
  const store = records.collection('stores').where({ name: '平江儿童摄影' })[0]!
  expect(records.collection('storeSettings').find(store.id)).toMatchObject({ storeId: store.id })
  for (const other of [1, 5179]) {
    await manager.goto(`${host.address}#/ownStore?id=${other}`)
    await theirs.sees('您没有')
    expect(await manager.getByRole('article').count()).toBe(0)
  }
  await elsewhere.close()
})
