/** A copy of a picture in its own size, encoded anew. Fails when the file is no picture. */
export async function compressImage(file: File, name: string, type = 'image/jpeg', quality = 0.5): Promise<File> {
  const picture = await createImageBitmap(file)
  const canvas = document.createElement('canvas')
  canvas.width = picture.width
  canvas.height = picture.height
  const surface = canvas.getContext('2d')!
  if (type === 'image/jpeg') {
    // JPEG knows no transparency: without a ground, clear parts would turn black
    surface.fillStyle = '#fff'
    surface.fillRect(0, 0, canvas.width, canvas.height)
  }
  surface.drawImage(picture, 0, 0)
  picture.close()
  const encoded = await new Promise<Blob | null>((done) => canvas.toBlob(done, type, quality))
  if (!encoded) throw new Error(`${file.name}: can't be encoded as ${type}`)
  return new File([encoded], name, { type: encoded.type })
}
