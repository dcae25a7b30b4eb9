import { listIn } from '@/core/helpers/texts'
import type { ApiReply } from '@/core/request'
import { uploadTo, type StoredFile } from './upload'

/** How a record keeps its pictures and the copies of each: as JSON texts whose places belong together. */
export interface PictureLists {
  urls: string
  thumbnailUrls: string
  waterUrls: string
}

/** The service makes a small and a marked copy of each picture. */
export const uploadWithCopies = uploadTo('sorvane/file/uploadImgs/2', {
  formField: 'upfiles',
  envelope(body) {
    const reply = body as ApiReply<Record<'url' | 'thumbnailsUrl' | 'waterUrl', string> | null>
    const { url, thumbnailsUrl, waterUrl } = reply.data ?? {}
    // its code says nothing
    return { ...reply, code: Number(Boolean(url)), data: { url, thumbnail: thumbnailsUrl, marked: waterUrl } }
  },
})

/**
 * The copies of the pictures in a `PictureField`, known by the picture's address: whatever is moved or removed, the
 * record's lists keep together.
 *
 *     <PictureField v-model="form.pictures" :max="Infinity" :upload="uploadWithCopies" @stored="copies.note" />
 *     save({ ...form, ...copies.listsOf(form.pictures) })
 */
export function usePictureCopies() {
  const copies = new Map<string, { thumbnail: string | null; marked: string | null }>()
  return {
    /** A picture was stored; one without copies has none. */
    note: ({ url, thumbnail, marked }: StoredFile) =>
      void copies.set(url, { thumbnail: thumbnail ?? null, marked: marked ?? null }),
    /** The addresses of a record's pictures. */
    read({ urls, thumbnailUrls, waterUrls }: Partial<PictureLists>) {
      const [thumbnails, marked] = [listIn(thumbnailUrls), listIn(waterUrls)]
      const pictures = listIn(urls)
      pictures.forEach((url, place) =>
        copies.set(url, { thumbnail: thumbnails[place] ?? '', marked: marked[place] ?? '' }),
      )
      return pictures
    },
    listsOf: (urls: string[]): PictureLists => ({
      urls: JSON.stringify(urls),
      thumbnailUrls: JSON.stringify(urls.map((url) => copies.get(url)?.thumbnail ?? null)),
      waterUrls: JSON.stringify(urls.map((url) => copies.get(url)?.marked ?? null)),
    }),
  }
}
