import { Hono } from 'hono'
import type { Files } from '../kernel/endpoint'
import type { Records } from '../kernel/records'
import { cloudAddress, refusalOf } from './policy'

/** What the service that signed for a file hears of it. */
export interface StoredObject {
  key: string
  url: string
  size: number
  /** The form's `x:case_name`. */
  caseName: string
}

/**
 * The cloud object storage, as far as clients see it: takes form uploads with a signed policy, answers with what the
 * service's callback says, and serves what it holds by its key.
 */
export function createCloud({ collection }: Records, files: Files, tell: (file: StoredObject) => object | undefined) {
  const app = new Hono({ strict: false })

  app.post('/', async ({ req, json }) => {
    const fields = [...(await req.formData())]
    const filePlace = fields.findIndex(([name]) => name === 'file')
    const file = fields[filePlace]?.[1]
    // the storage reads no field that comes after the file
    const text = (name: string) => String(fields.slice(0, filePlace).find((field) => field[0] === name)?.[1] ?? '')
    if (!file || typeof file === 'string') return refuse(400, 'InvalidArgument', 'The form has no file.')

    const key = text('key').replace('${filename}', () => file.name)
    const refusal = refusalOf({
      key,
      size: file.size,
      policy: text('policy'),
      accessId: text('OSSAccessKeyId'),
      signature: text('signature'),
    })
    if (refusal) return refuse(403, ...refusal)

    collection('cloudObjects').upsert({ key }, { file: await files.keep(file) })
    const url = `${cloudAddress}/${key.split('/').map(encodeURIComponent).join('/')}`
    const filed = tell({ key, url, size: file.size, caseName: text('x:case_name') })
    return json({ code: 1, msg: '上传成功', data: filed ?? { url } })
  })

  app.get('/:key{.+}', ({ req }) => {
    const object = collection('cloudObjects').where({ key: req.param('key') })[0]
    return object
      ? files.serve(object.file.split('/').at(-1)!, req.header('range'))
      : refuse(404, 'NoSuchKey', 'The specified key does not exist.')
  })
  return app
}

function refuse(status: number, code: string, message: string) {
  const body = `<?xml version="1.0" encoding="UTF-8"?>\n<Error><Code>${code}</Code><Message>${message}</Message></Error>`
  return new Response(body, { status, headers: { 'Content-Type': 'application/xml' } })
}
