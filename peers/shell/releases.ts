import { createHash } from 'node:crypto'
import { existsSync } from 'node:fs'
import { readFile, readdir } from 'node:fs/promises'
import { join, relative, sep } from 'node:path'
import { Readable } from 'node:stream'
import { buffer } from 'node:stream/consumers'
import { setTimeout as sleep } from 'node:timers/promises'
import { ZipFile } from 'yazl'
import { ok, route } from '../kernel/endpoint'

/** The demo's next release: the page that is in use, under the next number. */
const version = '2.10.0'
const page = join(import.meta.dirname, '../../dist')

async function pack() {
  const zip = new ZipFile()
  for (const entry of await readdir(page, { recursive: true, withFileTypes: true })) {
    const path = join(entry.parentPath, entry.name)
    if (entry.isFile()) zip.addBuffer(await readFile(path), relative(page, path).replaceAll(sep, '/'))
  }
  zip.end()
  return buffer(zip.outputStream)
}
let packed: Promise<Buffer> | undefined
const archive = () => (packed ??= pack())

/** As over a line to the internet, so that the progress can be seen. */
async function* inParts(file: Buffer) {
  const part = Math.ceil(file.length / 15)
  for (let start = 0; start < file.length; start += part) {
    await sleep(100)
    yield file.subarray(start, start + part)
  }
}

/** Releases of the desktop client. */
export const releaseEndpoints = [
  route(
    'post',
    'user/getNewElectronVersion',
    async () => {
      if (!existsSync(join(page, 'index.html'))) return ok() // nothing was built
      const file = await archive()
      return ok({
        version,
        isCoerce: 0,
        address: `releases/${version}.zip`,
        size: file.length,
        sha256: createHash('sha256').update(file).digest('hex'),
      })
    },
    { open: true },
  ),
  route(
    'get',
    `releases/${version}.zip`,
    async () => {
      const file = await archive()
      return new Response(Readable.toWeb(Readable.from(inParts(file))) as ReadableStream, {
        headers: { 'Content-Type': 'application/zip', 'Content-Length': String(file.length) },
      })
    },
    { open: true },
  ),
]
