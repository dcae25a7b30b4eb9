import { randomBytes } from 'node:crypto'
import { stat } from 'node:fs/promises'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { join } from 'node:path'
import { asksForCode } from './forward'
import { sendFile } from './sendFile'

const prefix = '/local/'

/**
 * Lends the pages files on disk under addresses that nobody can guess. Texts are slow over the bridge, and pictures
 * and videos need an address anyway.
 */
export class LocalFiles {
  private readonly pathOf = new Map<string, string>()
  private readonly keyOf = new Map<string, string>()

  async address(path: string) {
    const isFolder = (await stat(path)).isDirectory()
    const key = this.keyOf.get(path) ?? randomBytes(16).toString('hex')
    this.keyOf.set(path, key)
    this.pathOf.set(key, path)
    return `${prefix}${key}${isFolder ? '/' : ''}`
  }

  static owns(path: string) {
    return path.startsWith(prefix)
  }

  /** `path` is decoded and holds no "..". */
  answer(path: string, request: IncomingMessage, response: ServerResponse) {
    const [key = '', ...below] = path.slice(prefix.length).split('/')
    const lent = this.pathOf.get(key)
    if (!lent) return void response.writeHead(404).end()
    // A file on disk is shown, never run: it would have the application's rights.
    if (asksForCode(request)) return void response.writeHead(403).end()
    return sendFile(request, response, join(lent, ...below), {
      'content-security-policy': "sandbox; default-src 'none'; style-src 'unsafe-inline'",
      'cache-control': 'no-cache',
    })
  }
}
