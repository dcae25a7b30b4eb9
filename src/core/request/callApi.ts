import { ask, toast } from '../feedback'
import { watchUser } from '../nextUser'
import { sessionToken } from '../session'
import { followRefusal } from './outdated'
import { readReply } from './readReply'
import { codeOf, envelopeOf, openInPlace, reportSessionGone, unpack } from './replies'
import { beginSave, keeperOf, keepsKeys } from './saveKeys'
import { send, type Failure } from './send'
import type { ApiReply, ApiTraits, RequestDescriptor } from './types'

export interface CallOptions {
  /** The reply code that means success here, where it isn't that of the service. */
  okCode?: number | readonly number[]
  /** The result's `data` is the whole reply: some services put fields beside their own `data`. */
  whole?: boolean
  /** Brings the reply of a service without the usual envelope into one; undefined for what can't be read. */
  envelope?: (body: unknown) => ApiReply | undefined
  /** Only these codes refuse, and any other one means success; none do where `[]` says that the code tells nothing. */
  refusalCodes?: readonly number[]
  /** Fields that have another form here than in the other replies of the server. */
  fields?: ApiTraits['fields']
  /** Shown when the call succeeded. */
  okText?: string
  /** The caller tells the user itself. */
  quiet?: boolean
  /** The service may refuse while there is nothing yet: the user hears nothing of that, and a list hasn't failed. */
  mayBeNone?: boolean
  /** Taken where the service doesn't know the request; the user hears nothing of that. */
  otherWay?: () => Promise<CallResult<unknown>>
  /** Of a session that isn't in place yet. */
  token?: string
  /** Of a save that may have gone out before, in an earlier window say. */
  saveKey?: string
}

export type CallResult<T> =
  | {
      ok: true
      data: T
      msg: string
      /** The service would answer the same again: it has saved something. */
      isKept?: boolean
    }
  /**
   * `refused`: the service said no, so nothing was done; `failed`: no answer came that can be read, so it may have been
   * done all the same; `declined`: a step before it held it back; `moved`: the session has ended, or the page is on its
   * way elsewhere.
   */
  | {
      ok: false
      why: 'refused' | 'failed' | 'declined' | 'moved'
      msg: string
      reply?: ApiReply<T>
      status?: number
      /** The service agreed and sent nothing where a record was expected. To a list that is no row. */
      isEmpty?: boolean
      /** A refusal that may only mean that there is nothing yet. A list keeps what it shows. */
      mayBeNone?: boolean
      /**
       * Of a save without an answer, where the service knows saves again: sends the very same once more. If it was done, it
       * isn't done again, and its answer comes.
       */
      again?: () => Promise<CallResult<unknown>>
      /** Of a save without an answer: its outcome is known by now, and the next one like it is a second one. */
      end?: () => void
    }

/**
 * Of what the caller can do without: a refusal counts as nothing, as does an answer with nothing in it, and only one that
 * didn't come holds it up.
 */
export const unlessRefused = <T>(result: CallResult<T>): CallResult<T | null> =>
  !result.ok && (result.why === 'refused' || result.isEmpty) ? { ok: true, data: null, msg: '' } : result

/** For a step before a request that has held it back, and has told the user why. */
export const notSent: CallResult<never> = { ok: false, why: 'declined', msg: '' }

/** For what this user isn't told, however often they ask. */
export const untold: CallResult<never> = { ok: false, why: 'refused', msg: '' }

/** For a record of which the service has nothing any more. */
export const gone: CallResult<never> = { ok: false, why: 'failed', msg: '', isEmpty: true }

/** For a save that wants what is there already. */
export const alreadyDone: CallResult<null> = { ok: true, data: null, msg: '' }

/** Services write an empty list as `null`, whichever it is. */
export type Sent<T> = T extends readonly unknown[] ? T | null : T

/**
 * A result with other data: the page in a reply, rows with a mark. What went wrong stays as it is, and a reply that lacks
 * what `change` reads counts as none.
 */
export function mapData<T, Changed>(result: CallResult<T>, change: (data: T) => Changed): CallResult<Changed> {
  if (!result.ok) {
    const { again } = result
    return {
      ...result,
      reply: undefined,
      again: again && (async () => mapData((await again()) as CallResult<T>, change)),
    }
  }
  try {
    return { ...result, data: change(result.data) }
  } catch (error) {
    const isEmpty = (result.data ?? null) === null
    if (!isEmpty) console.error(error)
    return { ok: false, why: 'failed', msg: '', isEmpty }
  }
}

const redirectCode = 304
/** The status of a server that doesn't know the request, and so has done nothing. */
const unknownRequest = 404

