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

/** Of the upload service and of the open platform. */
export const uploads = [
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
