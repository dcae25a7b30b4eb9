import { Readable } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import type { ReadableStream } from 'node:stream/web'
import busboy from 'busboy'
import { refuse, type Answer, type Call } from '../kernel/endpoint'
import type { Arrived } from './disk'

export interface ArrivedForm {
  fields: Record<string, string>
  /** In the order in which they were sent. */
  files: Arrived[]
}

/**
 * Streams the form of a route with `streams` to the disk, whatever its size, and answers by `use` once all of it is
 * there. Files that `use` hasn't stored are dropped, as is all of a form that breaks off.
 */
export async function withForm(
  { request, services: { disk } }: Call<unknown>,
  use: (form: ArrivedForm) => Answer | Promise<Answer>,
): Promise<Answer> {
  const fields: Record<string, string> = {}
  const arriving: Promise<Arrived | undefined>[] = []

  async function read() {
    const form = busboy({
      headers: { 'content-type': request.headers.get('content-type') ?? '' },
      defParamCharset: 'utf8',
      preservePath: true, // a name may begin with its folder; no name ever becomes a path on the disk
    })
    form.on('field', (name, value) => (fields[name] = value))
    form.on('file', (_, bytes, { filename = '' }) => {
      arriving.push(disk.receive(filename, bytes).catch((error: Error) => void form.destroy(error)))
    })
    await pipeline(Readable.fromWeb(request.body as ReadableStream), form)
  }

  const isRead = await read().then(
    () => true,
    () => false,
  )
  const files = (await Promise.all(arriving)).filter((file) => file !== undefined)
  try {
    return isRead && files.length === arriving.length
      ? await use({ fields, files })
      : refuse('文件没有传完，请重新导入')
  } finally {
    files.forEach(disk.drop)
  }
}
