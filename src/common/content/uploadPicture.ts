import type { ApiReply } from '@/core/request'
import { settings } from '@/core/settings'
import { uploadTo } from '@/core/uploads'

/** Pictures of the contents that the operator publishes go to the marketing service, which names the address `ossPath`. */
export const uploadPicture = uploadTo('renren-fast/pre/file/upload', {
  baseUrl: () => settings.marketUploadBaseUrl,
  formField: 'file',
  envelope(body) {
    const { ossPath, msg } = body as Partial<ApiReply> & { ossPath?: string }
    return { code: ossPath ? 1 : 0, msg: msg ?? '', data: ossPath }
  },
})
