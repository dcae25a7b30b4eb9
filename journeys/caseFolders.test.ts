import { mkdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { openClient } from './harness'
import { userOf } from './user'

const folders = ['小满百天', '朵朵周岁']
const names = ['1.png', '2.png', '3.png']

test('a folder with two in it becomes two cases, although the network goes half-way; both get their modules', async () => {
  const client = await openClient({
    as: '店长',
    in: 'browser',
    route: '#/home',
    expectedErrors: /ERR_INTERNET_DISCONNECTED/,
  })
  const { page } = client
  const user = await userOf(page)
  const picture = await page.screenshot()
  const chosen = join(client.folder, '客片')
  for (const folder of folders) {
    mkdirSync(join(chosen, folder), { recursive: true })
    for (const name of names) writeFileSync(join(chosen, folder, name), picture)
  }
  writeFileSync(join(chosen, '说明.txt'), '不是图片')

  await user.openFromMenu('网店', '案例库')
  await user.press('导入案例')
  let posted = 0
  /** The third picture arrives, but its answer doesn't; nothing gets through after it. */
  async function failHalfWay(route: Route) {
    posted++
    if (posted < 3) return route.continue()
    if (posted === 3) await route.fetch()
    return route.abort('internetdisconnected')
  }
  await page.route('**/cloudStorage', failHalfWay)
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), user.press('上传文件夹')])
  await chooser.setFiles(chosen)
  await page.getByText('网络中断，恢复后自动继续上传').waitFor()
  await page.getByText('共2个').waitFor()
  await page.unroute('**/cloudStorage')
  await expect.poll(() => user.column('状态'), { timeout: 20_000 }).toEqual(['上传成功', '上传成功'])
  await page.getByText('共6个').waitFor()

  await user.openFromMenu('网店', '案例库')
  for (const folder of folders) {
    await user.press('编辑', user.rowOf(folder))
    const dialog = user.dialog('编辑案例')
    await expect.poll(() => dialog.getByRole('button', { name: /^查看第 \d 张图片/ }).count()).toBe(5) // two are covers
    await user.field('接单系统展示模块', dialog).click()
    await page.getByRole('treeitem', { name: '最新客照' }).click()
    await user.press('确定', page.locator('.picker'))
    await user.press('保存', dialog)
    await dialog.waitFor({ state: 'hidden' })
    await user.rowOf(folder).getByText('最新客照').waitFor()
  }
  const { collection } = client.records
  const [module] = collection('showcaseModules').where({ moduleName: '最新客照', storeId: 1 })
  const cases = folders.flatMap((caseName) => collection('showcaseCases').where({ caseName }))
  const namesIn = (urls: string[]) => urls.map((url) => url.split('-').at(-1)!).toSorted()
  expect(cases.map(({ pictureUrls }) => namesIn(pictureUrls))).toEqual([names, names])
  const places = cases.flatMap(({ id }) => collection('casePlaces').where({ caseId: id }))
  expect(places.map(({ moduleId }) => moduleId)).toEqual([module!.id, module!.id])
})
