import { directUpload, refusalOf, uploadTo, uploadToMarketing, type FileRules, type Upload } from '@/common/uploads'
import type { ApiReply } from '@/core/request'
import { settings } from '@/core/settings'

/** Covers, gifts and goods. */
export const uploadPicture = uploadToMarketing('upload')
export const uploadFilm = uploadToMarketing('upload6')

/** Posters, and the pictures of group buys and their like. The reply's text is the address. */
export const uploadShared = uploadTo('renren-fast/generator/store/upload', {
  baseUrl: () => settings.marketUploadBaseUrl,
  formField: 'file',
  okCode: 0,
  envelope(body) {
    const { code, msg } = (body ?? {}) as Partial<ApiReply>
    return code === undefined ? undefined : { code, msg: msg ?? '', data: Number(code) === 0 ? msg : undefined }
  },
})

export const coverRules: Partial<FileRules> = { what: '头像图片', formats: 'JPG或PNG' }

/** Why a picture is none to share an activity with. */
export function faultOfSharedPicture({ type, size }: File) {
  const faults = [
    !['image/jpeg', 'image/png'].includes(type) && '图片只能是 JPEG或PNG 格式!',
    size >= 2 * 1024 ** 2 && '图片大小不能超过 2MB!',
  ]
  return faults.filter(Boolean).join('') || undefined
}

/**
 * The pictures of an activity go straight to cloud storage, which brings them to the width of the customers' page. It is
 * entered under a column for which the store service is known to sign.
 */
const upload = directUpload('t_sorvane_product', 'img_url')
export const uploadBanner: Upload = async (file, options) => {
  const stored = await upload(file, options)
  if (!stored.ok) return stored
  const url = `${stored.data.url}?x-oss-process=image/resize,w_1000/rotate,0/crop`
  return { ...stored, data: { ...stored.data, url } }
}

const least = 100 * 1024
const kinds = { what: '图片', unit: '张', types: ['image/jpeg', 'image/png'], formats: 'JPG或PNG', maxMb: 20 }
export const bannerRules: Partial<FileRules> = {
  ...kinds,
  refusal: (file) => refusalOf(file, kinds) ?? (file.size < least ? '上传图片大小不能小于100KB!' : undefined),
}
