import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import { createServer, type Plugin } from 'vite'
import { serviceNames } from '../../host/settings'
import { flagsOf } from '../../peers/common/organisation/shownMenu'
import { startPeers } from '../../peers/server'
import { openSession } from '../../peers/shell/sign-in/session'

const at = (path: string) => fileURLToPath(new URL(path, import.meta.url))
const settings = readFileSync(at('../../settings.json'), 'utf8')
const { signingText } = JSON.parse(settings) as { signingText: string }
const { address, records, imageServer, stop } = await startPeers({ signingText, tell: (line) => console.log(line) })

function signInManager() {
  const clerk = records.collection('clerks').find(1)!
  const store = records.collection('stores').find(clerk.storeId)!
  const user = openSession(records, { imageServer }, clerk, store)
  return JSON.stringify({ user, authPer: flagsOf(records, clerk) })
}
const answers: Record<string, () => string> = { '/settings.json': () => settings, '/demo-session': signInManager }

const demoStudio: Plugin = {
  name: 'demo-studio',
  configureServer({ middlewares }) {
    middlewares.use((request, response, next) => {
      const answer = answers[request.url ?? '']
      if (answer) response.setHeader('Content-Type', 'application/json').end(answer())
      else next()
    })
  },
}

const vite = await createServer({
  configFile: at('vite.config.ts'),
  cacheDir: at('../../.cache/widgets'),
  plugins: [demoStudio],
  server: {
    host: '127.0.0.1',
    port: Number(process.argv[2] ?? 0),
    strictPort: true,
    proxy: { [`^/(${serviceNames.join('|')})/`]: { target: address, ws: true } },
  },
})
await vite.listen()
console.log(`widgets at ${vite.resolvedUrls!.local[0]}`)
for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.on(signal, () => void Promise.all([vite.close(), stop()]).then(() => process.exit()))
}
