import { readableAddress } from '@/common/image-server'
import { pictureOf, type Photo } from '@/common/photos'
import { compressImage } from '@/common/uploads'
import { toast } from '@/core/feedback'
import { saveFile } from '@/core/host'
import { whileBusy } from '@/core/presses'

/** Puts a photo among the user's downloads, as a PNG of its full size. */
export const savePhoto = (photo: Photo) =>
  whileBusy(async () => {
    const name = `${photo.name.replace(/\.\w+$/, '') || 'photo'}.png`
    try {
      const reply = await fetch(readableAddress(pictureOf(photo, 'full')))
      // whatever comes in place of the photo fails as a picture
      saveFile(await compressImage(new File([await reply.blob()], photo.name), name, 'image/png'), name)
    } catch {
      toast.error('图片保存失败')
    }
  })
