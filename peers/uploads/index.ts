import { ok, refuse, route } from '../kernel/endpoint'

/** Upload controls name the file "upfile" or "file"; the number at the end tells the real service what it is for. */
const storePicture = (path: string) =>
  route('post', path, async ({ form, services }) => {
    const file = form.get('upfile') ?? form.get('file')
    return file instanceof File ? ok(await services.files.keep(file)) : refuse('请选择文件')
  })

export const uploads = [
  storePicture('sorvane/file/img/:kind'),
  storePicture('sorvane/file/uploadImgs/:kind'),
  storePicture('file/uploadImgs/:kind'),
]

export const marketingUploads = [
  storePicture('renren-fast/pre/file/upload'),
  storePicture('renren-fast/pre/file/upload2'),
  storePicture('renren-fast/pre/file/upload6'),
]
