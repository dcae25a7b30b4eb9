/** A copy of a picture, encoded anew: in its own size, unless it gets a width. Fails when the file is no picture. */
export async function compressImage(
  file: File,
  name: string,
  type = 'image/jpeg',
  quality = 0.5,
  width?: number,
): Promise<File> {
  const picture = await createImageBitmap(file)
  const scale = width ? Math.min(1, width / picture.width) : 1
  const canvas = document.createElement('canvas')
  canvas.width = Math.round(picture.width * scale)
  canvas.height = Math.max(1, Math.round(picture.height * scale))
  const surface = canvas.getContext('2d')!
  surface.imageSmoothingQuality = 'high'
  if (type === 'image/jpeg') {
    // JPEG knows no transparency: without a ground, clear parts would turn black
    surface.fillStyle = '#fff'
    surface.fillRect(0, 0, canvas.width, canvas.height)
  }
  surface.drawImage(picture, 0, 0, canvas.width, canvas.height)
  picture.close()
  const encoded = await new Promise<Blob | null>((done) => canvas.toBlob(done, type, quality))
  if (!encoded) throw new Error(`${file.name}: can't be encoded as ${type}`)
  return new File([encoded], name, { type: encoded.type })
}
