import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { buffer } from 'node:stream/consumers'
import { expect, onTestFinished, test } from 'vitest'
import { ZipFile } from 'yazl'
import { demoArchive } from '../../peers/printing/archives/demoArchive'
import { checkArchive, unpack } from './unpack'

function onDisk(bytes: Buffer) {
  const home = mkdtempSync(join(tmpdir(), 'unpack-'))
  onTestFinished(() => rmSync(home, { recursive: true }))
  const order = { path: join(home, 'P.zip'), folder: join(home, 'P') }
  writeFileSync(order.path, bytes)
  return { ...order, all: () => readdirSync(home, { recursive: true, encoding: 'utf8' }).toSorted() }
}

/** The packer refuses bad names: they are put in afterwards, in the place of harmless ones of their length. */
async function zipOf(names: string[]) {
  const archive = new ZipFile()
  const standIns = names.map((name, place) => 'JKQVWXYZ'[place]!.repeat(Buffer.byteLength(name)))
  for (const [place, name] of standIns.entries()) archive.addBuffer(Buffer.from(`photo ${place}`), name)
  archive.end()
  let text = (await buffer(archive.outputStream)).toString('latin1')
  for (const [place, name] of names.entries()) {
    text = text.replaceAll(standIns[place]!, Buffer.from(name).toString('latin1'))
  }
  return Buffer.from(text, 'latin1')
}

test('no photo is written over another', async () => {
  const order = onDisk(await zipOf(['外景\\甲.jpg', '外景/甲.jpg']))
  await unpack(order)
  expect(order.all()).toEqual(['P', 'P/外景', 'P/外景/甲(1).jpg', 'P/外景/甲.jpg'])
  expect(readFileSync(join(order.folder, '外景/甲(1).jpg'), 'utf8')).toBe('photo 1')
})

test.each([
  ['/张三/1.jpg', '张三/1.jpg'],
  ['A:外景/1.jpg', 'A_外景/1.jpg'],
  ['C:\\out.jpg', 'C_/out.jpg'],
  ['\\\\host\\share\\out.jpg', 'host/share/out.jpg'],
  ['../out.jpg', 'out.jpg'],
  ['a/.. /..\\...\\out.jpg', 'a/out.jpg'],
  ['外景. /1.jpg:stream', '外景/1.jpg_stream'],
  ['con/NUL .jpg', '_con/_NUL .jpg'],
])('%s lies in the folder, by a name that Windows takes, too', async (name, path) => {
  const order = onDisk(await zipOf([name]))
  await unpack(order)
  expect(order.all().at(-1)).toBe(`P/${path}`)
  expect(order.all().filter((entry) => !`P/${path}`.startsWith(entry))).toEqual([])
})

test('an archive stays whose folder lacks anything', async () => {
  const order = onDisk(await zipOf(['./././././', '../../../..', '1.jpg']))
  await Promise.all([unpack(order), unpack(order)])
  expect(order.all()).toEqual(['P', 'P.zip', 'P/1.jpg'])
})

test('names in GBK become readable, also when it is asked for twice', async () => {
  const order = onDisk(await demoArchive({ photos: 2, kilobytes: 1, hasGbkNames: true }))
  await Promise.all([unpack(order), unpack(order)])
  expect(order.all()).toEqual(['P', 'P/照片001.svg', 'P/照片002.svg'])
})

test.each([
  ['a turned bit', () => demoArchive({ photos: 2, kilobytes: 1, isDamaged: true })],
  ['a missing end', async () => (await zipOf(['photo.jpg'])).subarray(0, -30)],
  ['an error page', async () => Buffer.from('<h1>502 Bad Gateway</h1>')],
])('%s is damage: the archive stays, and no folder appears', async (_, bytes) => {
  const order = onDisk(await bytes())
  await expect(checkArchive(order.path)).rejects.toMatchObject({ code: 'DAMAGED' })
  await expect(unpack(order)).rejects.toMatchObject({ code: 'DAMAGED' })
  expect(order.all()).toEqual(['P.zip'])
})
