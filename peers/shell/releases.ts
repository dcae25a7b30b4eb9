import { createHash, sign } from 'node:crypto'
import { existsSync } from 'node:fs'
import { readFile, readdir } from 'node:fs/promises'
import { join, relative, sep } from 'node:path'
import { Readable } from 'node:stream'
import { buffer } from 'node:stream/consumers'
import { setTimeout as sleep } from 'node:timers/promises'
import { ZipFile } from 'yazl'
import { ok, route } from '../kernel/endpoint'
import type { Studio } from '../kernel/records'
import { signingKey } from './releaseKey'

/** The demo's next release: the page that is in use, under the next number. */
const version = '2.10.0'
const page = join(import.meta.dirname, '../../dist')

/** The signature takes the place of a comment of its length at the end of the zip. */
const noSignature = '='.repeat(88)

async function pack() {
  const zip = new ZipFile()
  for (const entry of await readdir(page, { recursive: true, withFileTypes: true })) {
    const path = join(entry.parentPath, entry.name)
    if (entry.isFile()) zip.addBuffer(await readFile(path), relative(page, path).replaceAll(sep, '/'))
  }
  zip.end({ comment: noSignature, forceZip64Format: false })
  return buffer(zip.outputStream)
}
let packed: Promise<Buffer> | undefined

async function archive(studio: Studio) {
  const file = Buffer.from(await (packed ??= pack()))
  const signed = file.subarray(0, -noSignature.length)
  const digest = createHash('sha256').update(`${version}\n`).update(signed).digest()
  file.write(sign(null, digest, signingKey(studio)).toString('base64'), signed.length)
  return file
}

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
  route('post', 'user/getNewElectronVersion', 'open', async (studio) => {
    if (!existsSync(join(page, 'index.html'))) return ok() // nothing was built
    const file = await archive(studio)
    return ok({
      version,
      isCoerce: 0,
      address: `releases/${version}.zip`,
      size: file.length,
      sha256: createHash('sha256').update(file).digest('hex'),
    })
  }),
  route('get', `releases/${version}.zip`, 'open', async (studio) => {
    const file = await archive(studio)
    return new Response(Readable.toWeb(Readable.from(inParts(file))) as ReadableStream, {
      headers: { 'Content-Type': 'application/zip', 'Content-Length': String(file.length) },
    })
  }),
]
