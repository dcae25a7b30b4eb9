import type { AddressInfo } from 'node:net'
import { serve } from '@hono/node-server'
import { WebSocketServer } from 'ws'
import { createPeers, type PeersOptions } from './app'

/** Serves the stand-ins on this computer; port 0 takes any free one. */
export async function startPeers({ port = 0, ...options }: PeersOptions & { port?: number }) {
  const { app, records } = createPeers(options)
  const server = serve({
    fetch: app.fetch,
    hostname: '127.0.0.1',
    port,
    websocket: { server: new WebSocketServer({ noServer: true }) },
  })
  await new Promise<void>((listening, failed) => server.once('listening', listening).once('error', failed))
  return {
    address: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    records,
    stop: () =>
      new Promise<void>((stopped) => {
        server.close(() => stopped())
        if ('closeAllConnections' in server) server.closeAllConnections()
      }),
  }
}
