import type { Encoding } from './encoder'
import Encoder from './encoder?worker&inline'

/** A copy of a picture, encoded anew: in its own size, unless it gets a width. Fails when the file is no picture. */
export async function compressImage(
  file: File,
  name: string,
  type = 'image/jpeg',
  quality = 0.5,
  width?: number,
): Promise<File> {
  const encoder = new Encoder()
  const encoded = await new Promise<Blob | undefined>((done) => {
    encoder.addEventListener('message', ({ data }) => done(data))
    encoder.addEventListener('error', () => done(undefined))
    encoder.postMessage([file, { type, quality, width }] satisfies [File, Encoding])
  })
  encoder.terminate()
  if (!encoded) throw new Error(`${file.name}: can't be encoded as ${type}`)
  return new File([encoded], name, { type: encoded.type })
}
