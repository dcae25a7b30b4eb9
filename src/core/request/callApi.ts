import axios from 'axios'
import { toast } from '../feedback'
import type { ApiReply, RequestDescriptor, RequestWrapper } from './types'

interface CallOptions {
  /** The reply code that means success: 0 on the marketing paths. */
  okCode?: number
  /** Some services send their data under any code. */
  anyCode?: boolean
  /** Shown when the call succeeded. */
  okText?: string
  /** The caller tells the user itself. */
  quiet?: boolean
}

export type CallResult<T> =
  | { ok: true; data: T; msg: string }
  /**
   * `refused`: the service said no; `failed`: it wasn't reached; `declined`: the user didn't confirm; `moved`: the page
   * is on its way elsewhere.
   */
  | { ok: false; why: 'refused' | 'failed' | 'declined' | 'moved'; msg: string; reply?: ApiReply<T>; status?: number }

/** A result with other data: the page in a reply, rows with a mark. What went wrong stays as it is. */
export const mapData = <T, Changed>(result: CallResult<T>, change: (data: T) => Changed): CallResult<Changed> =>
  result.ok ? { ...result, data: change(result.data) } : { ...result, reply: undefined }

/** Sends a request and always comes back, however it ended, having told the user what went wrong. */
export async function callApi<T = unknown>(
  wrapper: RequestWrapper,
  request: RequestDescriptor,
  { okCode = 1, anyCode = false, okText, quiet = false }: CallOptions = {},
): Promise<CallResult<T>> {
  const outcome = await wrapper.settle<T>(request)
  if (outcome.end === 'declined') return { ok: false, why: 'declined', msg: '' }
  if (outcome.end === 'failed') {
    if (axios.isCancel(outcome.error)) return { ok: false, why: 'failed', msg: '' }
    const status = axios.isAxiosError(outcome.error) ? outcome.error.response?.status : undefined
    const msg = status ? `服务暂时不可用（${status}），请稍后重试` : '网络连接失败，请检查网络后重试'
    if (!quiet) toast.error(msg)
    return { ok: false, why: 'failed', msg, status }
  }
  const { reply } = outcome
  if (outcome.end === 'done' && !reply) return { ok: true, data: outcome.value as T, msg: '' } // a file
  if (outcome.end === 'released' && outcome.why === 'moved') return { ok: false, why: 'moved', msg: '', reply }
  if (reply && (Number(reply.code) === okCode || (anyCode && reply.data))) {
    if (okText) toast.success(okText)
    return { ok: true, data: reply.data, msg: reply.msg }
  }
  const told = outcome.end === 'released' && outcome.why === 'told'
  if (!quiet && !told && reply?.msg) toast.error(reply.msg)
  return { ok: false, why: 'refused', msg: reply?.msg ?? '', reply }
}
