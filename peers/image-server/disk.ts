import { createHash, randomUUID } from 'node:crypto'
import { createWriteStream, existsSync, mkdirSync, mkdtempSync, renameSync, rmSync, statSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { Readable } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import type { SharpOptions } from 'sharp'
import { demoFilmFile, demoNumberOf, drawDemoPhoto } from '../demo-files/photos'
import { isRaw, type PhotoSize } from '../stages/mediaRows'
import { isFilm, isWholeFilm, largestFilm, partOf } from './films'
import { shotLength, shotOf } from './shotOf'

const longSides: Record<PhotoSize, number> = { small: 300, large: 1600, full: 2400 }

/** Loading it takes a moment that most runs can spare. */
const sharp = async (input: string | Buffer, options?: SharpOptions) => (await import('sharp')).default(input, options)

const endings = [Buffer.from('ffd9', 'hex'), Buffer.from('49454e44ae426082', 'hex')]

async function endsWell(path: string) {
  const end = await partOf(path, Math.max(0, statSync(path).size - 8), 8)
  return endings.some((ending) => end.subarray(-ending.length).equals(ending))
}

/** Whether it is a photo, and all of one. */
async function isPicture(path: string) {
  try {
    const { format } = await (await sharp(path)).metadata()
    if (format !== 'jpeg' && format !== 'png') return false
    // what doesn't end as such files do is torn, or has a trailer: only decoding it tells
    if (!(await endsWell(path))) await (await sharp(path, { failOn: 'truncated' })).resize(16).toBuffer()
    return true
  } catch {
    return false
  }
}

/** A file that has arrived whole and waits to be kept or dropped. */
export interface Arrived {
  name: string
  path: string
  digest: string
}

export type Disk = ReturnType<typeof openDisk>

declare module '../kernel/endpoint' {
  interface Services {
    /** Host and port of the image server's stand-in. */
    imageServer: string
    /** Its files. */
    disk: Disk
  }
}

/** The image server's files, each under the digest of its bytes; without a folder they last as long as the process. */
export function openDisk(lastingFolder?: string) {
  let folder: string | undefined
  const making = new Map<string, Promise<string | undefined>>()

  function place(...names: string[]) {
    if (!folder) {
      folder = lastingFolder ?? temporaryFolder()
      // what was on its way when the server ended
      rmSync(join(folder, 'incoming'), { recursive: true, force: true })
      mkdirSync(join(folder, 'incoming'), { recursive: true })
    }
    return join(folder, ...names)
  }

  async function make(file: string, size: PhotoSize, path: string) {
    const number = demoNumberOf(file)
    const side = longSides[size]
    const draft = place('incoming', randomUUID())
    try {
      const picture = await sharp(number === undefined ? place(file) : Buffer.from(drawDemoPhoto(number, side)))
      await picture
        .rotate()
        .resize(side, side, { fit: 'inside', withoutEnlargement: true })
        .flatten({ background: '#fff' })
        .jpeg({ quality: 82 })
        .toFile(draft)
      renameSync(draft, path)
      return path
    } catch {
      // a raw file, or one that is gone: it has no picture
      return undefined
    } finally {
      making.delete(path)
    }
  }

  return {
    async receive(name: string, bytes: Readable): Promise<Arrived> {
      const path = place('incoming', randomUUID())
      const hash = createHash('sha256')
      try {
        await pipeline(
          bytes,
          async function* (chunks: AsyncIterable<Buffer>) {
            for await (const chunk of chunks) {
              hash.update(chunk)
              yield chunk
            }
          },
          createWriteStream(path),
        )
      } catch (error) {
        rmSync(path, { force: true })
        throw error
      }
      return { name, path, digest: hash.digest('hex') }
    },

    /** Why it can't be stored, if it can't: it is empty, torn, not what its name says, or too large a film. */
    async faultOf(file: Arrived) {
      if (isFilm(file.name) && statSync(file.path).size > largestFilm) return '视频大小超过 800MB'
      const isWhole = isFilm(file.name)
        ? await isWholeFilm(file.path)
        : isRaw(file.name) || (await isPicture(file.path))
      return isWhole && statSync(file.path).size ? undefined : '文件已损坏，无法读取'
    },

    /** What tells it from others, beside its digest. */
    async describe({ path }: Arrived) {
      const { size } = statSync(path)
      return { size, shot: shotOf(await partOf(path, 0, shotLength)) }
    },

    /** Returns what records name the file by. */
    keep({ path, digest }: Arrived) {
      renameSync(path, place(digest))
      return digest
    },

    drop: ({ path }: Arrived) => rmSync(path, { force: true }),

    /** Where a kept file lies in that size; smaller ones are made when they are first asked for. */
    async pathOf(file: string, size: PhotoSize = 'full'): Promise<string | undefined> {
      if (file === demoFilmFile) return join(import.meta.dirname, '../demo-files/film.mp4')
      if (!file) return undefined
      const path = place(size === 'full' ? file : `${file}.${size}`)
      if (existsSync(path)) return path
      if (size === 'full' && demoNumberOf(file) === undefined) return undefined
      if (!making.has(path)) making.set(path, make(file, size, path))
      return making.get(path)
    },
  }
}

let temporaryRoot: string | undefined

function makeTemporaryRoot() {
  const root = mkdtempSync(join(tmpdir(), 'sorvane-photos-'))
  process.once('exit', () => rmSync(root, { recursive: true, force: true }))
  return root
}

function temporaryFolder() {
  temporaryRoot ??= makeTemporaryRoot()
  return mkdtempSync(join(temporaryRoot, 'server-'))
}
