import { mkdirSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import sharp from 'sharp'

/** A JPEG as heavy as a camera's finest of that width: 5 MB at 3,000 px, 20 MB at 6,000. */
const drawPhoto = (width: number) =>
  sharp({
    create: {
      width,
      height: Math.round((width * 2) / 3),
      channels: 3,
      background: '#888',
      noise: { type: 'gaussian', mean: 128, sigma: 6 },
    },
  })
    .jpeg({ quality: 100, optimiseCoding: false })
    .toBuffer()

/** Fills a folder with photos and returns their paths. One is drawn; a comment at its start gives each its own digest. */
export async function drawPhotos(folder: string, count: number, { width = 300 } = {}) {
  const photo = await drawPhoto(width)
  mkdirSync(folder, { recursive: true })
  return Array.from({ length: count }, (_, index) => {
    const name = `IMG_${String(index + 1).padStart(4, '0')}.jpg`
    const comment = Buffer.from([0xff, 0xfe, 0, name.length + 2, ...Buffer.from(name)])
    writeFileSync(join(folder, name), Buffer.concat([photo.subarray(0, 2), comment, photo.subarray(2)]))
    return join(folder, name)
  })
}
