import type { Page } from 'playwright-core'
import { expect, onTestFinished, test, vi } from 'vitest'
import { settingsOf } from '../peers/common/organisation/storeSettings'
import { selectionRounds } from '../peers/selection/seed'
import { temporaryFolder } from '../test/temporaryFolder'
import { openClient } from './harness'
import { findSelection, startSelection } from './selectionList'
import { showSelection, windowRoute } from './selectionWindow'
import { openSettlement } from './settleSteps'
import { userOf } from './user'

async function openList(expectedErrors?: RegExp) {
  const home = temporaryFolder('home')
  vi.stubEnv('HOME', home)
  onTestFinished(() => void vi.unstubAllEnvs())
  const client = await openClient({ as: '前台', route: '#/choosePhotosList', expectedErrors })
  const numberOf = ({ orderId }: { orderId: number }) => client.records.collection('orders').find(orderId)!.orderNum
  return { ...client, ...(await userOf(client.page)), ...selectionRounds(client.records), numberOf }
}

/** The addresses of the pictures that have been drawn. */
const drawn = (page: Page, selector: string) =>
  page
    .locator(selector)
    .evaluateAll((pictures: HTMLImageElement[]) =>
      pictures.flatMap(({ naturalWidth, src }) => (naturalWidth ? src : [])),
    )

test('a shooting that was cached from the list shows its pictures while the image server is gone', async () => {
  const list = await openList(/WebSocket|502|404|ERR_CONNECTION_REFUSED/)
  const { page, press, sees, dialog, incomplete, numberOf } = list
  await press('缓存设置')
  await press('更改')
  await press('确定', dialog('选择文件夹'))
  await expect.poll(() => list.field('请选择缓存位置').inputValue()).toContain('home-')
  await press('保存')
  await sees('保存成功')

  await findSelection(page, numberOf(incomplete))
  await list.tick(numberOf(incomplete))
  await press('缓存')
  await sees('缓存结束，2个文件缓存失败')

  const window = await startSelection(page, numberOf(incomplete))
  await list.withoutServers(async () => {
    await window.keyboard.press('2')
    const tiles = await window.locator('.photo-tile').count()
    await expect.poll(async () => (await drawn(window, '.photo-tile img')).length).toBeGreaterThanOrEqual(tiles - 1)
    expect((await drawn(window, '.photo-tile img')).filter((address) => !address.includes('/local/'))).toEqual([])
    await window.locator('.photo-tile img[src^="/local/"]').first().click()
    await expect.poll(() => drawn(window, '.big-view img')).toContainEqual(expect.stringContaining('/local/'))
  })
})

test('a shooting has one window, which goes on where it was when it is asked for again', async () => {
  const { page, context, press, rowOf, begun, incomplete, numberOf } = await openList(/404/)
  await findSelection(page, numberOf(begun))
  const first = await startSelection(page, numberOf(begun))
  const wall = await first.locator('.photo-wall').elementHandle()
  await findSelection(page, numberOf(incomplete))
  const second = await startSelection(page, numberOf(incomplete))

  // without a screen every window counts as being in front, but one that was put away doesn't
  const devTools = await context.newCDPSession(first)
  const { windowId } = await devTools.send('Browser.getWindowForTarget')
  await devTools.send('Browser.setWindowBounds', { windowId, bounds: { windowState: 'minimized' } })
  const state = async () => (await devTools.send('Browser.getWindowBounds', { windowId })).bounds.windowState
  await expect.poll(state).toBe('minimized')

  await findSelection(page, numberOf(begun))
  await press('开始选片', rowOf(numberOf(begun)))
  await expect.poll(state).toBe('normal')
  expect(context.pages()).toEqual([page, first, second])
  expect(await wall!.evaluate(({ isConnected }) => isConnected)).toBe(true)
})

test('a recording outlives its window and a failed upload, and is stored once', async () => {
  const { page, records, begun, press } = await openList(/500/)
  records.collection('storeSettings').patch(settingsOf(records, 1).id, { autoSoundRecord: 1 })
  const stored = () => records.collection('soundRecords').where({ orderId: begun.orderId })
  await page.addInitScript(() => {
    navigator.mediaDevices.getUserMedia = async () => {
      const sound = new AudioContext()
      const [tone, microphone] = [sound.createOscillator(), sound.createMediaStreamDestination()]
      tone.connect(microphone)
      tone.start()
      await sound.resume() // once the page has been clicked
      return microphone.stream
    }
  })
  const secondsKept = () =>
    page.evaluate(async () => {
      const done = <T>(request: IDBRequest<T>) =>
        new Promise<T>((resolve) => request.addEventListener('success', () => resolve(request.result)))
      const drafts = await done(indexedDB.open('selectionDrafts'))
      return done(drafts.transaction('pieces').objectStore('pieces').count()).finally(() => drafts.close())
    })
  async function recordUntil(seconds: number) {
    await page.reload()
    await page.locator('.label h2').click()
    await page.getByText('录音中').waitFor()
    await expect.poll(secondsKept, { timeout: 20_000 }).toBeGreaterThanOrEqual(seconds)
  }
  await (await showSelection(page, windowRoute(records, begun))).tiles.first().waitFor()
  await recordUntil(2)
  await recordUntil((await secondsKept()) + 1)

  await page.route('**/saveSoundRecord', (route) => route.fulfill({ status: 500 }), { times: 1 })
  const settlement = await openSettlement(page)
  await settlement.finish()
  await settlement.close()
  await page.getByText('重传录音').waitFor()
  const kept = await secondsKept()
  await press('重传录音')
  await expect.poll(secondsKept).toBe(0)

  expect(stored()).toHaveLength(1)
  const { fileUrl, fileSize, timeLength } = stored()[0]!
  const file = await (await page.request.get(new URL(fileUrl, page.url()).href)).body()
  expect([file.toString('ascii', 8, 12), file.readUInt32LE(24), file.length]).toEqual(['WAVE', 16_000, fileSize])
  expect(timeLength).toBeGreaterThanOrEqual(kept - 1)
  expect(file.subarray(44).some((byte) => byte > 0)).toBe(true)
})