/** The one road to the services, which their clients take. It always comes back, however the request ended, having told the user what went wrong. */
export async function callApi<T = unknown>(
  api: ApiTraits,
  request: RequestDescriptor,
  options: CallOptions = {},
): Promise<CallResult<Sent<T>>> {
  const token = options.token ?? sessionToken.get() ?? ''
  const hasLeft = watchUser()
  const save = await beginSave(api, request, token)
  const saveKey = options.saveKey ?? save?.key
  const result = await resultOf(api, request, { ...options, token, saveKey })
  if (save && !result.ok && result.why === 'failed') {
    result.end = () => save.end(true)
    if (keepsKeys(keeperOf(api, request))) result.again = () => callApi(api, request, { ...options, saveKey })
  } else save?.end(result.ok && result.isKept)
  // what was asked for another person is nothing to whoever works here, nor does its next step go out in their name
  if (token && hasLeft() && options.token === undefined) return { ok: false, why: 'moved', msg: '' }
  if (!result.ok && result.status === unknownRequest && options.otherWay) {
    return (await options.otherWay()) as CallResult<Sent<T>>
  }
  if (!result.ok && result.why === 'refused') void followRefusal(result.msg)
  if (result.ok) {
    if (options.okText) toast.success(options.okText)
  } else if (result.msg && !options.quiet && !result.mayBeNone) {
    const staysInBox = api.refusesInBox && result.reply && codeOf(result.reply) === 0
    if (staysInBox) void ask(result.msg, { title: '友情提示' })
    else toast.error(result.msg)
  }
  return result as CallResult<Sent<T>>
}

async function resultOf(
  api: ApiTraits,
  request: RequestDescriptor,
  {
    okCode = api.okCode ?? 1,
    refusalCodes,
    whole = false,
    envelope = envelopeOf,
    fields,
    token,
    saveKey,
    quiet,
    mayBeNone,
  }: CallOptions & { token: string },
): Promise<CallResult<unknown>> {
  const sending = { token, saveKey, quiet }
  let answer = await send(api, request, sending)
  if (saveKey && keepsKeys(keeperOf(api, request)) && isBroken(answer)) answer = await send(api, request, sending)
  if ('failure' in answer) {
    const { status } = answer
    return { ok: false, why: status === unknownRequest ? 'refused' : 'failed', msg: wordsFor(answer), status }
  }

  const body = answer.body instanceof Blob ? await unpack(answer.body) : answer.body
  if (body instanceof Blob) return { ok: true, data: body, msg: '' }
  const reply = replyIn(body, envelope)
  if (!reply) return { ok: false, why: 'failed', msg: '服务器的回应无法识别，请检查网络（如 WiFi 是否需要登录）后重试' }

  readReply(reply, fields ? { ...api.fields, ...fields } : api.fields)
  const code = codeOf(reply)
  const hasSessionEnded = api.signInCodes.includes(code)
  // what is said of an older session is nothing to whoever has signed in since
  if (hasSessionEnded && token === (sessionToken.get() ?? '')) reportSessionGone()
  if (hasSessionEnded || (api.redirects && code === redirectCode && openInPlace(reply.data))) {
    return { ok: false, why: 'moved', msg: '', reply }
  }
  const msg = typeof reply.msg === 'string' ? reply.msg : ''
  const isOkCode = refusalCodes ? !refusalCodes.includes(code) : [okCode].flat().includes(code)
  const mayBeEmpty = api.heedsNoCode === 'shown' || Number.isNaN(code)
  const isDone = isOkCode || (api.heedsNoCode && bringsSomething(reply.data, mayBeEmpty))
  if (isDone && !request.responseType) return { ok: true, data: whole ? reply : reply.data, msg, isKept: answer.isKept }
  return { ok: false, why: 'refused', msg: (!isDone && msg.trim()) || '操作未成功，请稍后重试', reply, mayBeNone }
}

/** A refusal may bring words, an empty list or a record with nothing in it: a form would save them over what is stored. */
function bringsSomething(data: unknown, mayBeEmpty: boolean) {
  if (mayBeEmpty && (Array.isArray(data) || typeof data === 'string')) return data !== ''
  const isSet = (part: unknown) => (mayBeEmpty && Array.isArray(part)) || String(part ?? '') !== ''
  return typeof data === 'number' || (typeof data === 'object' && Object.values(data ?? {}).some(isSet))
}

/** Whatever keeps an envelope from being read, such as the page of a gateway in its place, it is none. */
function replyIn(body: unknown, envelope: NonNullable<CallOptions['envelope']>) {
  try {
    return envelope(body)
  } catch {
    return undefined
  }
}

/** The connection ended before the answer came, be it that of the host or of a gateway. */
const isBroken = (answer: Awaited<ReturnType<typeof send>>) =>
  'failure' in answer && answer.failure === 'unreached' && (answer.status ?? 502) >= 502

export const notOffered = '当前服务器不提供这项功能'

function wordsFor({ failure, status }: Failure) {
  if (failure === 'cancelled') return ''
  if (failure === 'invalid') return '无效的请求'
  if (failure === 'silent') return '服务器没有回应。如果刚才在保存，请先确认是否已生效再重试'
  if (status === unknownRequest) return notOffered
  return status ? `服务暂时不可用（${status}），请稍后重试` : '网络连接失败，请检查网络后重试'
}
