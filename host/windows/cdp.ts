import { type ChildProcess, spawn } from 'node:child_process'
import type { Readable, Writable } from 'node:stream'
// The package offers the protocol's types under no shorter name.
import type { Protocol } from '../../node_modules/playwright-core/types/protocol'

export type { Protocol }

type Commands = Protocol.CommandParameters
type Results = Protocol.CommandReturnValues
type Events = Protocol.Events
type Listener = (params: never, session: string) => void

interface Waiting {
  method: string
  resolve: (result: never) => void
  reject: (error: Error) => void
}

interface Incoming {
  id?: number
  method?: string
  params?: never
  sessionId?: string
  result?: never
  error?: { message: string }
}

/** How the browser ended; without a code it did not end by itself. */
export interface BrowserExit {
  code: number | null
}

/** A browser started by us and spoken to over two pipes: JSON texts, each ended by a NUL byte. */
export class DevTools {
  readonly process: ChildProcess
  readonly exited: Promise<BrowserExit>

  private readonly toBrowser: Writable
  private readonly waiting = new Map<number, Waiting>()
  private readonly listeners = new Map<string, Set<Listener>>()
  private unfinished: Buffer[] = []
  private lastId = 0
  private ended = false

  constructor(executable: string, args: string[], env: NodeJS.ProcessEnv) {
    this.process = spawn(executable, ['--remote-debugging-pipe', ...args], {
      stdio: ['ignore', 'ignore', 'ignore', 'pipe', 'pipe'],
      env,
    })
    this.toBrowser = this.process.stdio[3] as Writable
    const fromBrowser = this.process.stdio[4] as Readable
    this.toBrowser.on('error', () => this.end()) // closed by the browser's end, which `exited` tells
    fromBrowser.on('error', () => this.end())
    fromBrowser.on('data', (chunk: Buffer) => this.receive(chunk))
    this.exited = new Promise((resolve) => {
      const end = (code: number | null) => {
        this.end()
        resolve({ code })
      }
      this.process.on('error', () => end(null)) // it could not even start
      this.process.on('exit', end)
    })
  }

  /** Commands without a session go to the browser itself, others to one of its pages. */
  send<M extends keyof Commands & keyof Results>(
    method: M,
    params?: Commands[M],
    sessionId?: string,
  ): Promise<Results[M]> {
    if (this.ended) return Promise.reject(new Error(`${method}: the browser has ended`))
    const id = ++this.lastId
    return new Promise((resolve, reject) => {
      this.waiting.set(id, { method, resolve, reject })
      this.toBrowser.write(`${JSON.stringify({ id, method, params: params ?? {}, sessionId })}\0`)
    })
  }

  /** Returns what ends the listening. */
  on<E extends keyof Events>(event: E, listener: (params: Events[E], session: string) => void) {
    const listeners = this.listeners.get(event) ?? new Set()
    this.listeners.set(event, listeners.add(listener as Listener))
    return () => void listeners.delete(listener as Listener)
  }

  private receive(chunk: Buffer) {
    let rest = chunk
    for (let end = rest.indexOf(0); end >= 0; end = rest.indexOf(0)) {
      const text = Buffer.concat([...this.unfinished, rest.subarray(0, end)]).toString()
      this.unfinished = []
      rest = rest.subarray(end + 1)
      this.take(JSON.parse(text) as Incoming)
    }
    if (rest.length > 0) this.unfinished.push(rest)
  }

  private take({ id, method, params, sessionId, result, error }: Incoming) {
    if (id !== undefined) {
      const waiting = this.waiting.get(id)
      this.waiting.delete(id)
      if (error) waiting?.reject(new Error(`${waiting.method}: ${error.message}`))
      else waiting?.resolve(result as never)
    } else if (method) {
      for (const listener of [...(this.listeners.get(method) ?? [])]) listener(params as never, sessionId ?? '')
    }
  }

  private end() {
    this.ended = true
    for (const { method, reject } of this.waiting.values()) reject(new Error(`${method}: the browser has ended`))
    this.waiting.clear()
  }
}
