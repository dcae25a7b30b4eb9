import { copyFileSync, utimesSync } from 'node:fs'
import { expect, test, vi } from 'vitest'
import { chooseFiles, openRecord } from '../importSteps'
import { userOf } from '../user'
import { openRig, type Rig } from './rig'
import { findRow, standingOf } from './shootings'

/** Hands the photos over, and kills the browser when the tenth has arrived. */
async function killAfterTen({ wire, desktop, importPhotos, shootings }: Rig) {
  const killed = new Promise<void>((done) =>
    wire.at({ path: 'importPhotos', nth: 11, at: 0 }, () => desktop.killBrowser().then(done)),
  )
  await importPhotos(shootings[0]!)
  await killed
}

async function importWindowOf({ desktop }: Rig) {
  const found = await vi.waitUntil(() => desktop.importWindow, 20_000)
  await found.getByText('导入进度').waitFor()
  return found
}

test('the start after a death brings all photos by itself, and only then the round is shot', async () => {
  const rig = await openRig('window', 1, 30)
  const shooting = rig.shootings[0]!
  await killAfterTen(rig)
  expect(standingOf(rig.servers, shooting)).toMatchObject({ photos: { length: 10 }, isShot: false, log: [] })

  await rig.desktop.start()
  await findRow(rig.desktop.page, shooting.name)
  const { cellsOf } = await userOf(rig.desktop.page)
  await expect.poll(() => cellsOf(shooting.name), { timeout: 60_000 }).toMatchObject({ 拍摄状态: '已拍摄' })
  await rig.expectWhole(shooting)
})

test('another card in the reader is not taken for the one that was chosen', async () => {
  const rig = await openRig('window', 1, 30)
  const shooting = rig.shootings[0]!
  await killAfterTen(rig)
  // as large as the chosen one, as raw files often are
  const swapped = rig.photos[20]!
  copyFileSync(rig.photos[0]!, swapped)
  utimesSync(swapped, 0, 0)

  await rig.desktop.start()
  await rig.desktop.page.getByText('有1批导入没有完成').waitFor()
  await (await importWindowOf(rig)).getByText('文件 IMG_0021.jpg 无法读取').waitFor({ state: 'attached' })
  expect(standingOf(rig.servers, shooting)).toMatchObject({ photos: { length: 20 }, isShot: false, log: [] })
})

test('an import window that is gone comes back; of one that hangs the list says that nothing was imported', async () => {
  const rig = await openRig('window', 2, 5)
  const { servers, desktop, shootings, photos } = rig
  const { page } = desktop
  const { press, sees } = await userOf(page)
  const isShot = (place: number) => standingOf(servers, shootings[place]!).isShot

  await (await importWindowOf(rig)).close()
  await rig.importPhotos(shootings[0]!)
  await sees('正在导入')
  await expect.poll(() => isShot(0)).toBe(true)
  await rig.expectWhole(shootings[0]!)

  // no import window gets at the queue while another page holds it
  const { storeId, clerkId } = desktop.user
  await (await importWindowOf(rig)).close()
  const held = await page.evaluateHandle(
    (name) =>
      new Promise<() => void>(
        (taken) => void navigator.locks.request(name, () => new Promise<void>((letGo) => taken(letGo))),
      ),
    `import-window_${storeId}-${clerkId}`,
  )
  await findRow(page, shootings[1]!.name)
  await press('确定', await openRecord(page, shootings[1]!.name))
  await chooseFiles(page, photos)
  await sees('导入窗口没有响应，没有导入任何文件')
  await held.evaluate((letGo) => letGo())
  await (await importWindowOf(rig)).getByText('暂无导入').waitFor({ state: 'attached' })
  expect(standingOf(servers, shootings[1]!)).toMatchObject({ photos: [], isShot: false })

  await press('重试')
  await expect.poll(() => isShot(1)).toBe(true)
  await rig.expectWhole(shootings[1]!)
})
