import { storeApi } from '@/common/apis'
import { createApi, mapData, type CallResult } from '@/core/request'
import { sendForm, storedReply, type Upload, type UploadOptions, type UploadReply } from './upload'
import { randomFileName } from './uploadName'

/** What the store service signs for one upload. */
interface SignedPolicy {
  /** Where the storage takes the form. */
  host: string
  /** What the names of stored files begin with. */
  dir: string
  policy: string
  accessId: string
  callback: string
  signature: string
  tableName: string
  fieldName: string
}

/** The form fields by which the storage knows an upload; `key`, the file's name there, comes with the file. */
const fieldsOf = (signed: SignedPolicy) => ({
  dir: signed.dir,
  policy: signed.policy,
  OSSAccessKeyId: signed.accessId,
  success_action_status: 200,
  callback: signed.callback,
  signature: signed.signature,
  'x:table_name': signed.tableName,
  'x:field_name': signed.fieldName,
})
export type PolicyFields = ReturnType<typeof fieldsOf>

/** A fresh policy for a file whose address a column of a table will hold. It serves one upload. */
export async function loadUploadPolicy(
  tableName: string,
  fieldName: string,
  { quiet }: { quiet?: boolean } = {},
): Promise<CallResult<{ host: string; fields: PolicyFields }>> {
  const result = await storeApi.post<SignedPolicy>('/cloud/getSignedUrl', { tableName, fieldName }, { quiet })
  return mapData(result, (policy) => ({ host: policy.host, fields: fieldsOf(policy) }))
}

/** The storage stands outside our services: it never gets the session token. */
const cloudStorage = createApi({ baseUrl: () => '', headers: () => ({}), signInCodes: [] })

/**
 * Posts a file to the cloud storage under a policy's fields. It answers with what the service behind it says, of which only
 * the file's address is sure.
 */
export const postToStorage = (
  host: string,
  fields: object,
  file: File,
  options?: UploadOptions,
  reply: UploadReply = { envelope: storedReply },
) => {
  const form = new FormData()
  for (const [name, value] of Object.entries(fields)) form.append(name, String(value))
  form.append('file', file, file.name) // the storage reads no field after the file
  return sendForm(cloudStorage, { url: host, data: form }, options, reply)
}

/**
 * Uploads straight to the cloud storage. `nameOf` gives the file's name below the policy's folder.
 *
 *     const upload = directUpload('t_sorvane_remarks', 'img_url')
 *     const result = await upload(file)
 */
export function directUpload(
  tableName: string,
  fieldName: string,
  nameOf = (file: File) => randomFileName(file.name),
): Upload {
  return async (file, options) => {
    const policy = await loadUploadPolicy(tableName, fieldName, options)
    if (!policy.ok) return { ...policy, reply: undefined }
    const { host, fields } = policy.data
    return postToStorage(host, { ...fields, key: fields.dir + nameOf(file) }, file, options)
  }
}
