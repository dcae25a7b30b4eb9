import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { chromium } from 'playwright-core'
import { build, type Plugin } from 'vite'
import { startHost } from '../../host/host'
import { flagsOf, menu } from '../../peers/menu'
import { demoAccounts } from '../../peers/records/organisation'
import { startPeers } from '../../peers/server'
import { openSession } from '../../peers/storeApi/session'

const at = (path: string) => fileURLToPath(new URL(path, import.meta.url))

/** The client with the stand-in screens of this folder beside its own. */
const standIns: Plugin = {
  name: 'stand-ins',
  enforce: 'pre',
  resolveId: (source, importer) => (source === './areas' && importer?.endsWith('/src/main.ts') ? at('areas.ts') : null),
}

const item = (menuId: number, name: string, url: string) => ({ menuId, name, url })
const standInMenu = {
  menuId: 9000,
  name: '订单',
  icon1: null,
  list: [
    item(9001, '订单管理', '/standInOrders'),
    item(9002, '取件管理', '/standInPickUp'),
    item(9003, '营业日报', '/standInReport'),
  ],
}

/** Opens the client in its desktop host, without a screen. */
export async function startClient() {
  const folder = mkdtempSync(join(tmpdir(), 'frame-'))
  const page = join(folder, 'page')
  await build({
    configFile: at('../../vite.config.ts'),
    root: at('../..'),
    plugins: [standIns],
    build: { outDir: page },
    logLevel: 'error',
  })

  menu.push(standInMenu)
  const { signingText } = JSON.parse(readFileSync(at('../../settings.json'), 'utf8')) as { signingText: string }
  const { address: peers, records, stop: stopPeers } = await startPeers({ signingText })
  const profile = join(folder, 'profile')
  const host = await startHost({ page, port: 27450, peers, profile, headless: true, test: true })
  const browser = await chromium.connectOverCDP(host.debuggingAddress!, { isLocal: true, noDefaults: true })
  const context = browser.contexts()[0]!
  const window = context.pages()[0]!
  await window.waitForURL(`${host.address}**`)

  return {
    folder,
    window,
    windows: () => context.pages().map((open) => new URL(open.url()).hash),
    windowAt: (hash: string) => context.pages().find((open) => open.url().endsWith(hash))!,

    /** Signs the demo manager in to a store and shows one of its screens. */
    async enter(storeId: number, path: string) {
      const clerk = records.collection('clerks').where({ account: demoAccounts[0]!.account })[0]!
      const user = openSession(records, { imageServer: '' }, clerk, records.collection('stores').find(storeId)!)
      await window.evaluate(
        ([userinfo, authPer, erpToken]) => Object.assign(localStorage, { userinfo, authPer, erpToken }),
        [JSON.stringify(user), JSON.stringify(flagsOf(records, clerk)), user.erpToken],
      )
      await window.goto(`${host.address}#${path}`)
      await window.reload()
      return user
    },

    async stop() {
      menu.splice(menu.indexOf(standInMenu), 1)
      await browser.close()
      await host.stop()
      await stopPeers()
      rmSync(folder, { recursive: true, force: true })
    },
  }
}
