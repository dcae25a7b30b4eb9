import { basename, join } from 'node:path'
import { setTimeout as sleep } from 'node:timers/promises'
import { expect } from 'vitest'
/*
 * Imports that are struck: the browser, the host or the servers are killed, or the connection is cut. What has died is
 * started again, and the user does what the client asks for and nothing else.
 */
import { taskStates, taskTypes } from '../../facts/photos'
import { importFiles } from '../importSteps'
import { drawPhotos } from './cameraCard'
import { openDesktop, openServers } from './programs'
import {
  addShootings,
  digestOf,
  findRow,
  standingOf,
  storedPhotos,
  storeOf,
  type Shooting,
  type Way,
} from './shootings'
import { openWire, type Moment } from './wire'

export type Victim = 'browser' | 'importWindow' | 'host' | 'servers' | 'connection'
export type Blow = [victim: Victim, path: string, at: Moment['at'], nth?: number]

export type Rig = Awaited<ReturnType<typeof openRig>>

/** A store that imports in this way, with its shooting list open, so many shootings on it, and a card of photos. */
export async function openRig(way: Way, shootingCount: number, photoCount = 60) {
  const servers = await openServers()
  const shootings = addShootings(servers.records, way, shootingCount)
  const wire = await openWire(servers)
  const desktop = await openDesktop(servers, { storeId: storeOf[way], route: '#/takePhotos', ports: wire })
  const [photos] = await Promise.all([
    drawPhotos(join(servers.folder, '存储卡'), photoCount, { width: 450 }),
    servers.start(),
  ])
  await desktop.start()

  const victims: Record<Victim, { strike: () => unknown; revive: () => unknown }> = {
    browser: { strike: desktop.killBrowser, revive: desktop.start },
    importWindow: { strike: desktop.crashImportWindow, revive: desktop.start },
    host: { strike: desktop.killHost, revive: desktop.start },
    servers: { strike: servers.kill, revive: servers.start },
    connection: { strike: wire.cut, revive: () => sleep(200).then(wire.mend) },
  }

  return {
    way,
    servers,
    wire,
    desktop,
    shootings,
    photos,
    victims,
    async importPhotos(shooting: Shooting) {
      await findRow(desktop.page, shooting.name)
      await importFiles(desktop.page, shooting.name, photos)
    },

    /** The log names no photos before all of them have arrived; the import window brings the stage's result with the last. */
    expectNothingEarly(shooting: Shooting) {
      const { isShot, log, photos: arrived } = standingOf(servers, shooting)
      if ((isShot && way === 'window') || log.length)
        expect(arrived.length, 'photos of a shooting that counts as imported').toBe(photoCount)
    },

    /** Every photo once with its bytes, the stage done, one entry in the log, and no import that seems to run on. */
    async expectWhole(shooting: Shooting) {
      expect(storedPhotos(servers, shooting)).toEqual(photos.map((path) => `${basename(path)} ${digestOf(path)}`))
      expect(standingOf(servers, shooting)).toMatchObject({ isShot: true, log: [`导入原片${photoCount}张`] })
      const running = () =>
        standingOf(servers, shooting).tasks.filter(
          ({ type, importStatus }) => type === taskTypes.import && importStatus === taskStates.running,
        )
      await expect.poll(running).toEqual([])
    },
  }
}

/** Does what the client asks of the user, if it asks for anything. */
async function followAdvice({ desktop, importPhotos }: Rig, shooting: Shooting) {
  const { page, importWindow } = desktop
  const buttons = [
    page.locator('.el-message-box', { hasText: '上传失败' }).getByRole('button', { name: '重新上传' }),
    page.locator('.el-message-box', { hasText: /导入完成|连上后会自动完成导入/ }).getByRole('button', { name: '确定' }),
    page.getByRole('dialog', { name: '导入照片' }).getByRole('button', { name: '重试' }),
    ...(importWindow ? [importWindow.getByRole('button', { name: '重试', exact: true })] : []),
  ]
  for (const button of buttons) {
    if (!(await button.isVisible())) continue
    const pressed = (await button.elementHandle())!
    await pressed.dispatchEvent('click')
    await pressed.waitForElementState('hidden')
  }
  const notice = page.locator('.el-notification', { hasText: `${shooting.name} 的导入没有完成` }).first()
  if (await notice.isVisible()) {
    const read = (await notice.elementHandle())!
    await importPhotos(shooting)
    await read.waitForElementState('hidden')
  }
}

/** Nothing is written down any more: no later start would take an import up, or call it failed. */
const isAtRest = ({ desktop: { page, user } }: Rig) =>
  page.evaluate(async (name) => {
    const result = <Value>(request: IDBRequest<Value>) =>
      new Promise<Value>((done) => (request.onsuccess = () => done(request.result)))
    if (!(await indexedDB.databases()).some((known) => known.name === name)) return true
    const database = await result(indexedDB.open(name))
    const count = await result(database.transaction('documents').objectStore('documents').count())
    database.close()
    return count === 0 && !document.querySelector('.el-message-box, .el-dialog')?.checkVisibility()
  }, `importDataBatchDb_${user.storeId}-${user.clerkId}`)

/** Imports the photos of a shooting under these blows, one after the other, and to its end. */
export async function importUnder(rig: Rig, shooting: Shooting, blows: Blow[]) {
  const { wire, victims, servers } = rig
  let revive: () => unknown = () => {}
  let isBegun = false

  async function workUntil(what: string, isReached: () => boolean | Promise<boolean>) {
    for (const start = Date.now(); !(await isReached()); await sleep(50)) {
      // a busy computer may take as long as it likes, while files move
      if (Date.now() - Math.max(start, wire.lastFormAt) > 60_000)
        throw new Error(`${shooting.name} stands still before ${what}`)
      rig.expectNothingEarly(shooting)
      const step = isBegun ? followAdvice(rig, shooting) : rig.importPhotos(shooting)
      isBegun = true
      // the blow may fall while the user's hand is still on the mouse
      await step.catch(async (error: unknown) => {
        if (!(await isReached())) throw error
      })
    }
  }

  for (const [victim, path, at, nth] of blows) {
    let struck: Promise<void> | undefined
    wire.at({ path, at, nth }, () => (struck = (async () => void (await victims[victim].strike()))()))
    await revive()
    await workUntil(`${path} (${nth ?? 1}) at ${at}`, () => struck !== undefined)
    await struck
    rig.expectNothingEarly(shooting)
    revive = victims[victim].revive
    // the client died before it said that it imports, with the dialog still open: the user begins anew
    if (path.endsWith('saveUploadRecord') && (victim === 'browser' || victim === 'host')) isBegun = false
  }
  await revive()
  await workUntil('its end', async () => standingOf(servers, shooting).isShot && isAtRest(rig))
  await rig.expectWhole(shooting)
}

/** Each list of blows falls on the import of one shooting. */
export async function strikeImports(way: Way, imports: Blow[][]) {
  const rig = await openRig(way, imports.length)
  for (const [turn, blows] of imports.entries()) await importUnder(rig, rig.shootings[turn]!, blows)
  // nor has a later start sent or logged an earlier import again
  for (const shooting of rig.shootings) await rig.expectWhole(shooting)
}
