import { mkdirSync } from 'node:fs'
import { join } from 'node:path'
import sharp from 'sharp'
import { expect, test } from 'vitest'
import { photoStages } from '../../facts/photos'
import { settingsOf } from '../../peers/common/organisation/storeSettings'
import { mediaOf } from '../../peers/common/stages/photoFigures'
import { addDemoOrder } from '../../peers/orders/demoOrder'
import { openClient } from '../harness'
import { importFiles } from '../importSteps'
import { userOf } from '../user'
import { findRow } from './shootings'

async function drawInto(folder: string, width: number, height: number) {
  mkdirSync(folder, { recursive: true })
  const path = join(folder, 'P001.jpg')
  await sharp({ create: { width, height, channels: 3, background: '#a86' } })
    .jpeg()
    .toFile(path)
  return path
}

test.each([
  ['straight to the image server', true, 0],
  ['through the import window', true, 1],
  ['to cloud storage', false, 0],
])('%s two folders keep their P001, and a correction is seen at once', async (_, hasImageServer, isLocalCompress) => {
  const name = '两本相册'
  let round = { orderId: 0, growNum: 1 }
  const client = await openClient({
    as: '店长',
    route: '#/retouching',
    beyond: ['picture/getNamesakes data(*)', 'picture/settleNamesakes', 'photograph/getOrderImgs data(imgs(*))'],
    prepare(studio) {
      studio.collection('stores').patch(1, { hasImageServer })
      studio.collection('storeSettings').patch(settingsOf(studio, 1).id, { isLocalCompress })
      const order = addDemoOrder(studio, { storeId: 1, sery: '百天小月亮', rounds: [[4, -1]] })
      studio.collection('customers').patch(order.customerId, { name })
      round = { orderId: order.id, growNum: 1 }
    },
  })
  const { page, context, folder } = client
  const { press, pressInBox, choose } = await userOf(page)
  const photos = () => mediaOf(client.records, round, photoStages.beginner).photos
  const places = () => photos().map((photo) => [photo.id, photo.folder, photo.digest])
  const imports = () => client.records.collection('uploadRecords').where({ ...round, type: 0, importStatus: 3 }).length

  await drawInto(join(folder, '初修', '甲'), 900, 600)
  await drawInto(join(folder, '初修', '乙'), 600, 400)
  const corrected = await drawInto(join(folder, '桌面'), 400, 600)
  if (isLocalCompress) await expect.poll(() => context.pages().some((one) => one.url().endsWith('#/import'))).toBe(true)
  await findRow(page, name)

  async function bring(files: string | string[]) {
    const before = imports()
    await importFiles(page, name, files)
    await expect.poll(imports, { timeout: 30_000 }).toBe(before + 1)
    if (hasImageServer) return
    await page.getByText('导入完成').waitFor()
    await pressInBox('确定')
  }
  const browser = page.getByRole('dialog', { name: `${name}的视频和照片` })
  const openBrowser = () => press('查看', page.locator('.grid-row', { hasText: name }))
  async function closeBrowser() {
    await page.keyboard.press('Escape')
    await browser.getByRole('button', { name: 'Close' }).or(browser.locator('.el-dialog__headerbtn')).first().click()
    await browser.waitFor({ state: 'hidden' })
  }
  /** The shape of each picture in the browser, by its folder. */
  async function shapes() {
    await openBrowser()
    const tiles = browser.getByRole('option')
    await expect.poll(() => tiles.count()).toBe(2)
    const read = () =>
      tiles.evaluateAll((all) =>
        all.map((tile) => {
          const { naturalWidth, naturalHeight } = tile.querySelector('img')!
          const shape = naturalWidth && (naturalWidth > naturalHeight ? 'wide' : 'high')
          return `${tile.querySelectorAll('p')[1]?.textContent} ${shape}`
        }),
      )
    await expect.poll(read).not.toContainEqual(expect.stringContaining(' 0'))
    const seen = await read()
    if (process.env.SHOTS)
      await page.screenshot({ path: `${process.env.SHOTS}-${isLocalCompress}${hasImageServer}.png` })
    await closeBrowser()
    return seen.toSorted()
  }

  await bring(join(folder, '初修'))
  const first = places()
  expect(await shapes()).toEqual(['乙 wide', '甲 wide'])
  await bring(join(folder, '初修'))
  expect(places()).toEqual(first)

  await bring([corrected])
  expect(places()).toHaveLength(3)
  // the notice leads to the question, and so does the browser when the notice is gone
  if (hasImageServer) await page.locator('.el-notification', { hasText: '同名' }).click()
  else {
    await openBrowser()
    await press('同名照片 1', browser)
  }
  await choose('与哪张照片比较', '初修/甲/P001.jpg')
  if (process.env.SHOTS) await page.screenshot({ path: `${process.env.SHOTS}-question.png` })
  await press('覆盖已有的照片')
  if (!hasImageServer) {
    await expect.poll(() => browser.getByRole('option').count()).toBe(2)
    await closeBrowser()
  }
  expect(await shapes()).toEqual(['乙 wide', '甲 high'])
})
