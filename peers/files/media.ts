import { parse } from 'node:path'
import { ok, refuse, route } from '../kernel/endpoint'
import type { MediaUpload } from './records'

const chunkSize = 5 * 1024 ** 2
const bytesPerSecond = 250_000

const partsOf = ({ fileMd5, fileSize }: Readonly<MediaUpload>) => `${fileMd5}-${fileSize}`
const textOf = (form: FormData, name: string) => String(form.get(name) ?? '')

/** Large media arrive in chunks, which are asked for, sent and put together again. */
export const mediaEndpoints = [
  route('post', 'university/media/upload/register', 'everybody', ({ form, collection }) => {
    const fileMd5 = textOf(form, 'fileMd5')
    const fileSize = Number(form.get('fileSize'))
    if (!fileMd5 || !fileSize) return refuse('文件信息不完整')
    if (collection('mediaUploads').where({ fileMd5 })[0]?.fileSize !== fileSize)
      collection('mediaUploads').upsert({ fileMd5 }, { fileSize, chunkSizes: {}, url: '' })
    return ok()
  }),

  route('post', 'university/media/upload/checkchunk', 'everybody', ({ form, collection }) => {
    const upload = collection('mediaUploads').where({ fileMd5: textOf(form, 'fileMd5') })[0]
    if (!upload) return refuse('文件未注册')
    return ok({ fileExist: upload.chunkSizes[Number(form.get('chunk'))] === Number(form.get('chunkSize')) })
  }),

  route('post', 'university/media/upload/uploadchunk', 'everybody', async ({ form, collection, services }) => {
    const fileMd5 = textOf(form, 'fileMd5')
    const chunk = Number(form.get('chunk'))
    const file = form.get('file')
    if (!file || typeof file === 'string') return refuse('分块为空')
    const known = collection('mediaUploads').where({ fileMd5 })[0]
    if (!known) return refuse('文件未注册')
    await services.files.keepPart(partsOf(known), chunk * chunkSize, file)
    // read again: other chunks have arrived meanwhile
    const upload = collection('mediaUploads').where({ fileMd5 })[0]
    if (!upload) return refuse('文件未注册')
    collection('mediaUploads').patch(upload.id, { chunkSizes: { ...upload.chunkSizes, [chunk]: file.size } })
    return ok()
  }),

  route('post', 'university/media/upload/mergechunks', 'everybody', ({ form, collection, services }) => {
    const fileMd5 = textOf(form, 'fileMd5')
    const fileName = textOf(form, 'fileName')
    const fileSize = Number(form.get('fileSize'))
    const upload = collection('mediaUploads').where({ fileMd5 })[0]
    const arrived = Object.values(upload?.chunkSizes ?? {}).reduce((sum, size) => sum + size, 0)
    if (!upload || arrived !== fileSize) return refuse('文件不完整，请重新上传')
    // whoever sends it again, for a lesson that was never saved say, finds it here
    const url = upload.url || services.files.join(partsOf(upload), fileName)
    collection('mediaUploads').patch(upload.id, { url })
    const media = collection('media').insert({
      name: parse(fileName).name,
      url,
      duration: Math.ceil(fileSize / bytesPerSecond),
      definition: textOf(form, 'definition'),
    })
    return ok(media)
  }),
]
