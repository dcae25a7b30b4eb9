import { expect, onTestFinished, test, vi } from 'vitest'
import {
  failedCount,
  failedImport,
  handedFiles,
  runningImports,
  stopAnswer,
  stopRequest,
  type ImportStage,
} from '@/common/imports/imports'
import { mediaOf } from '@test/imageServer'
import { orderRowsOf } from '@test/orders'
import { press } from '@test/page'
import { openScreen, openStudio } from '@test/screen'
import { planImport, registerBatch, type ImportedRow, type Recorded } from '../imports/batch/importBatch'
import { unfinishedImports } from '../imports/batch/unfinishedImports'
import { putHandOver, queueOf, removeHandOver } from '../imports/sending/windowKeys'
import type { FilmResult, StageResult } from '../stage-record/stageRecord'
import { queuePatience } from './importQueue'
import ImportWindow from './ImportWindow.vue'

const ring = (key: string) =>
  window.dispatchEvent(new StorageEvent('storage', { key, newValue: localStorage[key], storageArea: localStorage }))
const shown = () => [...document.querySelectorAll('article strong')].map((state) => state.textContent)
const eventually = <Value>(read: () => Value) => expect.poll(read, { timeout: 10_000 })

/** The files are raw ones, of which no copies are made; one that is called a JPEG is none. */
function openDesk() {
  const studio = openStudio({ keepsKeys: true })
  const { records, user } = studio
  onTestFinished(async () => {
    const left = unfinishedImports(user)
    await Promise.all((await left.all()).map(left.remove))
  })
  const gone = new Set<string>()
  function fileAt(path: string) {
    const file = new File([path], path)
    const vanished = { arrayBuffer: () => Promise.reject(new Error('gone')) }
    return gone.has(path) ? Object.assign(file, { slice: () => vanished }) : file
  }
  vi.stubGlobal('desktopHost', { filesOf: async (paths: string[]) => paths.map(fileAt) })
  const rows = orderRowsOf(studio).filter((row) => row.storeId === 1 && row.photographerStatus === '0')

  const result = { photographerStatus: '1', remark: '外景改在湖边' } as StageResult
  async function handOver(
    names: string[],
    row: ImportedRow = rows[0]!,
    stage: ImportStage = 'takePhotos',
    recorded: Recorded = { media: 'photos', result, arranged: {} },
  ) {
    const saved = await registerBatch(planImport(stage, 'window', row, recorded), names.length)
    if (!saved.ok) throw new Error(saved.msg)
    const isQueued = () =>
      queueOf(stage, user)
        .get()
        ?.some(({ uploadRecordId }) => uploadRecordId === saved.data.id)
    return {
      id: saved.data.id,
      async ring() {
        const files = names.map((name) => ({ path: `/card/${name}`, name, type: '', time: 0 }))
        putHandOver(saved.data, files)
        ring(handedFiles[stage].key)
        ring(handedFiles[stage].key)
        await eventually(isQueued).toBe(true)
        removeHandOver(stage)
      },
    }
  }
  return {
    ...studio,
    rows,
    gone,
    handOver,
    importNow: async (names: string[]) => (await handOver(names)).ring(),
    /** What the studio has of the first row. */
    outcome: () => ({
      photos: mediaOf(records, rows[0]!, 0).photos.map(({ imgName }) => imgName),
      status: orderRowsOf(studio).find(({ arrangeId }) => arrangeId === rows[0]!.arrangeId)!.photographerStatus,
      log: records
        .collection('operationLog')
        .where({ orderId: rows[0]!.orderId, actionId: 15 })
        .map(({ content }) => content),
    }),
  }
}

const names = ['a.CR2', 'b.CR2', 'c.CR2']
const whole = { photos: names, status: '1', log: ['导入原片3张'] }

test('a batch goes file by file, and the shooting is done only with its sync', async () => {
  const { importNow, outcome, hold, sent, user } = openDesk()
  await openScreen(ImportWindow)
  const [first, last] = [hold('importPhotos'), hold('newImportImgsSync')]
  await importNow(names)
  await eventually(() => sent('importPhotos').length).toBe(1)
  expect([outcome().status, runningImports(user), shown()]).toEqual(['0', 1, ['导入中']])
  await first()
  await eventually(() => sent('newImportImgsSync').length).toBe(1)
  expect(shown()).toEqual(['导入中'])
  await last()

  await eventually(shown).toEqual(['导入成功'])
  expect([outcome(), sent('importPhotos').length, runningImports(user)]).toEqual([whole, 3, 0])
  expect(await unfinishedImports(user).all()).toEqual([])
})

