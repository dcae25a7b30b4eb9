import { readFileSync, truncateSync } from 'node:fs'
import { Readable } from 'node:stream'
import sharp from 'sharp'
import { expect, test } from 'vitest'
import { cloudStates, photoStages } from '../../facts/photos'
import { askStudio } from '../../test/askStudio'
import { upgradeInProcess } from '../../test/socket'
import { createPeers } from '../app'
import { roundOf } from '../common/orders/records'
import { mediaOf, photoFigures } from '../common/stages/photoFigures'
import { cleared } from '../common/stages/records'
import { colleague } from '../customers/demoPeople'
import { ok, type Call } from '../kernel/endpoint'
import { applyResult } from '../stages/applyResult'
import { photoRow, videoRow } from '../stages/mediaRows'
import { demoRounds } from '../stages/seed'
import { storePhoto } from './storePhoto'
import { addUploadRecord, advanceTasks, finishImport } from './tasks'
import { withForm } from './withForm'

const { shooting, beginner } = photoStages
const jpeg = (background: string) =>
  sharp({ create: { width: 900, height: 600, channels: 3, background } })
    .jpeg()
    .toBuffer()

function openServer() {
  const peers = createPeers({ signingText: '', imageServer: 'image.test', upgradeWebSocket: upgradeInProcess })
  const { collection } = peers.records
  const clerk = collection('clerks').where({ storeId: 1 })[0]
  const store = collection('stores').find(1)
  const call = { collection, clerk, store, services: peers.services } as Call
  const round = demoRounds(call).withRawFiles
  const key = { orderId: round.orderId, growNum: round.growNum }

  async function receive(status: number, files: [name: string, bytes: Buffer][]) {
    const task = addUploadRecord(call, { ...key, status, imgNum: files.length })
    const send = async () => {
      for (const [name, bytes] of files)
        await storePhoto(call, task, await call.services.disk.receive(name, Readable.from([bytes])))
      return collection('uploadRecords').find(task.id)!
    }
    return { task: await send(), sendAgain: send }
  }
  const named = (status: number, name: string) =>
    mediaOf(call, key, status).photos.filter(({ imgName }) => imgName === name)
  const get = (address: string, headers = {}) =>
    peers.imageServerApp.request(encodeURI(address).replace('#', '%23'), { headers })
  return { ...peers, call, key, receive, named, get }
}

test('a file counts once for its import and comes once, whatever becomes of its photo; damage is a failure', async () => {
  const { call, receive, named } = openServer()
  const red = await jpeg('red')
  const film = readFileSync('peers/demo-files/film.mp4')
  for (const status of [shooting, beginner]) {
    const { sendAgain } = await receive(status, [
      ['a.jpg', red],
      ['film.mp4', film],
      ['b.jpg', Buffer.from('no picture')],
      ['torn.jpg', red.subarray(0, -200)],
      ['torn.mp4', film.subarray(0, -200)],
      ['empty.CR2', Buffer.alloc(0)],
    ])
    call.collection('photos').remove(named(status, 'a.jpg')[0]!.id)
    const errors = ['b.jpg', 'torn.jpg', 'torn.mp4', 'empty.CR2'].map((filePath) => ({ filePath }))
    expect(await sendAgain()).toMatchObject({ finishNum: 6, successNum: 2, errors })
    expect(named(status, 'a.jpg')).toEqual([])
    await receive(status, [['a.jpg', red]])
    expect(named(status, 'a.jpg'), 'chosen anew').toHaveLength(1)
  }
})

test('a film of more than 800 MB is a failure', async () => {
  const { disk } = openServer().call.services
  const film = await disk.receive('film.mp4', Readable.from([readFileSync('peers/demo-files/film.mp4')]))
  expect(await disk.faultOf(film)).toBeUndefined()
  truncateSync(film.path, 800 * 1024 ** 2 + 1)
  expect(await disk.faultOf(film)).toContain('800MB')
  disk.drop(film)
})

