import { openPlatform } from '@/common/apis'
import { toast } from '@/core/feedback'
import type { ApiReply, CallResult, RequestDescriptor, Api } from '@/core/request'
import { settings } from '@/core/settings'

export interface StoredFile {
  /** The address that a record keeps. */
  url: string
  /** A still picture of a video, where the service makes one. */
  poster?: string
  /** A small copy for lists, where one was stored too. */
  thumbnail?: string
  /** A copy with the store's watermark, where the service makes one. */
  marked?: string
  /** As the service tells them. */
  name?: string
  size?: number
  /** Of a picture. */
  width?: number
  height?: number
}

export interface UploadOptions {
  /** Told the share of the file that is sent, from 0 to 1. */
  onProgress?: (share: number) => void
  signal?: AbortSignal
  /** The caller tells the user itself. */
  quiet?: boolean
}

/** Sends a file to one certain place and says where it is stored. One that asks the user first may have `declined`. */
export type Upload = (file: File, options?: UploadOptions) => Promise<CallResult<StoredFile>>

export interface UploadReply {
  /** The reply code that means success: 0 on the marketing paths. */
  okCode?: number | number[]
  /** Where the reply names the address elsewhere than in `data`: puts it there. */
  envelope?: (body: unknown) => ApiReply | undefined
}

/** What the editor kits and the content screens are answered. */
interface EditorReply {
  code?: number | string
  msg?: string
  data?: StoredAddress | StoredAddress[] | null
  errno?: number
  uploaded?: number
  url?: string
  error?: { message?: string }
}
type StoredAddress = string | { url: string }

/**
 * For whatever answers in the format of an editor kit, or hardly in any: the address, or a list with it, beside any code but
 * 0, or none; under `url` with `uploaded`; under `data` with `errno`.
 */
export function editorReply(body: unknown): ApiReply | undefined {
  if (typeof body !== 'object' || body === null) return undefined
  const { code, errno, uploaded, data, url, msg, error } = body as EditorReply
  const isRefused = Number(code) === 0 || Boolean(errno) || uploaded === 0
  const [stored] = [data ?? url ?? []].flat()
  const outcome = stored ? 1 : Number(code ?? 1)
  return { code: isRefused ? 0 : outcome, msg: msg ?? error?.message ?? '', data: stored }
}

interface UploadPath extends UploadReply {
  baseUrl?: () => string
  /** The name under which the form carries the file, or several. */
  formField?: string | string[]
  /** Further fields of the form. */
  fields?: () => Record<string, string>
}

/** Uploads to a path of the upload service, such as "sorvane/file/img/2", or of another service. */
export function uploadTo(
  path: string,
  {
    baseUrl = () => settings.uploadBaseUrl,
    formField = path.includes('uploadImgs') ? 'file' : 'upfile',
    fields = () => ({}),
    ...reply
  }: UploadPath = {},
): Upload {
  return (file, options) => {
    const form = new FormData()
    for (const [name, value] of Object.entries(fields())) form.append(name, value)
    for (const name of [formField].flat()) form.append(name, file, file.name)
    const url = new URL(baseUrl() + path, location.href).href
    return sendForm(openPlatform, { url, data: form }, options, reply)
  }
}

/** For what the cloud storage answers: it has the file once the service behind it names what became of it, whatever its code. */
export function storedReply(body: unknown): ApiReply | undefined {
  if (typeof body !== 'object' || body === null) return undefined
  const { code = 0, msg = '', data } = body as Partial<ApiReply>
  return { code: data ? 1 : code, msg, data }
}

/** Codes under which the marketing service answers; by any other one it sends the page elsewhere, or says no. */
const answerCodes = [0, 1, 10, 500]

/** A picture's address comes as `ossPath` with its size, any other as `data`. */
function marketingReply(body: unknown): ApiReply | undefined {
  if (typeof body !== 'object' || body === null) return undefined
  const { code = 0, msg = '', data, ossPath, width, height } = body as Partial<ApiReply> & Record<string, unknown>
  const url = ossPath ?? (answerCodes.includes(Number(code)) && data)
  return url ? { code: 1, msg, data: { url, width, height } } : { code, msg, data }
}

/** Uploads to the marketing service, where activities, their goods and the operator's contents keep their pictures. */
export const uploadToMarketing = (path: string) =>
  uploadTo(`renren-fast/pre/file/${path}`, {
    baseUrl: () => settings.marketUploadBaseUrl,
    formField: 'file',
    envelope: marketingReply,
  })

/** What the HTTP client calls with its progress, where somebody wants to know the share. */
export const progressHandler = (onProgress: UploadOptions['onProgress']) =>
  onProgress && (({ progress = 0 }: { progress?: number }) => onProgress(progress))

/** Posts a form with a file. Only a reply that names the stored file's address is a success. */
export async function sendForm(
  service: Api,
  request: Pick<RequestDescriptor, 'url' | 'data'>,
  { onProgress, signal, quiet }: UploadOptions = {},
  reply: UploadReply = {},
): Promise<CallResult<StoredFile>> {
  const post = { ...request, method: 'post', signal, onUploadProgress: progressHandler(onProgress) } as const
  const result = await service.send<string | StoredFile | null>(post, { ...reply, quiet: true })
  if (result.ok) {
    const stored = typeof result.data === 'string' ? { url: result.data } : result.data
    if (stored?.url) return { ...result, data: stored }
  }
  const why = result.ok ? 'refused' : result.why
  const msg = (!result.ok && result.msg) || '上传失败，请重试'
  if (!quiet && !signal?.aborted && why !== 'moved') toast.error(msg)
  return { ok: false, why, msg, status: result.ok ? undefined : result.status }
}
