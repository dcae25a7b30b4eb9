import { createHash, randomUUID } from 'node:crypto'
import { constants, createReadStream, mkdirSync, renameSync, statSync } from 'node:fs'
import { open } from 'node:fs/promises'
import { extname, join } from 'node:path'
import { ReadableStream } from 'node:stream/web'
import type { Files } from './endpoint'

const mediaTypes: Record<string, string> = {
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.png': 'image/png',
  '.gif': 'image/gif',
  '.webp': 'image/webp',
  '.mp4': 'video/mp4',
  '.zip': 'application/zip',
  '.mp3': 'audio/mpeg',
  '.xlsx': 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
}

/** Uploaded files in a folder or in memory, served again below `address`. */
export function openFiles(address: string, folder?: string): Files {
  const shelf = folder ? shelfIn(folder) : shelfInMemory()
  const extensionOf = (fileName: string) => {
    const extension = extname(fileName).toLowerCase()
    return extension in mediaTypes ? extension : ''
  }
  const partsOf = (upload: string) => `${createHash('sha256').update(upload).digest('hex')}.part`

  return {
    async keep(file) {
      const bytes = new Uint8Array(await file.arrayBuffer())
      const name = createHash('sha256').update(bytes).digest('hex').slice(0, 32) + extensionOf(file.name)
      await shelf.write(name, 0, bytes)
      return `${address}/${name}`
    },
    async keepPart(upload, start, part) {
      await shelf.write(partsOf(upload), start, new Uint8Array(await part.arrayBuffer()))
    },
    join(upload, fileName) {
      const name = randomUUID().replaceAll('-', '') + extensionOf(fileName)
      shelf.rename(partsOf(upload), name)
      return `${address}/${name}`
    },
    serve(name, range) {
      const size = /^[0-9a-f]{32}(\.\w+)?$/.test(name) ? shelf.sizeOf(name) : undefined
      if (size === undefined) return new Response(null, { status: 404 })
      return rangeOf(name, size, range, (start, end) => shelf.read(name, start, end))
    },
  }
}

/** All of a file of this size, or the range that a player or a resumed download asks for. */
export function rangeOf(
  name: string,
  size: number,
  range: string | undefined,
  read: (start: number, end: number) => BodyInit,
) {
  const [, from, to] = /^bytes=(\d+)-(\d*)$/.exec(range ?? '') ?? []
  const start = Number(from ?? 0)
  const end = Math.min(to ? Number(to) + 1 : size, size)
  if (from && start >= end) {
    return new Response(null, { status: 416, headers: { 'Content-Range': `bytes */${size}` } })
  }
  return new Response(read(start, end), {
    status: from ? 206 : 200,
    headers: {
      'Content-Type': mediaTypes[extname(name).toLowerCase()] ?? 'application/octet-stream',
      'Content-Length': String(end - start),
      'Accept-Ranges': 'bytes',
      'Cache-Control': 'max-age=31536000',
      // whatever it holds, a picture is never run as a script or shown as a page
      'X-Content-Type-Options': 'nosniff',
      ...(from && { 'Content-Range': `bytes ${start}-${end - 1}/${size}` }),
    },
  })
}

/** A body that is read no faster than it is sent. */
export const bodyOf = (pieces: AsyncIterable<Uint8Array>) => ReadableStream.from(pieces) as BodyInit

const bytesOf = (path: string, start: number, end: number) =>
  start === end ? '' : bodyOf(createReadStream(path, { start, end: end - 1, highWaterMark: 1024 * 1024 }))

/** The reply to a request for a file on the disk, of the type that `name` says. */
export const serveFile = (path: string, name: string, range?: string) =>
  rangeOf(name, statSync(path).size, range, (start, end) => bytesOf(path, start, end))

interface Shelf {
  write(name: string, start: number, bytes: Uint8Array): void | Promise<void>
  rename(from: string, to: string): void
  sizeOf(name: string): number | undefined
  /** The bytes from `start` up to, not including, `end`. */
  read(name: string, start: number, end: number): BodyInit
}

function shelfIn(folder: string): Shelf {
  mkdirSync(folder, { recursive: true })
  return {
    async write(name, start, bytes) {
      const file = await open(join(folder, name), constants.O_RDWR | constants.O_CREAT)
      await file.write(bytes, 0, bytes.length, start).finally(() => file.close())
    },
    rename: (from, to) => renameSync(join(folder, from), join(folder, to)),
    sizeOf: (name) => statSync(join(folder, name), { throwIfNoEntry: false })?.size,
    read: (name, start, end) => bytesOf(join(folder, name), start, end),
  }
}

function shelfInMemory(): Shelf {
  const files = new Map<string, Uint8Array<ArrayBuffer>>()
  return {
    write(name, start, bytes) {
      const old = files.get(name) ?? new Uint8Array()
      const grown = new Uint8Array(Math.max(old.length, start + bytes.length))
      grown.set(old)
      grown.set(bytes, start)
      files.set(name, grown)
    },
    rename(from, to) {
      files.set(to, files.get(from)!)
      files.delete(from)
    },
    sizeOf: (name) => files.get(name)?.length,
    read: (name, start, end) => files.get(name)!.slice(start, end),
  }
}
