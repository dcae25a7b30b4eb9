import { createWriteStream } from 'node:fs'
import { stat } from 'node:fs/promises'
import http, { type IncomingMessage, type OutgoingHttpHeaders } from 'node:http'
import https from 'node:https'
import { pipeline } from 'node:stream/promises'
import type { DownloadOrder, DownloadProgress } from '../../src/core/host/bridge'
import { inTurn } from './inTurn'

const progressEvery = 100 // ms
/** For how long no byte may come. */
const patience = 60_000
const mostRedirects = 10
/** So much gathers while the disk is busy, and is then written in one go. */
const writeBuffer = 4 * 1024 * 1024

/**
 * Fetches an address into a file. What has arrived stays there when it breaks off. `check` throws for an address that
 * nothing may come from, be it the first or one that a server leads to.
 */
export const download = (
  order: DownloadOrder,
  onProgress: (progress: DownloadProgress) => void,
  signal: AbortSignal,
  check: (address: URL) => void = () => {},
) =>
  inTurn(order.path, async () => {
    const held = order.resume ? await sizeOf(order.path) : 0
    const headers = { 'accept-encoding': 'identity', ...(held > 0 && { range: `bytes=${held}-` }) }
    const reply = await request(new URL(order.address), headers, signal, check)
    const status = reply.statusCode
    const [, from, whole] = /^bytes (?:(\d+)-\d+|\*)\/(\d+)?/.exec(reply.headers['content-range'] ?? '') ?? []

    // A server that knows no ranges sends the file from its beginning.
    if (status === 200) return receive(reply, order.path, 0, onProgress, signal)
    if (status === 206 && Number(from) === held) return receive(reply, order.path, held, onProgress, signal)
    reply.destroy()
    if (status === 416 && Number(whole) === held) return onProgress({ received: held, total: held })
    throw Object.assign(new Error(`HTTP ${status}`), { code: 'HTTP', status })
  })

/** Not by `fetch`, whose streams copy every byte once more. */
async function request(
  address: URL,
  headers: OutgoingHttpHeaders,
  signal: AbortSignal,
  check: (address: URL) => void,
  redirects = 0,
) {
  check(address)
  const reply = await new Promise<IncomingMessage>((answered, failed) => {
    let coming: IncomingMessage | undefined
    const options = { headers, signal, timeout: patience, agent: false }
    const sent = (address.protocol === 'https:' ? https : http).get(address, options)
    sent.on('error', failed)
    sent.on('response', (response) => {
      coming = response
      answered(response)
    })
    sent.on('timeout', () => (coming ?? sent).destroy(Object.assign(new Error('timed out'), { code: 'ETIMEDOUT' })))
  })
  const { statusCode = 0, headers: told } = reply
  if (statusCode < 300 || statusCode > 308 || !told.location || redirects === mostRedirects) return reply
  reply.destroy()
  const moved: IncomingMessage = await request(new URL(told.location, address), headers, signal, check, redirects + 1)
  return moved
}

async function receive(
  reply: IncomingMessage,
  path: string,
  start: number,
  onProgress: (progress: DownloadProgress) => void,
  signal: AbortSignal,
) {
  const length = reply.headers['content-length']
  const progress = { received: start, total: length === undefined ? 0 : start + Number(length) }
  const file = createWriteStream(path, { flags: start > 0 ? 'a' : 'w', highWaterMark: writeBuffer })
  const closed = new Promise<void>((done) => file.once('close', done))
  const written = pipeline(reply, file, { signal })
  let reported = 0
  reply.on('data', (chunk: Buffer) => {
    progress.received += chunk.length
    if (Date.now() - reported < progressEvery) return
    reported = Date.now()
    onProgress(progress)
  })
  try {
    await written
  } catch (error) {
    signal.throwIfAborted() // else it would look like a broken connection
    throw error
  } finally {
    await closed
  }
  onProgress(progress)
}

const sizeOf = (path: string) =>
  stat(path).then(
    ({ size }) => size,
    () => 0,
  )
