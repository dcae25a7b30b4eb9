import { connect, createServer, type AddressInfo } from 'node:net'
import { pipeline } from 'node:stream'
import { setTimeout as sleep } from 'node:timers/promises'
import { onTestFinished } from 'vitest'

/** Bytes in a millisecond that a network of 1 Gbit/s carries beside its own frames. */
const speed = 117_000

/** A port that leads to a server as a studio's network does. Within one computer bytes run several times as fast. */
export async function openGigabit(port: number) {
  let freeAt = 0
  async function* inPace(bytes: AsyncIterable<Buffer>) {
    for await (const piece of bytes) {
      freeAt = Math.max(freeAt, performance.now() - 5) + piece.length / speed // timers are late by so much
      yield piece
      const wait = freeAt - performance.now()
      if (wait > 2) await sleep(wait - 1)
    }
  }
  const wire = createServer({ noDelay: true }, (client) => {
    const server = connect({ port, host: '127.0.0.1', noDelay: true })
    pipeline(client, inPace, server, client, () => {}) // either side's end ends the other
  })
  await new Promise<void>((listening) => wire.listen(0, '127.0.0.1', listening))
  onTestFinished(() => void wire.close())
  return (wire.address() as AddressInfo).port
}