type Desk = ReturnType<typeof openDesk>
test.each<[string, (desk: Desk) => () => unknown, string]>([
  ['a refusal', ({ refuse }) => refuse('importPhotos', '磁盘已满'), '磁盘已满'],
  [
    'an error of the server',
    ({ answer }) => answer('importPhotos', { code: 500, msg: '内部错误' }),
    '服务器只收到0个文件',
  ],
  [
    'an answer in no known form',
    ({ answer }) => answer('importPhotos', () => new Response('ok')),
    '服务器只收到0个文件',
  ],
  ['a broken connection', ({ cutOff }) => cutOff('importPhotos'), '网络异常'],
  ['a sync without an answer', ({ cutOff }) => cutOff('newImportImgsSync'), '网络异常'],
  ['a server that keeps nothing', ({ answer }) => answer('importPhotos', { code: 1 }), '服务器只收到0个文件'],
  ['a card that was pulled', ({ gone }) => gone.add('/card/b.CR2').clear.bind(gone), '文件 b.CR2 无法读取'],
])('%s fails the batch, and its retry brings every file once', async (_, breakIt, problem) => {
  const desk = openDesk()
  const mend = breakIt(desk)
  await openScreen(ImportWindow)
  await desk.importNow(names)
  await eventually(shown).toEqual(['导入失败'])
  await eventually(() => desk.sent('updateUploadRecordStatus')).toMatchObject([{ importStatus: 4 }])
  expect(document.body.textContent).toContain(problem)
  expect([desk.outcome().status, desk.outcome().log, failedCount(desk.user).get()]).toEqual(['0', [], 1])

  mend()
  await press('全部重试')
  await eventually(shown).toEqual(['导入成功'])
  expect([desk.outcome(), failedCount(desk.user).get()]).toEqual([whole, undefined])
})

test.each([
  ['importPhotos', 4],
  ['newImportImgsSync', 3],
])('a page that dies during %s is followed by one that finishes the batch', async (path, forms) => {
  const { importNow, outcome, hold, sent, user } = openDesk()
  const { close } = await openScreen(ImportWindow)
  hold(path)
  await importNow(names)
  await eventually(() => sent(path).length).toBe(1)
  close()
  queueOf('takePhotos', user).remove()

  await openScreen(ImportWindow)
  await eventually(shown).toEqual(['导入成功'])
  expect([outcome(), sent('importPhotos').length, sent('newImportImgsSync').length]).toEqual([whole, forms, 1])
})

test.each<[string, ImportStage, 'photographerClerks' | 'beginnerClerks']>([
  ['shooting', 'takePhotos', 'photographerClerks'],
  ['retouching', 'retouching', 'beginnerClerks'],
])(
  'what is imported of a %s counts for whom the record names in place of whoever was arranged',
  async (_, stage, list) => {
    const { handOver, rows, records, sent } = openDesk()
    const [arranged, named] = records.collection('clerks').where({ storeId: 1 })
    const entry = ({ id, name }: { id: number; name: string }) => ({ clerkId: id, clerkName: name, storeId: 1 })
    const row = rows[0]!
    const spot = records.collection('arrangements').find(row.photoId)!
    records.collection('arrangements').patch(spot.id, { photographerClerks: [entry(arranged!)] })
    const round = records.collection('rounds').find(row.arrangeId)!
    const beginner = { ...round.stages.beginner, clerks: [entry(arranged!)] }
    records.collection('rounds').patch(round.id, { stages: { ...round.stages, beginner } })

    await openScreen(ImportWindow)
    const result = { photoId: spot.id, scenicName: spot.scenicName, [list]: [entry(named!)] } as unknown as StageResult
    const recorded = { media: 'photos', result, arranged: { [list]: [entry(arranged!)] } } as const
    await (await handOver(['a.CR2'], row, stage, recorded)).ring()
    await eventually(shown).toEqual(['导入成功'])
    const [synced] = sent<Record<string, { clerkId: number }[]>>('newImportImgsSync')
    expect(synced![list]!.map(({ clerkId }) => clerkId)).toEqual([named!.id])
    expect(synced).not.toHaveProperty('arranged')
  },
)

