import { createHash } from 'node:crypto'
import type { HttpBindings } from '@hono/node-server'
import type { Context, MiddlewareHandler } from 'hono'
import { answerOnce } from './answers'
import { paramsOf } from './callLog'
import { refuse, type Answer, type Call, type Caller, type Callers, type Fields, type Services } from './endpoint'
import type { Records } from './records'
import type { Routes } from './routes'
import type { readTold } from './told'

export interface FamilyOptions {
  /** What stands before the paths of its endpoints. */
  address: string
  /** The text behind a signed body; absent where a service doesn't check signatures. */
  signingText?: string
  /** The envelope's success code: 0 on the marketing paths. */
  okCode?: number
  /** Leaves out what only this stand-in tells: unknown addresses, and fields beyond those of `readTold`. */
  told?: ReturnType<typeof readTold>
  /** Answers a save whose key it knows as it did the first time. */
  keepsKeys?: boolean
}

/** Who calls with this token, and what speaks against answering them; `callerId` tells one from another. */
export type Admit = (
  records: Records,
  token: string,
  callers: Callers,
) => { caller: Caller; callerId?: number; refusal?: Answer }

/** One server family: its endpoints behind the checks of session and signature, answering in its envelope. */
export function createFamily(
  records: Records,
  services: Services,
  routes: Routes,
  admit: Admit,
  { address, signingText, okCode = 1, told, keepsKeys }: FamilyOptions,
): MiddlewareHandler {
  const envelope = (answer: Answer) =>
    answer.ok
      ? { code: okCode, msg: answer.msg ?? '操作成功', data: answer.data, ...answer.beside }
      : {
          code: answer.code ?? (okCode === 0 ? 500 : 0),
          msg: answer.msg,
          data: answer.data ?? null,
          errorCode: answer.errorCode,
        }

  const answerTo = answerOnce(records)

  return async (context, next) => {
    const found = routes.find(context.req.method, new URL(context.req.url).pathname.slice(address.length))
    if (!found) return next()
    const { endpoint, params } = found
    const asTold = told?.(`${address}/${endpoint.path}`)
    if (told && !asTold) return next()
    const json = (body: object) => context.json(asTold ? asTold(body) : body)
    if (keepsKeys) context.header('Accept-Idempotency-Key', 'true')
    const start = performance.now()
    const call = { ...(await read(context, records, services, endpoint.streams)), params }
    if (signingText !== undefined && endpoint.method === 'post' && !isSigned(context, call.text, signingText)) {
      return json(envelope(refuse('签名校验失败')))
    }
    const { caller, callerId, refusal } = admit(records, call.token, endpoint.callers)
    try {
      const handle = () => endpoint.handler({ ...call, ...caller })
      const key = keepsKeys ? keyOf(context, callerId) : undefined
      const answer = refusal ?? (await answerTo(key, handle))
      if (key && records.collection('answers').where({ key }).length) {
        context.header('Idempotency-Key', context.req.header('idempotency-key'))
      }
      return answer instanceof Response ? answer : json(envelope(answer))
    } finally {
      if (endpoint.isLogged) {
        services.callLog.note({
          caller,
          method: `${address}/${endpoint.path.replace(/^\//, '')}`,
          params: paramsOf(call),
          ip: ipOf(context),
          start,
        })
      }
    }
  }
}

/** Only a server that listens knows it. */
const ipOf = ({ env }: Context) => (env as Partial<HttpBindings> | undefined)?.incoming?.socket.remoteAddress ?? ''

/** Keys are the page's own: one user's never fits another's. */
function keyOf(context: Context, callerId?: number) {
  const key = context.req.header('idempotency-key')
  return key && `${callerId ?? ''} ${key}`
}

type ReadCall = Omit<Call, keyof Caller | 'params'> & { text: string | undefined }

async function read(context: Context, records: Records, services: Services, streams: boolean): Promise<ReadCall> {
  const isForm = context.req.header('content-type')?.startsWith('multipart/form-data')
  const text = isForm || streams ? undefined : await context.req.text()
  const isFields = context.req.header('content-type')?.startsWith('application/x-www-form-urlencoded')
  const fieldsOf = (sent: string): Fields =>
    isFields ? Object.fromEntries(new URLSearchParams(sent)) : JSON.parse(sent)
  return {
    collection: records.collection,
    services,
    token: context.req.header('erptoken') ?? '',
    text,
    body: text ? fieldsOf(text) : {},
    form: isForm && !streams ? await context.req.formData() : new FormData(),
    query: context.req.query(),
    request: context.req.raw,
  }
}

/** A form is signed as "{}", a missing body as the word "undefined". */
function isSigned(context: Context, text: string | undefined, signingText: string): boolean {
  const body = text === undefined ? '{}' : text || 'undefined'
  const digest = createHash('md5')
    .update(body + signingText)
    .digest('hex')
  return context.req.header('signcheck') === '1' && context.req.header('sign') === digest
}
