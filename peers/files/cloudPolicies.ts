import { signPolicy } from '../cloud/policy'
import { ok, refuse, route } from '../kernel/endpoint'

export const cloudEndpoints = [
  /** A policy for the file whose address the named column will hold. */
  route<{ tableName?: string; fieldName?: string }>('post', 'cloud/getSignedUrl', 'everybody', ({ body, store }) => {
    const { tableName = '', fieldName = '' } = body
    if (!/^\w+$/.test(tableName) || !/^\w+$/.test(fieldName)) return refuse('缺少上传位置')
    const callback = Buffer.from(JSON.stringify({ callbackBody: 'object=${object}' })).toString('base64')
    return ok({ ...signPolicy(`${store.id}/${tableName}/`), callback, tableName, fieldName })
  }),
]
