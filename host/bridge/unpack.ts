import { isUtf8 } from 'node:buffer'
import { createReadStream } from 'node:fs'
import { mkdir, open, rename, rm, stat, unlink } from 'node:fs/promises'
import { dirname, extname, join } from 'node:path'
import { Writable } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import { crc32 } from 'node:zlib'
import { fromRandomAccessReaderPromise, RandomAccessReader, type Entry } from 'yauzl'
import type { UnpackOrder } from '../../src/core/host/bridge'
import { exists } from './files'
import { inTurn } from './inTurn'

const markedUtf8 = 0x800
const pieceSize = 1024 * 1024
const gbk = new TextDecoder('gb18030')

/** Reads a zip through; rejects when anything in it isn't as it was packed. */
export const checkArchive = (path: string) =>
  inTurn(path, () => eachEntry(path, (_, read) => read(new Writable({ write: (_bytes, _encoding, next) => next() }))))

/** The folder appears whole or not at all, and the archive goes only after that, if all of it is there. */
export const unpack = ({ path, folder }: UnpackOrder) =>
  inTurn(path, async () => {
    if (await exists(folder)) return // it was asked for twice
    const growing = `${folder}.unpacking`
    const discard = () => rm(growing, { recursive: true, force: true })
    await discard() // of a client that was ended half-way
    let isWhole = true
    try {
      await mkdir(growing)
      await eachEntry(path, async (name, read) => {
        const steps = stepsOf(name)
        const target = join(growing, ...steps)
        if (name.endsWith('/')) return void (await mkdir(target, { recursive: true }))
        if (!steps.length) {
          isWhole = false
          return
        }
        await mkdir(dirname(target), { recursive: true })
        const file = await createBeside(target)
        const sink = file.createWriteStream({ highWaterMark: 4 * pieceSize })
        await read(sink).finally(() => sink.destroy())
      })
      await rename(growing, folder)
    } finally {
      await discard()
    }
    if (isWhole) await unlink(path)
  })

/** Pours an entry's bytes into a stream. */
type Read = (sink: Writable) => Promise<void>

/** The reader's own pieces are so small that it spends its time waiting for the next. */
class LargePieces extends RandomAccessReader {
  constructor(private readonly path: string) {
    super()
  }

  override _readStreamForRange(start: number, end: number) {
    return createReadStream(this.path, { start, end: end - 1, highWaterMark: pieceSize })
  }
}

/** With raw names the reader checks no names, and it never checks sums. */
async function eachEntry(path: string, visit: (name: string, read: Read) => Promise<void>) {
  try {
    const { size } = await stat(path)
    const archive = await fromRandomAccessReaderPromise(new LargePieces(path), size, { decodeStrings: false })
    for await (const entry of archive.eachEntry()) {
      const name = nameOf(entry)
      await visit(name, async (sink) => {
        let sum = 0
        async function* summed(pieces: AsyncIterable<Buffer>) {
          for await (const bytes of pieces) {
            sum = crc32(bytes, sum)
            yield bytes
          }
        }
        await pipeline(await archive.openReadStreamPromise(entry), summed, sink)
        if (sum !== entry.crc32) throw new Error(`${name} is not as it was packed`)
      })
    }
  } catch (error) {
    const isOfTheDisk = 'syscall' in (error as Error)
    throw isOfTheDisk ? error : Object.assign(new Error((error as Error).message), { code: 'DAMAGED' })
  }
}

/** Chinese Windows packs names in GBK, and some packers write UTF-8 without saying so. */
function nameOf({ fileNameRaw, generalPurposeBitFlag }: Entry) {
  const isUnicode = generalPurposeBitFlag & markedUtf8 || isUtf8(fileNameRaw)
  return (isUnicode ? fileNameRaw.toString() : gbk.decode(fileNameRaw)).replaceAll('\\', '/')
}

/** The way to an entry below the folder. Each step is a plain name on Windows, too: no drive, stream, device or way out. */
const stepsOf = (name: string) =>
  name
    .split('/')
    .map((step) => step.replaceAll(/[<>:"|?*\p{Cc}]/gu, '_').replace(/[. ]+$/, ''))
    .map((step) => step.replace(/^(con(in\$|out\$)?|prn|aux|nul|(com|lpt)[\d¹²³])(?= *(\.|$))/i, '_$1'))
    .filter(Boolean)

/** Two cameras may have given their photos the same name: the second becomes "name(1)". */
async function createBeside(path: string) {
  const extension = extname(path)
  for (let number = 0; ; number++) {
    const own = number ? `${path.slice(0, path.length - extension.length)}(${number})${extension}` : path
    try {
      return await open(own, 'wx')
    } catch (error) {
      if ((error as NodeJS.ErrnoException).code !== 'EEXIST') throw error
    }
  }
}
