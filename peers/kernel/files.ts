import { createHash } from 'node:crypto'
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { extname, join } from 'node:path'
import type { Files } from './endpoint'

const mediaTypes: Record<string, string> = {
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.png': 'image/png',
  '.gif': 'image/gif',
  '.webp': 'image/webp',
  '.mp4': 'video/mp4',
  '.mp3': 'audio/mpeg',
}

interface FileStore extends Files {
  /** The reply to a request for a stored file. */
  serve(name: string): Response
}

/** Uploaded files by the digest of their content, in a folder or in memory, served below `address`. */
export function openFiles(address: string, folder?: string): FileStore {
  const inMemory = new Map<string, Buffer>()
  if (folder) mkdirSync(folder, { recursive: true })

  const load = (name: string) => {
    if (!folder) return inMemory.get(name)
    try {
      return readFileSync(join(folder, name))
    } catch {
      return undefined
    }
  }

  return {
    async keep(file) {
      const bytes = Buffer.from(await file.arrayBuffer())
      const extension = extname(file.name).toLowerCase()
      const known = extension in mediaTypes ? extension : ''
      const name = createHash('sha256').update(bytes).digest('hex').slice(0, 32) + known
      if (folder) writeFileSync(join(folder, name), bytes)
      else inMemory.set(name, bytes)
      return `${address}/${name}`
    },
    serve(name) {
      const bytes = /^[0-9a-f]{32}(\.\w+)?$/.test(name) ? load(name) : undefined
      if (!bytes) return new Response(null, { status: 404 })
      const type = mediaTypes[extname(name)] ?? 'application/octet-stream'
      return new Response(new Uint8Array(bytes), {
        headers: { 'Content-Type': type, 'Cache-Control': 'max-age=31536000' },
      })
    },
  }
}
