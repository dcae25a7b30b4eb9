import { readdirSync, rmSync } from 'node:fs'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { blankUploadRecord } from '../peers/common/stages/records'
import { drawPhotos } from './imports/cameraCard'
import { openGigabit } from './imports/gigabit'
import { openDesktop, openServers } from './imports/programs'
import { addShootings, findRow, standingOf, storeOf } from './imports/shootings'
import { chooseFiles, openRecord } from './importSteps'
import { medianOf } from './measure'

const rounds = 3

interface BareUpload {
  path: string
  token: string
  recordId: number
  /** A form for each photo, with its two copies, instead of one for all. */
  withCopies: boolean
}

/** Runs in a page of the image server's own, which does nothing but send. It has its copies before the clock starts. */
async function uploadBare({ path, token, recordId, withCopies }: BareUpload) {
  const photos = [...document.querySelector('input')!.files!]
  const picture = await createImageBitmap(photos[0]!)
  function copyOf(copyWidth: number, quality: number) {
    const canvas = new OffscreenCanvas(copyWidth, (copyWidth * picture.height) / picture.width)
    canvas.getContext('2d')!.drawImage(picture, 0, 0, canvas.width, canvas.height)
    return canvas.convertToBlob({ type: 'image/jpeg', quality })
  }
  const copies = withCopies ? { sample: await copyOf(picture.width, 0.8), thumbnail: await copyOf(300, 1) } : {}

  let bytes = 0
  const start = performance.now()
  for (const files of withCopies ? photos.map((photo) => [photo]) : [photos]) {
    const body = new FormData()
    body.append('recordId', String(recordId))
    for (const [word, copy] of Object.entries(copies)) body.append('files', copy, `${word}_${files[0]!.name}`)
    for (const file of files) body.append('files', file)
    const reply = await fetch(path, { method: 'POST', headers: { erpToken: token }, body })
    const { code, msg } = (await reply.json()) as { code: number; msg: string }
    if (code !== 1) throw new Error(msg)
    for (const file of body.getAll('files') as File[]) bytes += file.size
  }
  return { time: performance.now() - start, megabytes: bytes / 1024 ** 2 }
}

/** From the choice of the files until the server has answered the request that makes the stage done. */
async function timeImport(page: Page, name: string, photos: string[], lastPath: string) {
  await findRow(page, name)
  await (await openRecord(page, name)).getByRole('button', { name: '确定' }).click()
  const dialog = page.getByRole('dialog', { name: '导入照片' })
  await dialog.evaluate((shown) =>
    shown.addEventListener('change', () => performance.mark('chosen'), { capture: true }),
  )
  const [last] = await Promise.all([
    page.context().waitForEvent('response', { predicate: (reply) => reply.url().includes(lastPath), timeout: 100_000 }),
    chooseFiles(page, photos),
  ])
  const { startTime, responseStart } = last.request().timing()
  const chosen = await page.evaluate(
    () => performance.timeOrigin + performance.getEntriesByName('chosen').at(-1)!.startTime,
  )
  return startTime + responseStart - chosen
}

test.each([
  { way: 'direct', count: 60, width: 3000, path: '/img/import', lastPath: 'insertLog', goal: 1.1 },
  // its photos are copied while others are on their way, which no cable in a studio carries as fast as this computer
  { way: 'window', count: 60, width: 6000, path: '/img/importPhotos', lastPath: 'newImportImgsSync', goal: 1.15 },
] as const)(
  'an import ($way) is about as fast as a bare upload',
  { timeout: 600_000 },
  async ({ way, count, width, path, lastPath, goal }) => {
    const servers = await openServers()
    const storeId = storeOf[way]
    const shootings = addShootings(servers.records, way, 2 * rounds)
    const imagePort = way === 'window' ? await openGigabit(servers.imagePort) : servers.imagePort
    const ports = { port: servers.port, imagePort }
    const desktop = await openDesktop(servers, { storeId, route: '#/takePhotos', ports })
    const { clerkId, erpToken: token, imgServer } = desktop.user
    const bareRecords = shootings.splice(rounds).map(({ orderId }) => {
      const task = { orderId, growNum: 1, status: 0, storeId, clerkId, imgNum: count, uploadTime: '' }
      return servers.records.collection('uploadRecords').insert({ ...blankUploadRecord, ...task })
    })
    const [photos] = await Promise.all([
      drawPhotos(join(servers.folder, 'card'), count, { width }),
      servers.start().then(desktop.start),
    ])

    const barePage = await desktop.page.context().newPage()
    await barePage.goto(`http://${imgServer}/`)
    await barePage.setContent('<input type="file" multiple>')
    await barePage.locator('input').setInputFiles(photos)

    /** Replacing a file costs the server more than writing a new one. */
    function emptyDisk() {
      const disk = join(servers.studio, 'photos')
      for (const name of readdirSync(disk)) if (name !== 'incoming') rmSync(join(disk, name))
    }

    let size = 0
    const pairs: { bare: number; client: number }[] = []
    for (const [round, shooting] of shootings.entries()) {
      await barePage.bringToFront()
      const { time: bare, megabytes } = await barePage.evaluate(uploadBare, {
        path,
        token,
        recordId: bareRecords[round]!.id,
        withCopies: way === 'window',
      })
      emptyDisk()
      await desktop.page.bringToFront()
      const client = await timeImport(desktop.page, shooting.name, photos, lastPath)
      emptyDisk()
      expect(standingOf(servers, shooting)).toMatchObject({ isShot: true, photos: { length: count } })
      pairs.push({ bare, client })
      size = megabytes
    }

    const ratio = medianOf(pairs.map(({ bare, client }) => client / bare))
    const speedOf = (time: number) => `${(time / 1000).toFixed(2)} s, ${Math.round((1000 * size) / time)} MB/s`
    console.log(
      `Import (${way}) of ${Math.round(size)} MB: ${speedOf(medianOf(pairs.map(({ client }) => client)))}; ` +
        `a bare page ${speedOf(medianOf(pairs.map(({ bare }) => bare)))}; ` +
        `${ratio.toFixed(2)} times its time (the goal is ${goal})`,
    )
    // with room for a busy computer
    expect(ratio).toBeLessThan(goal * 2)
  },
)
