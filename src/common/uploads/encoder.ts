/** A worker: on the page, a photo of 24 megapixels would stop everything for a second. */

export interface Encoding {
  type: string
  quality: number
  /** Pictures that are wider get this width. */
  width?: number
}

async function encode(file: File, { type, quality, width = Infinity }: Encoding) {
  const picture = await createImageBitmap(file)
  const scale = Math.min(1, width / picture.width)
  const canvas = new OffscreenCanvas(Math.round(picture.width * scale), Math.max(1, Math.round(picture.height * scale)))
  const surface = canvas.getContext('2d')!
  surface.imageSmoothingQuality = 'high'
  if (type === 'image/jpeg') {
    // JPEG knows no transparency: without a ground, clear parts would turn black
    surface.fillStyle = '#fff'
    surface.fillRect(0, 0, canvas.width, canvas.height)
  }
  surface.drawImage(picture, 0, 0, canvas.width, canvas.height)
  picture.close()
  return canvas.convertToBlob({ type, quality })
}

addEventListener('message', async ({ data }: MessageEvent<[File, Encoding]>) => {
  postMessage(await encode(...data).catch(() => undefined))
})
