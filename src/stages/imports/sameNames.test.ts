import { readFileSync } from 'node:fs'
import sharp from 'sharp'
import { expect, test, vi } from 'vitest'
import { archive, openImportStudio } from '@test/importing'
import { sendFiles } from '../import-window/sendFiles'
import { loadQuestions, sendAnswers } from '../namesakes/namesakes.api'
import type { StageResult } from '../stage-record/stageRecord'
import { stages } from '../stages'
import { planImport, registerAddresses, registerBatch, type ImportBatch } from './batch/importBatch'
import { unfinishedImports } from './batch/unfinishedImports'
import { describe as written, named, type ChosenFile, type ImportWay } from './choice/fileRules'
import { sendDirectly } from './sending/sendDirectly'
import { sendToCloud } from './sending/sendToCloud'

type Camera = 'first' | 'second' | 'none'

/** What a camera has written, and a look that tells the versions of a photo apart. */
async function bytesOf(camera: Camera, look: string) {
  const picture = sharp({ create: { width: 8, height: 8, channels: 3, background: look } }).jpeg()
  const exif = {
    IFD0: { Model: 'Canon EOS R5' },
    IFD2: { DateTimeOriginal: '2026:12:26 10:20:30', BodySerialNumber: camera === 'first' ? '0123' : '0456' },
  }
  return (camera === 'none' ? picture : picture.withExif(exif)).toBuffer()
}

interface Sent {
  path: string
  camera?: Camera
  look?: string
}

async function openDesk(stage: 'exquisiteRepair' | 'takePhotos', way: ImportWay | 'archive') {
  const status = stage === 'takePhotos' ? 1 : 10
  const studio = openImportStudio({
    status,
    hasImageServer: way !== 'cloud',
    beyond: ['picture/getNamesakes data(*)', 'picture/settleNamesakes'],
  })
  const { records, services, app, user, row } = studio
  const { photoStage } = stages[stage]
  const place = { orderId: row().orderId, growNum: 1, status: photoStage }
  const watching = { signal: new AbortController().signal, onSent() {}, onCounted() {}, onProgress() {} }

  const onDisk = new Map<string, File>()
  vi.stubGlobal('desktopHost', {
    copyPhoto: async () => ({ sample: '', thumbnail: '' }),
    removeFile: async () => {},
    filesOf: async (paths: string[]) => paths.map((path) => onDisk.get(path) ?? new File([], '')),
  })
  async function sendByWindow(batch: ImportBatch, files: ChosenFile[]) {
    const described = files.map((file, index) => written(file, `${batch.id} ${index}`, 0))
    described.forEach(({ path }, index) => onDisk.set(path, files[index]!.file))
    await unfinishedImports(user).add(batch, described, {})
    expect(await sendFiles(batch, watching)).toBeUndefined()
    await unfinishedImports(user).remove(batch)
  }

  async function bring(sent: Sent[]) {
    const photos = await Promise.all(
      sent.map(async ({ path, camera = 'first', look = 'red' }) => ({ path, bytes: await bytesOf(camera, look) })),
    )
    const loose = photos.map(({ path, bytes }) => {
      const name = path.split('/').at(-1)!
      return { file: new File([bytes], name, { type: 'image/jpeg' }), relativePath: name === path ? '' : path }
    })
    // an archive names the folder of what lies loose in it
    const folder = /^(.*)\//.exec(sent[0]!.path)?.[1] ?? '精修'
    const packed = way === 'archive' && [{ file: await archive(`${folder}.zip`, photos), relativePath: '' }]
    const files = named(packed || loose)
    const result = { refinerStatus: '2' } as StageResult
    const plan = planImport(stage, way === 'archive' ? 'direct' : way, row(), { media: 'photos', result, arranged: {} })
    const registered = await registerBatch(plan, files.length)
    if (!registered.ok) throw new Error(registered.msg)
    const batch = registered.data
    if (way === 'window') await sendByWindow(batch, files)
    else if (way === 'cloud') {
      const step = await sendToCloud(batch, files, watching)
      if (step.step === 'uploaded') await registerAddresses(batch, step.addresses, step.paths)
    } else await sendDirectly(batch, files, watching)
    const { finishNum, imgNum, errors } = records.collection('uploadRecords').find(batch.id)!
    expect([finishNum, errors]).toEqual([imgNum, []])
  }

  /** Read from what the studio's disks hold. */
  const lookOf = async (bytes: Buffer) => {
    const [red, green, blue] = await sharp(bytes).raw().toBuffer()
    const shares = { red: red!, lime: green!, blue: blue! }
    return Object.entries(shares).toSorted(([, one], [, other]) => other - one)[0]![0]
  }
  const stored = () =>
    Promise.all(
      studio.media(photoStage).photos.map(async ({ imgName, file, cloudUrl }) => {
        const bytes = file
          ? readFileSync((await services.disk.pathOf(file))!)
          : Buffer.from(await (await app.request(cloudUrl)).arrayBuffer())
        return `${imgName} ${await lookOf(bytes)}`
      }),
    )
  return { ...studio, place, bring, stored }
}