test('photos are served whole and scaled, films in ranges, and in the cloud only after their push', async () => {
  const { app, call, key, receive, named, get } = openServer()
  const bytes = await jpeg('red')
  const { task } = await receive(beginner, [['宝宝 #1.jpg', bytes]])
  const row = () => photoRow(call, named(beginner, '宝宝 #1.jpg')[0]!)
  const sizeOf = async (reply: Response) => (await sharp(await reply.arrayBuffer()).metadata()).width
  expect(Buffer.from(await (await get(row().offlineImg)).arrayBuffer())).toEqual(bytes)
  expect(await sizeOf(await get(row().offlineThumbnail2))).toBe(300)
  const { photos, videos } = mediaOf(call, key, shooting)
  expect(await sizeOf(await get(photoRow(call, photos[0]!).offlineThumbnail))).toBeGreaterThan(1000)
  expect((await get(videoRow(call, videos[0]!).offlineUrl, { range: 'bytes=0-9' })).status).toBe(206)

  finishImport(call, task.id)
  advanceTasks(call)
  expect([photoFigures(call, key, beginner).pushYunStatus, row().imgUrl]).toEqual([cloudStates.pushing, ''])
  advanceTasks(call, Date.now() + 15_000)
  expect(photoFigures(call, key, beginner).pushYunStatus).toBe(cloudStates.pushed)
  expect(await sizeOf(await app.request(row().thumbnailUrl2))).toBe(300)
})

test('a clean-up leaves another store its copy', async () => {
  const { call, key, get } = openServer()
  const { id } = mediaOf(call, key, shooting).photos[0]!
  const photo = call.collection('photos').patch(id, { isDel: cleared, syncStoreIds: [2] })!
  const there = photoRow({ ...call, store: call.collection('stores').find(2)! }, photo)
  expect(photoRow(call, photo)).toMatchObject({ isDel: cleared, offlineImg: '' })
  expect([there.isDel, there.isSync, (await get(there.offlineThumbnail2)).status]).toEqual([0, 1, 200])
})

test('a form is used only when all of it has arrived', async () => {
  const { call } = openServer()
  const headers = { 'content-type': 'multipart/form-data; boundary=x' }
  const part = (name: string) => `--x\r\nContent-Disposition: form-data; name=${name}\r\n\r\n12\r\n`
  const whole = `${part('"id"')}${part('"files"; filename="宝宝.jpg"')}--x--\r\n`
  const send = (body: string) =>
    withForm({ ...call, request: new Request('http://image.test', { method: 'POST', headers, body }) }, ok)
  expect(await send(whole)).toMatchObject({ ok: true, data: { fields: { id: '12' }, files: [{ name: '宝宝.jpg' }] } })
  expect(await send(whole.slice(0, -10))).toMatchObject({ ok: false })
})

test('a result sent twice is written once, and leaves the staff that it does not name', () => {
  const { call, key } = openServer()
  const { clerks } = roundOf(call, key)!.stages.beginner
  const result = { ...key, status: '1', beginnerStatus: '1', remark: '肤色偏暖' }
  applyResult(call, result)
  const stage = roundOf(call, key)!.stages.beginner
  expect(stage).toMatchObject({ status: 1, clerks, finished: expect.stringMatching(/^\d{4}/) })
  applyResult(call, result)
  expect(roundOf(call, key)!.stages.beginner).toEqual(stage)
  expect(call.collection('stageRemarks').where({ ...key, content: '肤色偏暖' })).toMatchObject([{ status: '2' }])
})

test('only those who import a stage record its result', async () => {
  const { records, ask } = askStudio()
  const { orderId, growNum } = demoRounds(records).withRawFiles
  const result = { orderId, growNum, status: '1', beginnerStatus: '1' }
  for (const [role, status] of [
    ['前台', expect.toBeOneOf([0, 2])],
    ['初修师', 1],
  ] as const) {
    await ask(colleague(records, 1, role).clerkId, 'post /erpApi/imgServer/updateOrderArrange', result)
    expect(roundOf(records, result)!.stages.beginner.status).toEqual(status)
  }
})
