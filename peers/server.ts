import type { AddressInfo } from 'node:net'
import { serve, upgradeWebSocket } from '@hono/node-server'
import { WebSocketServer } from 'ws'
import { createPeers, type PeersOptions } from './app'

/** Serves the stand-ins on this computer; port 0 takes any free one. */
export async function startPeers({ port = 0, ...options }: Omit<PeersOptions, 'upgradeWebSocket'> & { port?: number }) {
  const { app, records, remind } = createPeers({ ...options, upgradeWebSocket })
  const webSockets = new WebSocketServer({ noServer: true })
  const server = serve({
    fetch: app.fetch,
    hostname: '127.0.0.1',
    port,
    websocket: { server: webSockets },
  })
  await new Promise<void>((listening, failed) => server.once('listening', listening).once('error', failed))
  return {
    address: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    records,
    remind,
    stop: () =>
      new Promise<void>((stopped) => {
        server.close(() => stopped())
        if ('closeAllConnections' in server) server.closeAllConnections()
        for (const socket of webSockets.clients) socket.terminate()
      }),
  }
}
