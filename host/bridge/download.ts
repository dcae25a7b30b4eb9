import { createWriteStream } from 'node:fs'
import { stat } from 'node:fs/promises'
import { Readable, Transform } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import type { ReadableStream } from 'node:stream/web'
import type { DownloadOrder, DownloadProgress } from '../../src/core/host/bridge'

const progressEvery = 100 // ms

/** Fetches an address into a file. What has arrived stays there when it breaks off. */
export async function download(
  { address, path, resume }: DownloadOrder,
  onProgress: (progress: DownloadProgress) => void,
  signal: AbortSignal,
) {
  const held = resume ? await sizeOf(path) : 0
  const reply = await fetch(address, {
    signal,
    headers: { 'accept-encoding': 'identity', ...(held > 0 && { range: `bytes=${held}-` }) },
  })
  const rangeTotal = Number(reply.headers.get('content-range')?.split('/')[1])
  if (reply.status === 416 && rangeTotal === held) return onProgress({ received: held, total: held })
  if (!reply.ok || !reply.body) {
    throw Object.assign(new Error(`HTTP ${reply.status}`), { code: 'HTTP', status: reply.status })
  }

  // A server that knows no ranges sends the file from its beginning.
  const start = reply.status === 206 ? held : 0
  const progress = { received: start, total: start + Number(reply.headers.get('content-length') ?? -start) }
  let reported = 0
  const counter = new Transform({
    transform(chunk: Buffer, _, done) {
      progress.received += chunk.length
      if (Date.now() - reported >= progressEvery) {
        reported = Date.now()
        onProgress(progress)
      }
      done(null, chunk)
    },
  })
  const file = createWriteStream(path, { flags: start > 0 ? 'a' : 'w' })
  await pipeline(Readable.fromWeb(reply.body as ReadableStream), counter, file, { signal })
  onProgress(progress)
}

const sizeOf = (path: string) =>
  stat(path).then(
    ({ size }) => size,
    () => 0,
  )
