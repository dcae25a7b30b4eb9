import { createHash } from 'node:crypto'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { openStudio, type Studio } from '@test/screen'
import { uploadMedia } from './media'

let studio: Studio
beforeEach(() => void (studio = openStudio()))

afterEach(() => void vi.restoreAllMocks())

const mb = 1024 ** 2
const bytes = Uint8Array.from({ length: 12 * mb }, (_, place) => place % 251)
const video = new File([bytes], '第一课_开场.mp4', { type: 'video/mp4' })
const chunksOf = (step: string) => studio.sent(step).map(({ chunk }) => Number(chunk))

test('a file goes in chunks of 5 MB and is put together again', async () => {
  const shares: number[] = []
  const result = await uploadMedia(video, { definition: '2', onProgress: (share) => shares.push(share) })
  expect(result).toMatchObject({ ok: true, media: { name: '第一课_开场', duration: expect.any(Number) } })
  expect(shares.at(-1)).toBe(1)

  expect(studio.requests[0]!.data.fileMd5).toBe(createHash('md5').update(bytes).digest('hex'))
  const parts = studio.sent<{ chunk: string; file: File }>('uploadchunk')
  const sizes = Object.fromEntries(parts.map(({ chunk, file }) => [chunk, file.size]))
  expect(sizes).toEqual({ 0: 5 * mb, 1: 5 * mb, 2: 2 * mb })
  const media = studio.records.collection('media').where({ name: '第一课_开场' })[0]!
  expect(media.definition).toBe('2')
  const stored = await studio.app.request(media.url)
  expect(Buffer.from(await stored.arrayBuffer()).equals(bytes)).toBe(true)
  const range = await studio.app.request(media.url, { headers: { range: `bytes=${5 * mb}-` } })
  expect([range.status, range.headers.get('content-length')]).toEqual([206, String(7 * mb)])
})

test('a broken upload goes on with the chunks that are missing', async () => {
  const wait = globalThis.setTimeout
  const pauses = [1000, 3000, 9000]
  vi.spyOn(globalThis, 'setTimeout').mockImplementation((act, time = 0) => wait(act, pauses.includes(time) ? 0 : time))
  const allow = studio.answer('uploadchunk', ({ data }) =>
    data.chunk === '1' ? Response.json({ code: 0 }) : undefined,
  )
  expect(await uploadMedia(video)).toMatchObject({ ok: false, step: 'chunks' })
  expect(chunksOf('uploadchunk').filter((chunk) => chunk === 1)).toHaveLength(4) // the first try and three more
  expect(chunksOf('mergechunks')).toEqual([])

  studio.requests.length = 0
  allow()
  expect(await uploadMedia(video)).toMatchObject({ ok: true })
  expect(new Set(chunksOf('checkchunk'))).toEqual(new Set([0, 1, 2]))
  expect(chunksOf('uploadchunk')).toEqual([1])

  // one question that gets lost on the way ends no film, and what is stored isn't sent again
  studio.requests.length = 0
  let isLost = false
  studio.answer('checkchunk', () => {
    if (isLost) return undefined
    isLost = true
    return new Response(null, { status: 502 })
  })
  expect(await uploadMedia(video)).toMatchObject({ ok: true })
  expect(chunksOf('uploadchunk')).toEqual([])
  const copies = studio.records.collection('media').where({ name: '第一课_开场' })
  expect(copies.map(({ url }) => url)).toEqual([copies[0]!.url, copies[0]!.url])
})

test('every refusal ends the upload where it happened', async () => {
  for (const [refusing, step] of [
    ['register', 'register'],
    ['checkchunk', 'chunks'],
    ['mergechunks', 'merge'],
  ]) {
    const allow = studio.refuse(refusing!, '不行')
    expect(await uploadMedia(video)).toMatchObject({ ok: false, step })
    expect(studio.requests.at(-1)!.path.split('/').at(-1)).toBe(refusing)
    allow()
  }
  expect(await uploadMedia(video, { signal: AbortSignal.abort() })).toMatchObject({ ok: false })
})
