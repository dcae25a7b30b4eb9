import type { Call, Caller } from './endpoint'

/** A request, and who made it. */
export interface LoggedCall {
  caller: Caller
  method: string
  params: string
  ip: string
  /** When it came, on the clock of `performance`. */
  start: number
}

type Entry = LoggedCall & { id: number; end: number }

const mostKept = 20_000

/** The last calls to all services. They lie in memory: each would add a line to the records' file. */
export class CallLog {
  private entries: Entry[] = []
  private count = 0

  note(call: LoggedCall) {
    this.entries.push({ ...call, id: ++this.count, end: performance.now() })
    if (this.entries.length === 2 * mostKept) this.entries = this.entries.slice(mostKept)
  }

  newestFirst = () => this.entries.slice(-mostKept).reverse()
}

const longestText = 1000
const longestList = 20
const secretName = /pass|pwd|token|secret|code$|^key$/i
/** An address or a form within a text: "?code=…", "\"password\":…". */
const secretWithin = /(pass\w*|pwd|token|secret|code)["']?\s*[:=]/i

function shown(name: string, value: unknown) {
  if (value && secretName.test(name)) return '***'
  if (value instanceof File) return value.name
  if (Array.isArray(value) && value.length > longestList) return [...value.slice(0, longestList), `共${value.length}项`]
  if (typeof value !== 'string') return value
  const text = value.slice(0, longestText)
  return secretWithin.test(text) ? '***' : text
}

/** What a call was sent with, as a short text without passwords, codes and tokens. */
export function paramsOf({ params, query, form, body }: Pick<Call, 'params' | 'query' | 'form' | 'body'>) {
  const fields = { ...params, ...query, ...Object.fromEntries(form) }
  const sent = Array.isArray(body) ? { ...fields, list: body as unknown[] } : { ...fields, ...body }
  return JSON.stringify(sent, shown).slice(0, longestText)
}
