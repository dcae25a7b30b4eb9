import { ok, refuse, route } from '../kernel/endpoint'

/**
 * Upload controls name the file "upfile", "upfiles", "upload" or "file"; the number at the end of a path tells the real
 * service what it is for.
 */
const storePicture = (path: string) =>
  route('post', path, 'everybody', async ({ form, services }) => {
    const file = [...form.values()].find((value) => typeof value !== 'string')
    return file ? ok(await services.files.keep(file)) : refuse('请选择文件')
  })

/** Films are answered as JSON text within JSON text. */
const storeFilm = route('post', 'sorvane/file/img/10', 'everybody', async ({ form, services }) => {
  const file = form.get('upfile')
  const reply =
    file && typeof file !== 'string'
      ? { state: 'SUCCESS', url: await services.files.keep(file), size: file.size, name: file.name }
      : { state: 'FAIL' }
  return Response.json(JSON.stringify(reply))
})

/** Of the upload service and of the open platform. */
export const uploads = [
  storeFilm,
  storePicture('sorvane/file/img/:kind'),
  storePicture('sorvane/file/uploadImgs/:kind'),
  storePicture('sorvane/file/upload'),
  storePicture('file/uploadImgs/:kind'),
]

export const marketingUploads = [
  storePicture('renren-fast/pre/file/upload'),
  storePicture('renren-fast/pre/file/upload2'),
  storePicture('renren-fast/pre/file/upload6'),
]
