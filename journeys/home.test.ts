import type { Locator } from 'playwright-core'
import { expect, test } from 'vitest'
import { openClient } from './harness'
import { addToMenu } from './menu'

test('a look at the home page, and shortcuts of one’s own', async () => {
  const { page, records } = await openClient({
    as: '店长',
    route: '#/home',
    prepare: (studio) => addToMenu(studio, '试用', { 甲: '/editionManage', 乙: '/editionManage' }),
  })
  await page.getByRole('button', { name: '知道了' }).click()
  await page.getByText(/^[\d.]+GB$/).waitFor() // from the studio's image server

  const shortcuts = page.getByRole('region', { name: '快捷方式' }).locator('.shortcut')
  const shows = (names: string[]) => expect.poll(() => shortcuts.allInnerTexts()).toEqual(names)
  const first = await shortcuts.allInnerTexts()
  const editor = page.getByRole('dialog', { name: '编辑快捷方式' })
  await page.getByRole('button', { name: '编辑' }).click()
  await editor.getByRole('button', { name: '甲' }).click()
  await shows([...first, '甲'])
  await editor.getByRole('button', { name: '乙' }).click()
  await shows([...first, '甲', '乙'])
  for (const [index, name] of first.entries()) {
    await editor.getByRole('button', { name }).click()
    await shows([...first.slice(index + 1), '甲', '乙'])
  }
  await page.keyboard.press('Escape')

  await shortcuts.nth(0).dragTo(shortcuts.nth(1))
  await page.getByText('改变位置成功').waitFor()
  await shows(['乙', '甲'])
  await page.getByText('改变位置成功').waitFor({ state: 'hidden' }) // nobody drags again in the same second
  records.collection('quickMenu').remove(records.collection('quickMenu').where({ menuId: 9001 })[0]!.id) // elsewhere
  await shortcuts.nth(0).dragTo(shortcuts.nth(1))
  await page.getByText('快捷方式在别处改动过').waitFor()
  await shows(['乙'])

  await shortcuts.nth(0).click()
  await page.waitForURL('**/#/editionManage')
})

test('查看全部 shows the list of versions, and no reminder lies over it', async () => {
  const { page, remind } = await openClient({ as: '店长', route: '#/home' })
  await page.getByRole('button', { name: '知道了' }).click()
  const versions = page.getByRole('region', { name: '版本更新' })
  await versions.getByText('查看详情').click()
  await page.getByText('更新详情').waitFor()
  await page.getByRole('link', { name: '首页' }).click()
  await versions.getByText('查看全部').click()
  await page.getByPlaceholder('请输入版本主题').waitFor()

  const list = async () => (await page.locator('div.editionManage').boundingBox())!
  const lowerEdge = async (notice: Locator) => {
    const { y, height } = (await notice.boundingBox())!
    return y + height
  }
  const first = page.getByRole('status').filter({ hasText: '提示' })
  await first.waitFor()
  const before = await list()
  expect(await lowerEdge(first)).toBeLessThan(before.y)

  remind()
  const urgent = page.getByRole('alert').filter({ hasText: '备注提醒' })
  await urgent.waitFor()
  expect(await lowerEdge(urgent)).toBeLessThan(before.y)
  expect(await list()).toEqual(before)
})
