import { once } from 'node:events'
import { createServer, type RequestListener } from 'node:http'
import type { AddressInfo } from 'node:net'

export type LivePage = Awaited<ReturnType<typeof openLivePage>>

/** For developers: the page straight from its sources, with every change shown at once. */
export async function openLivePage(configFile = 'vite.config.ts') {
  const vite = await import('vite')
  const changes = createServer().listen(0, '127.0.0.1')
  await once(changes, 'listening')
  const { port } = changes.address() as AddressInfo
  const sources = await vite.createServer({
    configFile,
    appType: 'mpa',
    clearScreen: false,
    server: {
      middlewareMode: true,
      ws: { server: changes, host: '127.0.0.1', port },
      watch: { ignored: ['**/.cache/**', '**/.demo/**', '**/peers/**', '**/host/**'] },
    },
  })
  const answer: RequestListener = (request, response) => {
    // only a build has a stamp
    if (request.url?.startsWith('/version.js')) response.writeHead(200, { 'content-type': 'text/javascript' }).end()
    else sources.middlewares(request, response)
  }
  return {
    answer,
    async close() {
      await sources.close()
      changes.close()
    },
  }
}
