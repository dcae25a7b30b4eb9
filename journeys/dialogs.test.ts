import { expect, test } from 'vitest'
import { openClient } from './harness'
import { userOf } from './user'

test('a double click neither dismisses a question nor deletes the row that moves up', async () => {
  const { page } = await openClient({ as: '店长', in: 'browser', route: '#/serviceType' })
  const { press, pressInBox, type, dialog, rowOf, column } = await userOf(page)
  await rowOf('全家福').getByRole('button', { name: '删除' }).dblclick({ delay: 60 })
  await pressInBox('取消')

  await page.evaluate(() => (location.hash = '#/productList'))
  await press('厂家管理')
  const factories = dialog('厂家管理')
  const names = () => column('厂家名称', factories)
  for (const name of ['云朵木艺', '星河相框']) {
    await press('添加', factories)
    await type('厂家名称', name)
    await press('确定')
    await expect.poll(names).toContain(name)
  }
  const [upper, lower] = (await names()).filter((name) => ['云朵木艺', '星河相框'].includes(name!))
  await rowOf(upper!).getByRole('button', { name: '删除' }).click()
  await expect.poll(names).not.toContain(upper)
  await page.mouse.down({ clickCount: 2 })
  await page.mouse.up({ clickCount: 2 })
  await page.keyboard.press('Escape')
  await factories.waitFor({ state: 'hidden' })
  await press('厂家管理')
  await expect.poll(names).toContain(lower)
})

test.each([
  ['门店设置', '保存'],
  ['切换门店', '确定'],
])('%s stays open until its save is answered', async (title, button) => {
  const { page } = await openClient({ as: '店长', in: 'browser', route: '#/serviceType' })
  const { press, dialog } = await userOf(page)
  await press('账户菜单')
  await press(title)
  const confirm = dialog(title).getByRole('button', { name: button })
  await confirm.click({ trial: true })
  await page.route('**/*', () => {})
  await confirm.click()
  await page.keyboard.press('Escape')
  await dialog(title).locator('.el-dialog__headerbtn').click()
  expect(await dialog(title).getByRole('button', { name: '取消' }).isDisabled()).toBe(true)
  expect(await page.locator('.el-overlay-dialog.is-closing').count()).toBe(0)
})

test('Esc closes a calendar or a picker, and only then the dialog around it', async () => {
  const { page } = await openClient({ as: '店长', in: 'browser', dist: '.cache/pages/widgets', route: '#/Layouts' })
  const { press, field, dialog } = await userOf(page)
  await press('添加渠道')
  const panel = page.locator('.el-popper').filter({ visible: true })
  for (const opener of [field('开始'), field('拍摄'), field('负责人'), page.getByLabel('选择颜色')]) {
    await opener.click()
    await panel.waitFor()
    await page.keyboard.press('Escape')
    await panel.waitFor({ state: 'hidden' })
  }
  await field('备注').click()
  await page.keyboard.press('Escape')
  await dialog().waitFor({ state: 'hidden' })
})