const twice = (first: Sent, second: Sent) => [[first], [second]]
const cases: [string, Sent[][], string[], questions: number][] = [
  [
    'two cameras',
    twice({ path: '精修/IMG_1.jpg' }, { path: '精修/IMG_1.jpg', camera: 'second', look: 'blue' }),
    ['IMG_1.jpg red', 'IMG_1(2).jpg blue'],
    0,
  ],
  ['the same photo again', twice({ path: '精修/IMG_1.jpg' }, { path: 'IMG_1.jpg' }), ['IMG_1.jpg red'], 0],
  [
    'its correction from the same folder',
    twice({ path: '精修/IMG_1.jpg' }, { path: '精修/IMG_1.jpg', look: 'blue' }),
    ['IMG_1.jpg blue'],
    0,
  ],
  [
    'its correction as a loose file in another case',
    twice({ path: '精修/IMG_1.JPG' }, { path: 'img_1.jpg', look: 'blue' }),
    ['IMG_1.JPG blue'],
    0,
  ],
  [
    'one shot for two products',
    twice({ path: '相册/IMG_1.jpg' }, { path: '摆台/IMG_1.jpg', look: 'blue' }),
    ['IMG_1.jpg red', 'IMG_1.jpg blue'],
    1,
  ],
  [
    'no word of a camera',
    twice({ path: '精修/1.jpg', camera: 'none' }, { path: '精修/1.JPG', camera: 'none', look: 'blue' }),
    ['1.jpg red', '1(2).JPG blue'],
    1,
  ],
]
const ways = ['direct', 'window', 'cloud', 'archive'] as const

test.each(ways.flatMap((way) => cases.map(([about, ...rest]) => [way, about, ...rest] as const)))(
  '%s, %s: nothing is lost, and only what is certain replaces',
  async (way, _, imports, expected, questions) => {
    for (const order of ['one after the other', 'at once'] as const) {
      const { place, bring, stored } = await openDesk('exquisiteRepair', way)
      if (order === 'at once') await Promise.all(imports.map(bring))
      else for (const files of imports) await bring(files)
      const asked = await loadQuestions(place)
      if (order === 'one after the other') expect(await stored()).toEqual(expected)
      else expect(await stored()).toHaveLength(expected.length)
      expect(asked).toMatchObject({ ok: true, data: { length: questions } })
    }
  },
)

test('an original is never replaced by itself; staff say what a namesake is, as long as they see what is there', async () => {
  const { place, bring, stored, records, media } = await openDesk('takePhotos', 'direct')
  await bring([{ path: '100CANON/IMG_1.jpg' }])
  const [original] = media(0).photos
  records.collection('photos').patch(original!.id, { remark: '主图' })
  await bring([{ path: '100CANON/IMG_1.jpg', look: 'blue' }])
  await bring([{ path: '100CANON/IMG_1.jpg', camera: 'none', look: 'lime' }])
  expect(await stored()).toEqual(['IMG_1.jpg red', 'IMG_1(2).jpg blue', 'IMG_1(3).jpg lime'])

  const asked = await loadQuestions(place)
  const [first, second] = asked.ok ? asked.data : []
  expect(first).toMatchObject({
    newer: { takenAt: '2026-12-26 10:20:30', camera: 'Canon EOS R5 0456'.replace('0456', '0123') },
    earlier: [{ id: original!.id }],
  })
  const corrects = { newer: first!.newer, corrected: first!.earlier[0] }
  expect(await sendAnswers(place, [corrects, { newer: second!.newer, corrected: first!.earlier[0] }])).toMatchObject({
    ok: true,
  })
  expect(await stored()).toEqual(['IMG_1.jpg blue', 'IMG_1(3).jpg lime'])
  expect(media(0).photos[0]).toMatchObject({ id: original!.id, remark: '主图' })

  // a colleague's answer came first: the photo isn't the one that was seen
  expect(await sendAnswers(place, [{ newer: second!.newer, corrected: first!.earlier[0] }])).toMatchObject({
    ok: false,
  })
  expect(await sendAnswers(place, [{ newer: second!.newer }])).toMatchObject({ ok: true })
  expect([await stored(), await loadQuestions(place)]).toMatchObject([{ length: 2 }, { data: [] }])
})
