import { parse } from 'node:path'
import { ok, refuse, route } from '../kernel/endpoint'

const chunkSize = 5 * 1024 ** 2
const bytesPerSecond = 250_000

const textOf = (form: FormData, name: string) => String(form.get(name) ?? '')

/** Large media arrive in chunks, which are asked for, sent and put together again. */
export const mediaEndpoints = [
  route('post', 'university/media/upload/register', 'everybody', ({ form, collection }) => {
    const fileMd5 = textOf(form, 'fileMd5')
    if (!fileMd5 || !Number(form.get('fileSize'))) return refuse('文件信息不完整')
    if (!collection('mediaUploads').where({ fileMd5 })[0])
      collection('mediaUploads').insert({ fileMd5, chunkSizes: {} })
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
    if (!collection('mediaUploads').where({ fileMd5 })[0]) return refuse('文件未注册')
    await services.files.keepPart(fileMd5, chunk * chunkSize, file)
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
    const media = collection('media').insert({
      name: parse(fileName).name,
      url: services.files.join(fileMd5, fileName),
      duration: Math.ceil(fileSize / bytesPerSecond),
      definition: textOf(form, 'definition'),
    })
    collection('mediaUploads').remove(upload.id)
    return ok(media)
  }),
]
