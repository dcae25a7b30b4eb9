import { join } from 'node:path'
import sharp from 'sharp'
import { expect, test } from 'vitest'
import { photoStages } from '../../facts/photos'
import { settingsOf } from '../../peers/common/organisation/storeSettings'
import { mediaOf } from '../../peers/common/stages/photoFigures'
import { openClient } from '../harness'
import { chooseFiles, openRecord } from '../importSteps'
import { userOf } from '../user'
import { drawPhotos } from './cameraCard'

test('a folder goes through the import window with its copies; after a dead server, 重试 brings it', async () => {
  const client = await openClient({
    as: '店长',
    route: '#/exquisiteRepair',
    expectedErrors: /请求失败|Failed to load resource|WebSocket/,
    prepare: (studio) => studio.collection('storeSettings').patch(settingsOf(studio, 1).id, { isLocalCompress: 1 }),
  })
  const { page, context, folder } = client
  const { press, sees, field, rowOf } = await userOf(page)
  const round = client.records
    .collection('rounds')
    .all()
    .find(({ stages }) => stages.select.status === 1 && stages.refiner.status === 0 && stages.refiner.storeId === 1)!
  const { orderNum } = client.records.collection('orders').find(round.orderId)!
  await drawPhotos(join(folder, '精修', '室内'), 2, { width: 900 })
  await drawPhotos(join(folder, '精修', '外景'), 1, { width: 600 })

  await expect.poll(() => context.pages().some((one) => one.url().endsWith('#/import'))).toBe(true)
  const importWindow = context.pages().find((one) => one.url().endsWith('#/import'))!
  await importWindow.getByText('暂无导入').waitFor()
  // the first form waits until the server is gone
  const parts: string[] = []
  await importWindow.exposeFunction('notePart', async (name: string, bytes: number[]) => {
    const { width, height } = await sharp(Buffer.from(bytes)).metadata()
    parts.push(`${name} ${width}×${height}`)
  })
  await importWindow.evaluate(() => {
    const { send } = XMLHttpRequest.prototype
    const own = window as unknown as { notePart: (name: string, bytes: number[]) => void; goOn: () => void }
    XMLHttpRequest.prototype.send = function (body) {
      if (!(body instanceof FormData)) return send.call(this, body)
      XMLHttpRequest.prototype.send = send
      own.goOn = () => send.call(this, body)
      for (const file of body.getAll('files') as File[])
        void file.arrayBuffer().then((bytes) => own.notePart(file.name, [...new Uint8Array(bytes)]))
    }
  })

  await field('关键字').fill(orderNum)
  await field('关键字').press('Enter')
  await press('确定', await openRecord(page, orderNum))
  await chooseFiles(page, join(folder, '精修'))
  await sees('正在导入')
  await expect.poll(() => parts.length).toBe(3)
  expect(parts.toSorted().join()).toMatch(/^IMG_\d+.jpg (\d+×\d+),sample_IMG_\d+.jpg \1,thumbnail_IMG_\d+.jpg 300×200$/)

  await client.withoutServers(async () => {
    await importWindow.evaluate('goOn()')
    await page.getByText('有1批导入没有完成').waitFor()
  })
  await page.getByTitle('上传进度').click()
  await importWindow.getByRole('button', { name: '重试', exact: true }).click()
  await importWindow.getByText('导入成功').waitFor()
  await page.locator('.catcher').click()
  await rowOf(orderNum).getByText('已精修', { exact: true }).waitFor()
  const { photos } = mediaOf(client.records, round, photoStages.refiner)
  expect(photos.map((photo) => `${photo.folder}/${photo.imgName}`).toSorted()).toEqual([
    '精修/外景/IMG_0001.jpg',
    '精修/室内/IMG_0001.jpg',
    '精修/室内/IMG_0002.jpg',
  ])
})
