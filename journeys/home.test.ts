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
  await shows(['乙', '甲'])

  await shortcuts.nth(0).click()
  await page.waitForURL('**/#/editionManage')
})
