import { renameSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { stageStates } from '../facts/orders'
import { photoStages } from '../facts/photos'
import { changeStage, roundOf } from '../peers/common/orders/records'
import { mediaOf } from '../peers/common/stages/photoFigures'
import { colleague } from '../peers/customers/demoPeople'
import type { Records } from '../peers/kernel/records'
import { addDemoOrder } from '../peers/orders/demoOrder'
import { addDemoPhotos } from '../peers/stages/demoPhotos'
import { openClient, sessionOf } from './harness'
import { drawPhotos } from './imports/cameraCard'
import { digestOf, findRow } from './imports/shootings'
import { importFiles } from './importSteps'
import { userOf } from './user'

const name = '要补修'

test('the customer asks for repairs: marked, imported again, reported; after the look no retoucher imports', async () => {
  let orderId = 0
  function prepare(studio: Records) {
    const order = addDemoOrder(studio, { storeId: 1, sery: '百天小月亮', rounds: [[11, -11]] })
    orderId = order.id
    const round = roundOf(studio, { orderId })!
    studio.collection('customers').patch(order.customerId, { name })
    changeStage(studio, round.id, 'refiner', { status: stageStates.done })
    addDemoPhotos(studio, round, photoStages.refiner, 6)
  }
  const { page, records, folder, user } = await openClient({
    as: '店长',
    route: '#/exquisiteRepair',
    prepare,
    beyond: ['picture/getNamesakes data(*)', 'picture/settleNamesakes', 'photograph/getOrderImgs data(imgs(*))'],
  })
  const { press, pressInBox, rowOf, sees } = await userOf(page)
  const round = () => roundOf(records, { orderId })!
  const photos = () => mediaOf(records, round(), photoStages.refiner).photos
  const browser = page.locator('.photo-browser')
  const { imgName } = photos()[1]!
  async function withMarked(button: string, lookBecomes: number) {
    await press('查看', rowOf(name))
    await browser.locator('.photo-tile', { hasText: imgName }).click()
    await press(button, browser)
    if (button === '提交补修') await pressInBox('确定')
    await expect.poll(() => round().stages.lookRefiner.status).toBe(lookBecomes)
    await browser.locator('.el-dialog__headerbtn').click()
    await browser.waitFor({ state: 'detached' })
  }

  await findRow(page, name)
  await withMarked('提交补修', 2)

  const repaired = join(folder, imgName)
  renameSync((await drawPhotos(folder, 1))[0]!, repaired)
  await importFiles(page, name, [repaired])
  await page.locator('.el-notification', { hasText: '同名' }).click()
  await press('覆盖已有的照片')
  await expect.poll(() => photos()[1], { timeout: 20_000 }).toMatchObject({ imgName, digest: digestOf(repaired) })
  expect(photos()).toHaveLength(6)

  await withMarked('补修完成', 3)
  await press('看版完成', rowOf(name))
  await pressInBox('确定')
  await expect.poll(() => round().stages.lookRefiner.status).toBe(stageStates.done)

  const retoucher = records.collection('clerks').find(colleague(records, 1, '精修师', 0).clerkId)!
  await sessionOf(records, user!.imgServer, retoucher).keepIn(page)
  await page.reload()
  await findRow(page, name)
  await press('导入', rowOf(name))
  await sees('看版已结束，不可继续导入')
})
