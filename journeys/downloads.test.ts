import { existsSync, mkdirSync, readdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import type { FrameLocator, Page } from 'playwright-core'
import { expect, onTestFinished, test, vi } from 'vitest'
import type { Records } from '../peers/kernel/records'
import { insertArchive, type Archive } from '../peers/printing/archives/records'
import { temporaryFolder } from '../test/temporaryFolder'
import { openClient } from './harness'
import { userOf } from './user'

const few = { photos: 2, kilobytes: 1 }

/** The client on a computer with a home folder of its own; the manager's archives are listed in this order. */
async function openExports(
  archives: Partial<Archive>[],
  { isEmbedded = true, radio = '', in: place = 'window' as 'window' | 'browser' } = {},
) {
  const home = temporaryFolder('home')
  const photos = join(home, 'photos')
  mkdirSync(photos)
  if (radio) writeFileSync(join(home, 'private-log.js'), JSON.stringify({ address: photos, radio }))
  vi.stubEnv('HOME', home)
  onTestFinished(() => void vi.unstubAllEnvs())

  function prepare(records: Records) {
    const { clerkId } = records.collection('exportPackages').where({ storeId: 1 })[0]!
    records.collection('exportPackages').removeWhere({ storeId: 1 })
    const usual = { storeId: 1, clerkId, zipName: '', type: '原片', exportFolder: 0, keywords: [], demo: few }
    for (const fields of archives.toReversed()) insertArchive(records, { ...usual, ...fields })
    const settings = records.collection('storeSettings')
    const own = settings.where({ storeId: 1 })[0] ?? { ...settings.all()[0]!, id: 1, storeId: 1 }
    settings.save({ ...own, isLocalCompress: Number(isEmbedded) })
  }
  const client = await openClient({
    as: '店长',
    in: place,
    route: '#/derivedRecord',
    prepare,
    expectedErrors: /WebSocket|502|404/,
  })
  const list: Page | FrameLocator = isEmbedded ? client.page.frameLocator('#wb') : client.page
  return {
    ...client,
    home,
    photos,
    list,
    press: (name: string) => list.getByRole('button', { name, exact: true }).last().click(),
    row: (name: string) => list.locator('tbody tr', { hasText: name }),
    states: () =>
      list
        .locator('td[data-field=downloadState]')
        .allInnerTexts()
        .then((texts) => texts.map((text) => text.trim())),
    async startAll() {
      await list.getByText('导出成功').first().waitFor()
      await list.locator('thead .tick').click()
      await list.getByRole('button', { name: '批量下载' }).click()
    },
  }
}

test('three archives, one at a time: the client goes half-way, goes on by range and unpacks', async () => {
  const { page, host, records, told, photos, list, press, row, states, startAll } = await openExports([
    { zipName: '婚纱.zip', demo: { photos: 16, kilobytes: 256 }, bytesPerSecond: 50_000 },
    { zipName: '全家福', demo: { ...few, hasGbkNames: true } },
    { zipName: '全家福.zip' },
  ])
  await startAll()
  await press('更改')
  await page.getByRole('textbox', { name: '路径' }).fill(photos)
  await page.getByRole('button', { name: '确定' }).click()
  await expect.poll(() => list.getByPlaceholder('请选择默认下载位置').inputValue()).toBe(photos)
  await list.locator('.el-radio', { hasText: '文件夹' }).click()
  await press('保存')
  await list.getByRole('dialog').waitFor({ state: 'hidden' })
  await press('批量下载')
  await expect.poll(states).toEqual(['下载中', '等待下载', '等待下载'])
  await expect.poll(() => row('婚纱').innerText()).toMatch(/\s[1-9][\d.]*%/)
  await expect.poll(() => records.collection('downloadRecords').all().length).toBe(3)

  await page.goto(`${host.address}settings.json`)
  const archives = records.collection('exportPackages')
  archives.patch(archives.where({ zipName: '婚纱.zip' })[0]!.id, { bytesPerSecond: 4_000_000 })
  await page.goto(`${host.address}#/derivedRecord`)

  await expect.poll(states, { timeout: 60_000 }).toEqual(['已下载', '已下载', '已下载'])
  expect(told.join()).toMatch(/续传 婚纱.zip：bytes=[1-9]/)
  expect(readdirSync(photos).toSorted()).toEqual(['全家福', '全家福(1)', '婚纱'])
  expect(readdirSync(join(photos, '婚纱'))).toHaveLength(16)
  expect(readdirSync(join(photos, '全家福'))).toEqual(['照片001.svg', '照片002.svg'])

  writeFileSync(join(photos, '婚纱', 'old.txt'), '')
  await row('婚纱').getByRole('button', { name: '已下载' }).click()
  await list.getByText('导出文件已存在').waitFor()
  await press('确定')
  await expect.poll(() => existsSync(join(photos, '婚纱')) && readdirSync(join(photos, '婚纱')).length).toBe(16)
})

test('each failure is named at its row, the next one starts, and no name or record leads out of the folder', async () => {
  const { home, photos, records, press, row, states, startAll, page } = await openExports(
    [
      { zipName: '不见了', isGone: true },
      { zipName: '坏了', demo: { ...few, isDamaged: true } },
      { zipName: '../外面' },
    ],
    { radio: '1' },
  )
  await startAll()
  await expect.poll(states).toEqual(['文件损坏', '文件损坏', '已下载'])
  expect(await row('不见了').innerText()).toContain('(文件链接异常)')
  expect(await row('坏了').innerText()).toContain('(文件内容校验失败)')
  expect(readdirSync(photos).toSorted()).toEqual(['_外面.zip', '坏了.zip'])

  const saved = records.collection('downloadRecords')
  await expect.poll(() => saved.all().map(({ status }) => status)).toEqual([4, 4, 2])
  const outside = join(home, '私人.zip')
  writeFileSync(outside, 'mine')
  saved.patch(saved.all()[2]!.id, { fileName: outside })
  await page.reload()
  await press('已下载')
  await expect.poll(() => saved.all()[2]).toMatchObject({ fileName: join(photos, '_外面(1).zip'), status: 2 })
  expect(existsSync(outside)).toBe(true)
})

test('in the main window all run at once, and what arrived before the line broke is kept', async () => {
  const slow = { demo: { photos: 8, kilobytes: 256 }, bytesPerSecond: 20_000 }
  const client = await openExports(
    [
      { zipName: '甲', ...slow },
      { zipName: '乙', ...slow },
    ],
    { isEmbedded: false, radio: '1' },
  )
  const { row, states, records, told } = client
  const { press } = await userOf(client.page)
  await client.startAll()
  for (const name of ['甲', '乙']) await expect.poll(() => row(name).innerText()).toMatch(/\s[1-9][\d.]*%/)

  const archives = records.collection('exportPackages')
  for (const { id } of archives.where({ storeId: 1 })) archives.patch(id, { bytesPerSecond: 4_000_000 })
  await client.withoutServers(() => expect.poll(states).toEqual(['未下载', '未下载']))
  expect(await row('甲').innerText()).toContain('网络连接中断')
  await press('刷新')
  await expect.poll(states).toEqual(['已下载', '已下载'])
  expect(told.filter((line) => line.startsWith('续传'))).toHaveLength(2)
})

test('after a short break the archives that wait go on by themselves', async () => {
  const { records, withoutServers, row, states, startAll } = await openExports(
    [
      { zipName: '甲', demo: { photos: 8, kilobytes: 256 }, bytesPerSecond: 20_000 },
      { zipName: '乙' },
      { zipName: '丙' },
    ],
    { radio: '1' },
  )
  await startAll()
  await expect.poll(() => row('甲').innerText()).toMatch(/\s[1-9][\d.]*%/)
  await expect.poll(() => records.collection('downloadRecords').all().length).toBe(3)
  await withoutServers(() => expect.poll(states).toEqual(['未下载', '等待下载', '等待下载']))
  await expect.poll(states).toEqual(['未下载', '已下载', '已下载'])
})

test('a plain browser says which archive is gone', async () => {
  const { page, row } = await openExports([{ zipName: '不见了', isGone: true }, { zipName: '全家福' }], {
    isEmbedded: false,
    in: 'browser',
  })
  const press = (name: string) => row(name).getByRole('button', { name: '下载', exact: true }).click()
  const saved = page.waitForEvent('download')
  await press('全家福')
  expect((await saved).suggestedFilename()).toContain('全家福')
  await press('不见了')
  await page.getByText('不见了.zip的文件链接异常').waitFor()
  expect(await page.getByText('全家福.zip的文件链接异常').count()).toBe(0)
})
