import { uploadTo } from '@/common/uploads'
import type { ApiReply } from '@/core/request'
import { settings } from '@/core/settings'

const store = (path: string, isStored: (reply: Partial<ApiReply>) => unknown) =>
  uploadTo(path, {
    baseUrl: () => settings.openPlatformBaseUrl,
    envelope(body) {
      const reply = (body ?? {}) as Partial<ApiReply>
      const data = typeof reply.data === 'number' ? String(reply.data) : reply.data
      return { code: isStored(reply) ? 1 : 0, msg: reply.msg ?? '', data }
    },
  })

/** An address in the reply is the picture's, whatever the code says. */
export const uploadPicture = store('sorvane/file/img/1', ({ data }) => data)

const isTaken = ({ code }: Partial<ApiReply>) => Number(code) !== 0
export const uploadMaterial = store('sorvane/file/img/24', isTaken)
/** What it calls an address is the number of the batch. */
export const uploadInviteCodes = store('sorvane/file/csv', isTaken)
