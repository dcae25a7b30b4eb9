import { createMD5 } from 'hash-wasm'
import { openPlatform } from '@/common/apis'
import { codeTable, type CodeOf } from '@/core/blocks/codeTable'
import { progressHandler, type UploadOptions } from './upload'

export const mediaDefinitions = codeTable([
  { code: '1', text: '超清' },
  { code: '2', text: '高清' },
  { code: '3', text: '标清' },
])

export interface StoredMedia {
  id: number
  name: string
  /** Seconds. */
  duration: number
}

interface MediaOptions extends Omit<UploadOptions, 'quiet'> {
  definition?: CodeOf<typeof mediaDefinitions>
}

type MediaResult =
  | { ok: true; media: StoredMedia }
  /** `step` is what didn't work; `msg` holds the service's words, if it said anything. */
  | { ok: false; step: 'read' | 'register' | 'chunks' | 'merge'; msg: string }

const chunkSize = 5 * 1024 ** 2
const chunksAtOnce = 5
const fingerprintedSize = 100 * 1024 ** 2
const retryPauses = [1000, 3000, 9000]

/**
 * Uploads a video or sound of any size in chunks. Chunks that the service holds from an earlier try are skipped, so the
 * same file chosen again goes on where it stopped. Tells the user nothing: each screen has its own words.
 */
export async function uploadMedia(file: File, options: MediaOptions = {}): Promise<MediaResult> {
  const fileMd5 = await fingerprint(file).catch(() => undefined)
  if (!fileMd5) return { ok: false, step: 'read', msg: '无法读取文件' }
  const facts = {
    fileMd5,
    fileName: file.name,
    fileSize: file.size,
    mimetype: file.type,
    fileExt: file.name.split('.').at(-1) ?? '',
  }
  const registered = await send('register', facts, options.signal)
  if (!registered.ok) return { ok: false, step: 'register', msg: registered.msg }
  if (!(await sendChunks(file, fileMd5, options))) return { ok: false, step: 'chunks', msg: '分块上传失败' }
  const { definition = '1', signal } = options
  const merged = await send<StoredMedia>('mergechunks', { ...facts, definition }, signal)
  return merged.ok ? { ok: true, media: merged.data } : { ok: false, step: 'merge', msg: merged.msg }
}

/** The digest of the file's first 100 MB, read piece by piece. */
async function fingerprint(file: File) {
  const md5 = await createMD5()
  const end = Math.min(file.size, fingerprintedSize)
  for (let start = 0; start < end; start += chunkSize) {
    const piece = await file.slice(start, Math.min(start + chunkSize, end)).arrayBuffer()
    md5.update(new Uint8Array(piece))
  }
  return md5.digest()
}

async function sendChunks(file: File, fileMd5: string, { onProgress, signal }: MediaOptions): Promise<boolean> {
  const count = Math.ceil(file.size / chunkSize)
  const failure = new AbortController()
  const stop = signal ? AbortSignal.any([signal, failure.signal]) : failure.signal
  const sent = Array.from({ length: count }, () => 0)
  let next = 0

  async function sendChunk(chunk: number): Promise<boolean> {
    const part = file.slice(chunk * chunkSize, (chunk + 1) * chunkSize)
    const progress = (share: number) => {
      sent[chunk] = share * part.size
      onProgress?.(sent.reduce((sum, bytes) => sum + bytes, 0) / file.size)
    }
    const known = await insist(stop, async () => {
      const answer = await send<{ fileExist?: boolean }>('checkchunk', { fileMd5, chunk, chunkSize: part.size }, stop)
      return answer.ok || answer.why !== 'failed' ? answer : undefined
    })
    if (!known?.ok) return false
    const isStored =
      known.data?.fileExist === true ||
      (await insist(stop, async () => (await send('uploadchunk', { file: part, fileMd5, chunk }, stop, progress)).ok))
    if (isStored) progress(1)
    return Boolean(isStored)
  }

  async function sendInTurn() {
    while (next < count && !stop.aborted) if (!(await sendChunk(next++))) failure.abort()
  }
  await Promise.all(Array.from({ length: chunksAtOnce }, sendInTurn))
  return !stop.aborted
}

function send<T>(
  step: string,
  fields: Record<string, string | number | Blob>,
  signal?: AbortSignal,
  onProgress?: (share: number) => void,
) {
  const data = new FormData()
  for (const [name, value] of Object.entries(fields)) data.append(name, value instanceof Blob ? value : String(value))
  const url = `university/media/upload/${step}`
  const onUploadProgress = progressHandler(onProgress)
  return openPlatform.post<T>(url, data, { signal, onUploadProgress, quiet: true })
}

/** Tries again after each pause, until something comes of it. */
async function insist<T>(stop: AbortSignal, attempt: () => Promise<T>) {
  let result = await attempt()
  for (const pause of retryPauses) {
    if (result || stop.aborted) break
    await passed(pause, stop)
    result = await attempt()
  }
  return result
}

/** Waits for the time to pass, no longer than until `stop`. */
const passed = (time: number, stop: AbortSignal) =>
  new Promise<void>((done) => {
    setTimeout(done, time)
    stop.addEventListener('abort', () => done(), { once: true })
  })
