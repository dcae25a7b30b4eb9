/* Makes the two copies of a photo that travel with it. A photo that can't be decoded has none. */

const thumbnailWidth = 300

function encode(picture: ImageBitmap, width: number, type: string, quality: number) {
  const canvas = new OffscreenCanvas(width, Math.max(1, Math.floor((width * picture.height) / picture.width)))
  const pen = canvas.getContext('2d')!
  pen.imageSmoothingQuality = 'medium'
  pen.drawImage(picture, 0, 0, canvas.width, canvas.height)
  // a canvas keeps its pixels, 100 MB for a large photo, until it is collected
  return canvas.convertToBlob({ type, quality }).finally(() => (canvas.width = 0))
}

async function copiesOf(photo: File) {
  const picture = await createImageBitmap(photo)
  try {
    return {
      sample: await encode(picture, picture.width, photo.type, 0.8),
      thumbnail: await encode(picture, thumbnailWidth, photo.type, 1),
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
