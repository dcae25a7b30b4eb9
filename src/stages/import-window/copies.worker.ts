/* Makes the two copies of a photo that travel with it. A photo that can't be decoded has none. */

const thumbnailWidth = 300

/** Keeps its canvas from photo to photo: new memory for the pixels, 100 MB of a large one, costs a third of the time. */
function createEncoder(quality: number) {
  const canvas = new OffscreenCanvas(1, 1)
  const pen = canvas.getContext('2d', { willReadFrequently: true })!
  return (picture: ImageBitmap, width: number, type: string) => {
    const height = Math.max(1, Math.floor((width * picture.height) / picture.width))
    if (canvas.width !== width || canvas.height !== height) Object.assign(canvas, { width, height })
    pen.imageSmoothingQuality = 'medium'
    pen.clearRect(0, 0, width, height)
    pen.drawImage(picture, 0, 0, width, height)
    return canvas.convertToBlob({ type, quality })
  }
}

const [encodeSample, encodeThumbnail] = [createEncoder(0.8), createEncoder(1)]

async function copiesOf(photo: File) {
  const picture = await createImageBitmap(photo)
  try {
    return {
      sample: await encodeSample(picture, picture.width, photo.type),
      thumbnail: await encodeThumbnail(picture, thumbnailWidth, photo.type),
    }
  } finally {
    picture.close()
  }
}

export type Copies = Partial<Awaited<ReturnType<typeof copiesOf>>>

self.addEventListener('message', ({ data }: MessageEvent<File>) => {
  void copiesOf(data)
    .catch((): Copies => ({}))
    .then((copies) => self.postMessage(copies))
})
