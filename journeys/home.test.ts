import type { Locator } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { menu } from '../peers/menu'
import { openClient } from './harness'

/** More ways to the screens that there are. */
function addToMenu(...names: string[]) {
  const list = names.map((name, index) => ({ menuId: 9001 + index, name, url: '/editionManage' }))
  const group = { menuId: 9000, name: '试用', icon1: null, list }
  menu.push(group)
  onTestFinished(() => void menu.splice(menu.indexOf(group), 1))
}

const texts = (shortcuts: Locator) => shortcuts.allInnerTexts()

test('shortcuts: six at most, in an order of their own', async () => {
  addToMenu('甲', '乙', '丙', '丁', '戊', '己', '庚')
  const { page, records } = await openClient({ as: '店长', route: '#/home' })
  await page.getByRole('button', { name: '知道了' }).click()
  const shortcuts = page.getByRole('region', { name: '快捷方式' }).locator('.shortcut')
  const editor = page.getByRole('dialog', { name: '编辑快捷方式' })
  const says = (text: string) => page.getByRole('alert').getByText(text).waitFor()

  await page.getByRole('button', { name: '编辑' }).click()
  const first = await editor.locator('[aria-pressed=true]').allInnerTexts()
  for (const [index, name] of ['甲', '乙', '丙', '丁', '戊', '己'].entries()) {
    await editor.getByRole('button', { name }).click()
    await expect.poll(() => shortcuts.count()).toBe(Math.min(6, first.length + index + 1))
  }
  await says('最多添加六种快捷方式')
  for (const name of first) {
    await editor.getByRole('button', { name }).click()
    await expect.poll(() => texts(shortcuts)).not.toContain(name)
  }
  await page.keyboard.press('Escape')
  expect(await texts(shortcuts)).toEqual(['甲', '乙', '丙', '丁', '戊', '己'].slice(0, 6 - first.length))

  await shortcuts.nth(0).dragTo(shortcuts.nth(1))
  await says('改变位置成功')
  expect((await texts(shortcuts)).slice(0, 2)).toEqual(['乙', '甲'])

  const [record] = records.collection('quickMenu').where({ menuId: 9001 })
  records.collection('quickMenu').remove(record!.id) // in another window
  await shortcuts.nth(0).dragTo(shortcuts.nth(1))
  await says('快捷方式在别处改动过')
  expect((await texts(shortcuts)).slice(0, 2)).toEqual(['乙', '甲'])

  await shortcuts.nth(0).click()
  await page.waitForURL('**/#/editionManage')
})

test("the studio's image server tells its free space to the client's window", async () => {
  const { page } = await openClient({ as: '店长', route: '#/home' })
  await page.getByText(/^[\d.]+GB$/).waitFor()
})
