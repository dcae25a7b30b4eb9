/* A process of its own, so that a photo which breaks the decoder takes nothing else down. It copies one photo at a time. */
import { constants, setPriority } from 'node:os'
import sharp from 'sharp'

const thumbnailWidth = 300

setPriority(constants.priority.PRIORITY_BELOW_NORMAL)
sharp.concurrency(1)
sharp.cache(false)

async function copy({ path, sample, thumbnail }) {
  const photo = sharp(path, { failOn: 'none' })
  const { format } = await photo.metadata()
  if (format !== 'jpeg' && format !== 'png') throw new Error('not a JPEG or PNG')
  // a PNG that is given a quality loses colours
  const encode = (picture, quality) =>
    format === 'png' ? picture.png() : picture.jpeg({ quality, optimiseCoding: false })

  const { width, height } = await encode(photo.rotate(), 80).toFile(sample)
  const thumbnailHeight = Math.max(1, Math.floor((thumbnailWidth * height) / width))
  await encode(sharp(sample).resize(thumbnailWidth, thumbnailHeight, { fit: 'fill' }), 100).toFile(thumbnail)
}

process.on('message', (order) => {
  void copy(order).then(
    () => process.send(''),
    (error) => process.send(error.message),
  )
})
process.on('disconnect', () => process.exit())
