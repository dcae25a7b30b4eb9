import { toast } from '@/core/feedback'
import { compressImage } from './compressImage'
import type { Upload } from './upload'

const width = 300
const wantedBytes = 10 * 1024
/** From the best on; the last is taken however large it is. */
const qualities = [0.8, 0.6, 0.4, 0.2]

async function smallCopyOf(file: File) {
  let copy: File | undefined
  for (const quality of qualities) {
    copy = await compressImage(file, file.name, 'image/jpeg', quality, width)
    if (copy.size <= wantedBytes) break
  }
  return copy!
}

/**
 * Stores a small copy of each picture too, and is done when both are there: `thumbnail` of what is stored names it.
 *
 *     <PictureField v-model="form.pictureUrl" :upload="withThumbnail(upload)" @stored="form.thumbnailUrl = $event.thumbnail!" />
 */
export const withThumbnail =
  (upload: Upload): Upload =>
  async (file, options) => {
    const copy = await smallCopyOf(file).catch(() => undefined)
    if (!copy) {
      const msg = `${file.name} 不是可以打开的图片`
      if (!options?.quiet) toast.error(msg)
      return { ok: false, why: 'refused', msg }
    }
    const [stored, small] = await Promise.all([
      upload(file, options),
      upload(copy, { signal: options?.signal, quiet: true }),
    ])
    if (!stored.ok) return stored
    return small.ok ? { ...stored, data: { ...stored.data, thumbnail: small.data.url } } : small
  }