test.each([
  ['counts', undefined],
  ['tells no count', { code: 1, data: {} }],
])('after a refused sync a server that %s gets no file again', async (_, counts) => {
  const { importNow, refuse, answer, sent, outcome } = openDesk()
  if (counts) answer('getImportProcess', counts)
  const mend = refuse('newImportImgsSync', '服务维护中')
  await openScreen(ImportWindow)
  await importNow(names)
  await eventually(shown).toEqual(['导入失败'])
  mend()
  await press('全部重试')
  await eventually(shown).toEqual(['导入成功'])
  expect([sent('importPhotos').length, outcome()]).toEqual([3, whole])
})

test('films that the server is still counting are waited for', async () => {
  const { handOver, rows, answer, sent } = openDesk()
  let finishNum = 0
  answer('video/import', { code: 1 })
  answer('getImportProcess', () => Response.json({ code: 1, data: { imgNum: 1, finishNum, errorNum: 0 } }))
  await openScreen(ImportWindow)
  const film = { media: 'videos', result: { mvStatus: '1' } as FilmResult, arranged: {} } as const
  await (await handOver(['花絮.mp4'], rows[0], 'takePhotos', film)).ring()
  await eventually(() => sent('getImportProcess').length).toBeGreaterThan(1)
  expect(shown()).toEqual(['导入中'])
  finishNum = 1
  await eventually(shown).toEqual(['导入成功'])
})

test('a file that the server refuses leaves the shooting open, and its reason can be asked for', async () => {
  const { handOver, outcome } = openDesk()
  await openScreen(ImportWindow)
  const batch = await handOver(['a.CR2', 'broken.jpg'])
  await batch.ring()
  await eventually(shown).toEqual(['导入失败'])
  expect(outcome()).toEqual({ photos: ['a.CR2'], status: '0', log: ['导入原片1张'] })
  expect(document.body.textContent).not.toContain('重试')
  await press('失败原因')
  expect(failedImport.get()).toBe(String(batch.id))
})

test('a full server is waited for, but by a pinned batch; each batch brings the result as it was typed', async () => {
  const { handOver, answer, sent, outcome } = openDesk()
  const usual = queuePatience.admission
  queuePatience.admission = 20
  onTestFinished(() => void (queuePatience.admission = usual))
  const load = (count: number, ...ids: number[]) =>
    answer('getStoreImportingCount', { code: 1, data: { count, topRecords: ids.map((id) => ({ id })) } })
  load(5, -1, -2)
  await openScreen(ImportWindow)
  const [first, second] = [await handOver(['a.CR2']), await handOver(['b.CR2'])]
  await first.ring()
  await second.ring()
  await eventually(() => sent('getStoreImportingCount').length).toBeGreaterThan(2)
  expect(shown()).toEqual(['等待导入', '等待导入'])

  load(9, second.id)
  await eventually(shown).toEqual(['等待导入', '导入成功'])
  expect(outcome()).toMatchObject({ photos: ['b.CR2'], status: '1' })
  load(4, -1, -2)
  await eventually(shown).toEqual(['导入成功', '导入成功'])
  expect(outcome().status).toBe('1')
})

test('with nobody there to end the wait, a service that falls silent is asked again', async () => {
  const { handOver, hold } = openDesk()
  await openScreen(ImportWindow)
  const release = hold('getStoreImportingCount')
  const wait = window.setTimeout
  const hurry = (run: () => void, time?: number) => wait(run, time === 30_000 ? 100 : time)
  vi.spyOn(globalThis, 'setTimeout').mockImplementation(hurry as unknown as typeof setTimeout)
  onTestFinished(() => void vi.restoreAllMocks())
  await (await handOver(['a.CR2'])).ring()
  await eventually(shown).toEqual(['导入成功'])
  await release()
})

test('a stop fails the running batch before it is answered, and sends nothing of the next', async () => {
  const { importNow, handOver, rows, hold, sent, user } = openDesk()
  await openScreen(ImportWindow)
  hold('importPhotos')
  await importNow(names)
  await (await handOver(['d.CR2'], rows[1])).ring()
  await eventually(() => sent('importPhotos').length).toBe(1)

  stopRequest.set(1)
  ring(stopRequest.key)
  await eventually(() => stopAnswer.get()).toBe(1)
  expect([shown(), runningImports(user), stopRequest.get()]).toEqual([['等待导入', '导入失败'], 0, undefined])
  expect(sent('importPhotos')).toHaveLength(1)
})
