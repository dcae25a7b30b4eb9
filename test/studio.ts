import { CanceledError, type AxiosResponse } from 'axios'
import { ElMessage, ElMessageBox, ElNotification } from 'element-plus'
import { onTestFinished } from 'vitest'
import type { ComponentInternalInstance } from 'vue'
import { makeWay } from '@/core/nextUser'
import { httpClient } from '@/core/request/send'
import { knownAnswers } from '../peers/told'
import { connectPeers, putSession } from './peers'
import { settled, traffic } from './settled'

type Fields = Record<string, unknown>

export interface SentRequest {
  method: string
  path: string
  /** Whole, with the query as it was written. */
  url: string
  headers: Headers
  /** The body, unless it is a form. */
  text: string
  /** The fields of the address's query and of the body; a body that is a list stands as it is. */
  data: Fields
}

/** The end of a path, in whole steps ('serviceType/save', 'save'), or a pattern for it. */
type Path = string | RegExp
/** Nothing lets the request go on to the demo studio. */
type Answer = (request: SentRequest) => Response | undefined | Promise<Response | undefined>

export type Role = NonNullable<Parameters<typeof putSession>[1]>

export interface StudioOptions {
  /** Who is signed in: the store's manager unless given. */
  as?: Role | 'nobody'
  /**
   * What the test needs beyond the answers that the real services are known to give, in the form of `peers/told.ts`:
   * `'erpOrder/getShotTypes data(id shotType)'`. It shows what customers may have to do without.
   */
  beyond?: string[]
  /** The services do no save twice whose key they know; the real ones aren't known to. */
  keepsKeys?: boolean
}

export type Studio = ReturnType<typeof openStudio>
let current: Studio | undefined

/** The studio that this test has opened, else a new one. */
export const studioOfTest = (options?: StudioOptions): Studio => current ?? openStudio(options)

/**
 * A fresh demo studio behind all requests, for one test. `openScreen` opens one by itself; a test without a screen, or
 * one that has something to arrange first, calls this. `refuse`, `answer` and `cutOff` return what undoes them.
 */
