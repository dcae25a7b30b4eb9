import sharp from 'sharp'
import { picture } from '../demo-files'
import { ok, okWith, refuse, route, type Answer } from '../kernel/endpoint'

/**
 * Upload controls name the file "upfile", "upfiles", "upload" or "file"; the number at the end of a path tells the real
 * service what it is for.
 */
const storePicture = (path: string, answer: (url: string, file: File) => Answer = (url) => ok(url)) =>
  route('post', path, 'everybody', async ({ form, services }) => {
    const file = [...form.values()].find((value) => typeof value !== 'string')
    return file ? answer(await services.files.keep(file), file) : refuse('请选择文件')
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

/** Banners are pictures, or films of which the service makes a still picture. */
const storeBanner = storePicture('sorvane/file/img/101', (url, { type, name }) =>
  ok(type.startsWith('video/') ? { url, poster: picture('camera', name) } : { url }),
)

/** The demo has no smaller and no marked copies, only their addresses. */
const storeWithCopies = storePicture('sorvane/file/uploadImgs/2', (url) =>
  ok({ url, thumbnailsUrl: `${url}?small`, waterUrl: `${url}?marked` }),
)

/** Of the upload service and of the open platform. */
export const uploads = [
  storeFilm,
  storeBanner,
  storeWithCopies,
  storePicture('university-manager/banner/img/1'),
  storePicture('sorvane/file/img/:kind'),
  storePicture('sorvane/file/uploadImgs/:kind'),
  storePicture('sorvane/file/upload'),
  storePicture('file/uploadImgs/:kind'),
]

/** Names the address in every way in which the marketing pages read it, and a picture's size. */
const storeForMarketing = (path: string) =>
  route('post', path, 'everybody', async ({ form, services }) => {
    const file = form.get('file')
    if (!file || typeof file === 'string') return refuse('请选择文件')
    const size = file.type.startsWith('image/') ? await sizeOf(file) : {}
    const url = await services.files.keep(file)
    return okWith(url, { ossPath: url, ...size })
  })

async function sizeOf(file: File) {
  try {
    const { width, height } = await sharp(await file.arrayBuffer()).metadata()
    return { width, height }
  } catch {
    return {}
  }
}

/** The pictures of posters and of group buys, and music: their address is the reply's text. */
const storeByText = route('post', 'renren-fast/generator/store/upload', 'everybody', async ({ form, services }) => {
  const file = form.get('file')
  return file && typeof file !== 'string' ? ok(null, await services.files.keep(file)) : refuse('请选择文件')
})

export const marketingUploads = [
  storeForMarketing('renren-fast/pre/file/upload'),
  storeForMarketing('renren-fast/pre/file/upload2'),
  storeForMarketing('renren-fast/pre/file/upload6'),
  storeByText,
]
