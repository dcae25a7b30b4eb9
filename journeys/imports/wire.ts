import { once } from 'node:events'
import { watch } from 'node:fs'
import { request as send, type IncomingMessage, type ServerResponse } from 'node:http'
import { buffer } from 'node:stream/consumers'
import { onTestFinished } from 'vitest'
import { listen } from '../../host/server/listen'
import type { Servers } from './programs'

/** A moment of an import, told by how far it has come and never by the clock. */
export interface Moment {
  /** The end of a request's path. */
  path: string
  /** Which of those requests, counted from when the moment is awaited; the first unless given. */
  nth?: number
  /**
   * The share of its body that has gone to the server; or the server has all of it and has written its first record; or
   * it has answered, and the answer is on its way.
   */
  at: number | 'storing' | 'answered'
}

/** The network between the client and the demo studio's servers, which can stand still at a moment and be cut. */
export async function openWire(servers: Servers) {
  const passing = new Set<ServerResponse>()
  let awaited: (Moment & { seen: number; strike: () => Promise<void> }) | undefined
  let isCut = false
  let lastFormAt = 0

  function momentOf({ url = '', method }: IncomingMessage) {
    const moment = awaited
    if (!moment || method !== 'POST' || !url.replace(/\/?(\?.*)?$/, '').endsWith(moment.path)) return undefined
    if (++moment.seen < (moment.nth ?? 1)) return undefined
    awaited = undefined
    return moment
  }

  /** The user's record names the image server, which the client is to find at this end of the wire. */
  async function passBack(reply: IncomingMessage, response: ServerResponse) {
    const bytes = (await buffer(reply)).toString('latin1')
    const { 'content-length': _, ...headers } = reply.headers
    const told = bytes.replaceAll(`127.0.0.1:${servers.imagePort}`, `127.0.0.1:${ends.imagePort}`)
    response.writeHead(reply.statusCode!, headers).end(told, 'latin1')
  }

  async function pass(port: number, request: IncomingMessage, response: ServerResponse) {
    const moment = momentOf(request)
    const { url: path, method, headers } = request
    if (headers['content-type']?.startsWith('multipart/')) lastFormAt = Date.now()
    const onward = send({ host: '127.0.0.1', port, path, method, headers, agent: false })
    response.on('close', () => onward.destroy())
    // the request that is struck stays as it is until the blow is over
    onward.on('error', () => moment ?? response.destroy())
    if (!moment) {
      onward.on('response', (reply) => void passBack(reply, response).catch(() => response.destroy()))
      return void request.pipe(onward)
    }

    if (typeof moment.at === 'number') {
      let left = Math.floor(Number(headers['content-length']) * moment.at)
      for await (const chunk of request.iterator({ destroyOnReturn: false }) as AsyncIterable<Buffer>) {
        const piece = chunk.subarray(0, left)
        if (piece.length) await new Promise((written) => onward.write(piece, written))
        left -= piece.length
        if (!left) break
      }
    } else {
      const body = await buffer(request)
      const records = watch(servers.recordsFile)
      onward.end(body)
      const isReached = [once(onward, 'response'), ...(moment.at === 'storing' ? [once(records, 'change')] : [])]
      await Promise.race(isReached).catch((error: unknown) => {
        // the servers are down: the moment is still to come
        moment.seen--
        awaited = moment
        throw error
      })
      records.close()
    }
    await moment.strike()
    response.destroy()
  }

  async function openEnd(port: number) {
    const { origin, close } = await listen(0, (request, response) => {
      if (isCut) return void response.destroy()
      passing.add(response.on('close', () => passing.delete(response)))
      pass(port, request, response).catch((error: unknown) => {
        console.error(error)
        response.destroy()
      })
    })
    onTestFinished(close)
    return Number(new URL(origin).port)
  }

  const ends = { port: await openEnd(servers.port), imagePort: await openEnd(servers.imagePort) }
  return {
    ...ends,
    /** When files last set out. */
    get lastFormAt() {
      return lastFormAt
    },
    /** The request of that moment stands still while `strike` runs, and never gets its answer. */
    at(moment: Moment, strike: () => Promise<void>) {
      awaited = { ...moment, seen: 0, strike }
    },
    cut() {
      isCut = true
      for (const response of passing) response.destroy()
    },
    mend: () => void (isCut = false),
  }
}
