import { basename } from 'node:path'
import type { Readable } from 'node:stream'
import { ZipFile } from 'yazl'
import type { Files } from '../../kernel/endpoint'
import type { Studio } from '../../kernel/records'
import { insertArchive, type ArchiveFields } from './records'

/** A photo or film under its name in the archive, "/" between folders: a file on disk, or its bytes. */
export type PackedFile = { name: string } & ({ path: string } | { bytes: Buffer })

const partSize = 4 * 1024 * 1024

/**
 * Lists an archive as being packed, at once, and packs it piece by piece. An endpoint needn't wait for that, but must
 * catch its failure, after which the archive is no longer listed.
 */
export async function addArchive(studio: Studio, files: Files, fields: ArchiveFields, content: PackedFile[]) {
  const archives = studio.collection('exportPackages')
  const { id, key } = insertArchive(studio, fields)
  try {
    const { address, fileSize } = await storeZip(files, key, fields.zipName, content)
    return archives.patch(id, { fileSize, stored: basename(address) })!
  } catch (error) {
    archives.remove(id)
    throw error
  }
}

/** Packs an archive among the stored files; `key` tells it from others that are being packed. */
export async function storeZip(files: Files, key: string, zipName: string, content: PackedFile[]) {
  let fileSize = 0
  for await (const part of partsOf(zipOf(content))) {
    await files.keepPart(key, fileSize, part)
    fileSize += part.size
  }
  return { address: files.join(key, zipName), fileSize }
}

/** Photos and films are compressed already. */
function zipOf(content: PackedFile[]) {
  const archive = new ZipFile()
  const output = archive.outputStream as Readable
  archive.on('error', (error: Error) => output.destroy(error))
  for (const file of content) {
    if ('path' in file) archive.addFile(file.path, file.name, { compress: false })
    else archive.addBuffer(file.bytes, file.name, { compress: false })
  }
  archive.end()
  return output
}

async function* partsOf(stream: AsyncIterable<Buffer<ArrayBuffer>>) {
  let pieces: Buffer<ArrayBuffer>[] = []
  let size = 0
  for await (const piece of stream) {
    pieces.push(piece)
    size += piece.length
    if (size < partSize) continue
    yield new Blob(pieces)
    pieces = []
    size = 0
  }
  yield new Blob(pieces)
}
