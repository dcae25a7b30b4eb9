import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { createServer, type Plugin } from 'vite'
import { flagsOf } from '../../peers/menu'
import { openSession } from '../../peers/storeApi/session'
import { startPeers } from '../../peers/server'

const at = (path: string) => fileURLToPath(new URL(path, import.meta.url))
const services = '^/(storeApi|erpApi|crmApi|groupOrderSystem|kestrow_open_platform|uploadFile|market_c_new)/'

/** Serves the page of demo widgets, with a fresh demo studio behind it and its manager signed in. */
export async function startWidgets({ port = 0 } = {}) {
  const settings = readFileSync(at('../../settings.json'), 'utf8')
  const { signingText } = JSON.parse(settings) as { signingText: string }
  const peers = await startPeers({ signingText, tell: (line) => console.log(line) })

  const answers: Record<string, () => string> = {
    '/settings.json': () => settings,
    '/demo-session': () => {
      const clerk = peers.records.collection('clerks').find(1)!
      const store = peers.records.collection('stores').find(clerk.storeId)!
      const user = openSession(peers.records, { imageServer: '' }, clerk, store)
      return JSON.stringify({ user, authPer: flagsOf(peers.records, clerk) })
    },
  }
  const demoStudio: Plugin = {
    name: 'demo-studio',
    configureServer({ middlewares, watcher, moduleGraph }) {
      // without hot updates nothing else tells the page's list of demos that there is a new one
      watcher.on('add', () => moduleGraph.invalidateAll())
      middlewares.use((request, response, next) => {
        const answer = answers[request.url ?? '']
        if (answer) response.setHeader('Content-Type', 'application/json').end(answer())
        else next()
      })
    },
  }

  const cacheDir = mkdtempSync(join(tmpdir(), 'widgets-'))
  const vite = await createServer({
    configFile: at('../../vite.config.ts'),
    root: at('.'),
    cacheDir,
    plugins: [demoStudio],
    // a page under test must not reload because someone saves a file
    server: {
      host: '127.0.0.1',
      port,
      strictPort: true,
      hmr: false,
      proxy: { [services]: { target: peers.address, ws: true } },
    },
  })
  await vite.listen()
  return {
    address: vite.resolvedUrls!.local[0]!,
    records: peers.records,
    async stop() {
      await vite.close()
      await peers.stop()
      rmSync(cacheDir, { recursive: true, force: true })
    },
  }
}