export function openStudio({ as = '店长', beyond = [], keepsKeys = false }: StudioOptions = {}) {
  const requests: SentRequest[] = []
  const rules = new Set<{ path: Path; answer: Answer }>()
  const holds = new Set<{ path: Path; until: Promise<void> }>()
  const losses: Path[] = []
  const accepted: Path[] = []
  let underWay = 0

  /** Nobody waits for what only the test can bring to an end. */
  async function aside<T>(waiting: T | Promise<T>, signal: AbortSignal) {
    if (signal.aborted) return waiting
    let isBack = false
    function comeBack() {
      if (!isBack) underWay++
      isBack = true
    }
    underWay--
    signal.addEventListener('abort', comeBack)
    return Promise.resolve(waiting).finally(comeBack)
  }

  const peers = connectPeers(
    async (request, served) => {
      const seen = await read(request.clone())
      requests.push(seen)
      const hold = [...holds].find(({ path }) => fits(path, seen))
      if (hold) holds.delete(hold)
      let response: Response | undefined
      for (const rule of [...rules].toReversed()) {
        if (fits(rule.path, seen)) response ??= await aside(rule.answer(seen), request.signal)
      }
      response ??= await served()
      if (accepted.some((path) => fits(path, seen))) response = await acceptedOf(response, seen)
      if (hold) await aside(hold.until, request.signal)
      const loss = losses.findIndex((path) => fits(path, seen))
      if (loss >= 0 && losses.splice(loss, 1)) throw new TypeError('fetch failed')
      return response
    },
    { known: [knownAnswers, ...beyond].join('\n'), keepsKeys },
  )
  const send = httpClient.defaults.adapter as (config: unknown) => Promise<AxiosResponse>
  let giveUp!: () => void
  const end = new Promise<never>((_, reject) => (giveUp = () => reject(new CanceledError())))
  end.catch(() => {})
  httpClient.defaults.adapter = (config) => {
    underWay++
    return Promise.race([send(config), end]).finally(() => underWay--)
  }

  function answer(path: Path, reply: Answer | { code: unknown; msg?: string; data?: unknown }) {
    const rule = { path, answer: typeof reply === 'function' ? reply : () => Response.json(reply) }
    rules.add(rule)
    return () => void rules.delete(rule)
  }

  const keyOf = ({ headers }: SentRequest) => headers.get('idempotency-key')
  const isRepeated = (request: SentRequest, place: number) =>
    keyOf(request) !== null && requests.slice(0, place).some((earlier) => keyOf(earlier) === keyOf(request))

  const studio = {
    ...peers,
    /** Who is signed in. */
    user: (as === 'nobody' ? undefined : putSession(peers, as)) as ReturnType<typeof putSession>,
    /** Somebody signs in, after the records were changed, say. */
    signIn(role?: Role) {
      makeWay()
      return putSession(peers, role)
    },
    /** Everything that the page has asked for, oldest first. */
    requests,
    /** What went to this path, oldest first. A save that the page has repeated since its answer was missing counts once. */
    sent: <Data = Fields>(path: Path) =>
      requests
        .filter((request, place) => fits(path, request) && !isRepeated(request, place))
        .map(({ data }) => data as Data),
    /** A reply in place of the studio's: `{ code: 1, data: [] }`, or a function that makes a `Response`. */
    answer,
    /** The service says no, in these words. */
    refuse: (path: Path, words: string) =>
      answer(path, (request) => Response.json({ code: refusalCodeOf(request), msg: words, data: null })),
    /**
     * Another server says yes where the demo studio refuses: `accept('picture/deleteImg')`. Nothing is done there; `sent`
     * shows what left the page, and so what would have been lost.
     */
    accept: (path: Path) => void accepted.push(path),
    /** The server can't be reached: at this path, or at all. */
    cutOff: (path: Path = /./) => answer(path, () => Promise.reject(new TypeError('fetch failed'))),
    /** The studio does what the next request to this path asks for, but its answer gets lost; so do the next `times`. */
    loseAnswer: (path: Path, times = 1) => void losses.push(...Array<Path>(times).fill(path)),
    /** The answer to the next request to this path is late: it arrives when the returned function is called. */
    hold(path: Path) {
      let release!: () => void
      holds.add({ path, until: new Promise((resolve) => (release = resolve)) })
      return () => {
        release()
        return settled()
      }
    },
  }
  current = studio
  traffic.underWay = () => underWay
  onTestFinished(async () => {
    // whoever still waits for an answer would do so in the next tests
    giveUp()
    await new Promise((resolve) => setImmediate(resolve))
    current = undefined
    traffic.underWay = () => 0
    ElMessageBox.close()
    takeOffBoxes()
    ElMessage.closeAll()
    ElNotification.closeAll()
    document.body.replaceChildren()
  })
  return studio
}

/** The kit does so when their transitions end, which none does in a test. Each would keep the page behind it. */
function takeOffBoxes() {
  for (const box of document.querySelectorAll('.el-message-box')) {
    let part = (box as unknown as { __vueParentComponent: ComponentInternalInstance }).__vueParentComponent
    while (!part.vnode.props?.onVanish) part = part.parent!
    part.vnode.props.onVanish()
  }
}

const fits = (wanted: Path, { path }: SentRequest) =>
  typeof wanted === 'string' ? path.endsWith(`/${wanted.replace(/^\//, '')}`) : wanted.test(path)

/** There 0 means success. */
const isMarketing = ({ path }: SentRequest) => /\/(renren-fast|market_c_new)\//.test(path)
const refusalCodeOf = (request: SentRequest) => (isMarketing(request) ? 500 : 0)

/** The answer itself, or success in place of a refusal. */
async function acceptedOf(response: Response, request: SentRequest) {
  const okCode = isMarketing(request) ? 0 : 1
  if (!response.ok || !response.headers.get('content-type')?.includes('json')) return response
  const { code } = (await response.clone().json()) as { code: number }
  return code === okCode ? response : Response.json({ code: okCode, msg: '操作成功', data: null })
}

async function read(request: Request): Promise<SentRequest> {
  const { pathname, searchParams } = new URL(request.url)
  const type = request.headers.get('content-type') ?? ''
  const isForm = type.includes('form')
  const text = isForm ? '' : await request.text()
  let body: unknown
  if (isForm) body = Object.fromEntries(await request.formData())
  else if (/^[[{]/.test(text)) body = JSON.parse(text)
  const data = Array.isArray(body) ? body : { ...Object.fromEntries(searchParams), ...(body as Fields) }
  const { method, url, headers } = request
  return { method, path: pathname, url, headers, text, data: data as Fields }
}
