import sharp from 'sharp'
import { expect, test } from 'vitest'
import { faultOf } from './wholeFile'

const drawn = sharp({ create: { width: 400, height: 300, channels: 3, background: '#a86' } })
const fileOf = (bytes: Uint8Array, type = 'image/jpeg') => new File([bytes as BlobPart], '1', { type })

test.each([
  ['jpeg', drawn.clone().jpeg()],
  ['progressive jpeg', drawn.clone().jpeg({ progressive: true })],
  ['png', drawn.clone().png()],
])('a torn %s is told from a whole one, whatever follows its end', async (kind, picture) => {
  const bytes = await picture.toBuffer()
  const type = kind === 'png' ? 'image/png' : 'image/jpeg'
  expect(await faultOf(fileOf(Buffer.concat([bytes, Buffer.from('a film')]), type))).toBeUndefined()
  for (const length of [0, 1, 10, bytes.length >> 1, bytes.length - 3])
    expect(await faultOf(fileOf(bytes.subarray(0, length), type)), `${length}`).toBe('damaged')
})

test('a preview with an end of its own does not make a torn photo whole; empty raw files are damaged', async () => {
  const preview = await drawn.clone().resize(40).jpeg().toBuffer()
  const photo = await drawn.clone().jpeg().toBuffer()
  const block = Buffer.concat([
    Buffer.from([0xff, 0xe1, (preview.length + 2) >> 8, (preview.length + 2) & 255]),
    preview,
  ])
  const withPreview = Buffer.concat([photo.subarray(0, 2), block, photo.subarray(2)])
  expect(await faultOf(fileOf(withPreview))).toBeUndefined()
  expect(await faultOf(fileOf(withPreview.subarray(0, -40)))).toBe('damaged')
  expect(await faultOf(fileOf(Buffer.alloc(0), ''))).toBe('damaged')
  expect(await faultOf(fileOf(Buffer.from('raw'), ''))).toBeUndefined()
})
