import { execFileSync } from 'node:child_process'
import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import sharp, { type Sharp } from 'sharp'
import { expect, onTestFinished, test, vi } from 'vitest'
import { createPhotoCopier } from './photoCopies'

function openFolder() {
  const folder = mkdtempSync(join(tmpdir(), 'copies-'))
  onTestFinished(() => rmSync(folder, { recursive: true, force: true }))
  async function photo(name: string, encode: (picture: Sharp) => Sharp) {
    const picture = sharp({ create: { width: 1000, height: 665, channels: 3, background: '#c86' } })
    await encode(picture).toFile(join(folder, name))
    return join(folder, name)
  }
  return { folder, photo, copyPhoto: createPhotoCopier(join(folder, 'copies')) }
}

const shapeOf = async (path: string) => {
  const { format, width, height } = await sharp(path).metadata()
  return `${format} ${width}×${height}`
}

test.each<[string, (picture: Sharp) => Sharp, string[]]>([
  ['a JPEG', (picture) => picture.jpeg(), ['jpeg 1000×665', 'jpeg 300×199']],
  ['an upright shot', (picture) => picture.withMetadata({ orientation: 6 }).jpeg(), ['jpeg 665×1000', 'jpeg 300×451']],
  ['a PNG', (picture) => picture.png(), ['png 1000×665', 'png 300×199']],
])('%s has copies of its kind, as it is seen', async (_, encode, shapes) => {
  const { photo, copyPhoto } = openFolder()
  const { sample, thumbnail } = await copyPhoto(await photo('样片 #1', encode))
  expect([await shapeOf(sample), await shapeOf(thumbnail)]).toEqual(shapes)
})

test('a file that is no photo leaves nothing behind, and holds up none of the others', async () => {
  const { folder, photo, copyPhoto } = openFolder()
  const [good, broken] = [await photo('good.jpg', (picture) => picture.jpeg()), join(folder, 'broken.jpg')]
  writeFileSync(broken, 'not a photo')
  const paths = [broken, join(folder, 'gone.jpg'), ...Array.from({ length: 6 }, () => good)]
  const outcomes = await Promise.allSettled(paths.map(copyPhoto))
  expect(outcomes.map(({ status }) => status === 'fulfilled')).toEqual(paths.map((path) => path === good))
  expect(readdirSync(join(folder, 'copies'))).toHaveLength(12)
})

test.runIf(process.platform === 'linux')('a decoder that dies costs only the copies of its photo', async () => {
  const { folder, photo, copyPhoto } = openFolder()
  const children = () => readFileSync(`/proc/self/task/${process.pid}/children`, 'utf8').match(/\d+/g) ?? []
  const others = new Set(children())
  const endless = join(folder, 'endless.jpg')
  execFileSync('mkfifo', [endless])
  const failure = copyPhoto(endless).catch((error: Error) => error.message)
  const copier = await vi.waitUntil(() => children().find((pid) => !others.has(pid)), 10_000)
  process.kill(Number(copier), 'SIGKILL')
  expect(await failure).toBe('解码程序已退出')
  await expect(copyPhoto(await photo('next.jpg', (picture) => picture.jpeg()))).resolves.toBeDefined()
})
