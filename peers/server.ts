import type { AddressInfo } from 'node:net'
import { serve, upgradeWebSocket, type ServerType } from '@hono/node-server'
import { WebSocketServer } from 'ws'
import { createPeers, type PeersOptions } from './app'
import { publicReleaseKey } from './shell/releaseKey'

const hostname = '127.0.0.1'

/** Serves the stand-ins on this computer; port 0 takes any free one. */
export async function startPeers({
  port = 0,
  imagePort = 0,
  ...options
}: Omit<PeersOptions, 'upgradeWebSocket' | 'imageServer'> & { port?: number; imagePort?: number }) {
  // the user records tell the image server's address, so it has to have one first
  const images = serve({
    fetch: (request) => peers.imageServerApp.fetch(request),
    hostname,
    port: imagePort,
    // a form with a day's photos takes as long as it takes
    serverOptions: { requestTimeout: 0 },
  })
  const imageServer = await addressOf(images)
  const peers = createPeers({ ...options, imageServer, upgradeWebSocket })
  const webSockets = new WebSocketServer({ noServer: true })
  const server = serve({ fetch: peers.app.fetch, hostname, port, websocket: { server: webSockets } })
  return {
    address: `http://${await addressOf(server)}`,
    imageServer,
    records: peers.records,
    releaseKey: publicReleaseKey(peers.records),
    remind: peers.remind,
    breakChats: peers.breakChats,
    async stop() {
      const stopped = Promise.all([close(server), close(images)])
      for (const socket of webSockets.clients) socket.terminate()
      await stopped
    },
  }
}

async function addressOf(server: ServerType) {
  await new Promise<void>((listening, failed) => server.once('listening', listening).once('error', failed))
  return `${hostname}:${(server.address() as AddressInfo).port}`
}

function close(server: ServerType) {
  const closed = new Promise((done) => server.close(done))
  if ('closeAllConnections' in server) server.closeAllConnections()
  return closed
}
