import { expect, test } from 'vitest'
import { openClient } from './harness'
import { userOf } from './user'

test('a site gets a cut cover, another layout and ten cases at once; the other store takes it over', async () => {
  const { page, records } = await openClient({ as: '店长', in: 'browser', route: '#/home' })
  const user = await userOf(page)
  const preview = page.locator('.site-phone')
  const settings = page.locator('.settings')
  const menu = page.getByRole('navigation', { name: '微官网', exact: true })
  const modules = records.collection('showcaseModules')
  const [group] = modules.where({ moduleName: '国潮风', storeId: 1 })
  const [before] = records.collection('casePlaces').where({ moduleId: group!.id })
  expect(before).toBeUndefined()

  await user.openFromMenu('网店', '微官网')
  await user.press('风格', menu)
  await user.press('更换', settings)
  await user.press('两列方图封面')
  await user.sees('修改成功')

  const row = settings.locator('.row', { hasText: '国潮风' })
  await user.press('编辑详情', row)
  const cutter = user.dialog('剪裁图片')
  await settings.locator('.tile').first().hover()
  await user.addPicture(settings.getByTitle('更换'))
  await cutter.getByText('810 X 810').waitFor()
  await user.press('取消', cutter)
  await user.sees('取消裁剪!')
  const clear = await page.evaluate(() =>
    Object.assign(document.createElement('canvas'), { width: 900, height: 900 }).toDataURL(),
  )
  await user.addPicture(settings.getByTitle('更换'), Buffer.from(clear.split(',')[1]!, 'base64'))
  await cutter.getByText('810 X 810').waitFor()
  await user.press('剪裁', cutter)
  await user.press('保存', settings)
  await row.waitFor()
  const { coverUrl } = modules.find(group!.id)!
  expect(coverUrl).toMatch(/\.jpg$/)
  const [size, ground] = await page.evaluate(async (url) => {
    const picture = await createImageBitmap(await (await fetch(url)).blob())
    const surface = new OffscreenCanvas(1, 1).getContext('2d')!
    surface.drawImage(picture, 0, 0)
    return [[picture.width, picture.height], [...surface.getImageData(0, 0, 1, 1).data]]
  }, coverUrl)
  expect([size, ground]).toEqual([
    [2430, 2430],
    [255, 255, 255, 255],
  ])

  await user.press('配置子级', row)
  await settings.getByRole('button', { name: '添加案例' }).hover()
  await page.getByRole('menuitem', { name: '批量添加' }).waitFor()
  await user.press('添加案例', settings) // whoever also clicks keeps the menu
  await user.press('批量添加')
  const picker = user.dialog('批量添加案例')
  await picker.locator('tbody tr').nth(5).waitFor()
  await picker.locator('thead .tick').click()
  await picker.getByText('已选择 10 个案例').waitFor()
  await user.press('添加', picker)
  await picker.getByText('已选择 0 个案例').waitFor()
  await user.press('关闭', picker)
  await expect.poll(() => preview.locator('.cover-card').count()).toBe(10)

  await user.press('同步到门店')
  await user.choose('同步门店', '城西店', user.dialog('同步门店'))
  await user.press('同步模块')
  await user.sees('成功!')
  await user.press('账户菜单')
  await page.getByRole('menuitem', { name: '切换门店' }).click()
  await user.dialog('切换门店').getByText('城西店').click()
  await Promise.all([page.waitForEvent('load'), user.press('确定')])
  await user.openFromMenu('网店', '微官网')
  await user.press('风格', menu)
  await user.press('配置子级', settings.locator('.row', { hasText: '国潮风' }))
  await expect.poll(() => preview.locator('.cover-card').count()).toBe(10)
})
