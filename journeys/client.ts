import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium } from 'playwright-core'
import { startHost } from '../host/host'
import { flagsOf } from '../peers/menu'
import { demoAccounts } from '../peers/records/organisation'
import { startPeers } from '../peers/server'
import { openSession } from '../peers/storeApi/session'

interface Options {
  /** Of the page; two journeys that run at once need one each. */
  port: number
  /** Folder of the built page, where it isn't the product's. */
  page?: string
}

/** The built client in its desktop host, before a demo studio of its own. */
export async function startClient({ port, page }: Options) {
  const folder = mkdtempSync(join(tmpdir(), 'journey-'))
  const { signingText } = JSON.parse(readFileSync('settings.json', 'utf8')) as { signingText: string }
  const told: string[] = []
  const studio = { signingText, folder: join(folder, 'studio'), tell: (line: string) => void told.push(line) }
  let peers = await startPeers(studio)
  const profile = join(folder, 'profile')
  const host = await startHost({ port, page, peers: peers.address, profile, headless: true, test: true })
  const browser = await chromium.connectOverCDP(await host.debuggingAddress(), { isLocal: true, noDefaults: true })
  const window = browser.contexts()[0]!.pages()[0]!
  await window.waitForURL(`${host.address}**`)

  return {
    window,
    address: host.address,
    /** The demo studio's. */
    get records() {
      return peers.records
    },
    /** What the demo studio told whoever runs it: text-message codes, say. */
    told,
    /** Something happens around the customers of everybody who is signed in. */
    remind: () => peers.remind(),

    /** The servers are gone while `action` runs, and come back at the same address. */
    async withoutServers(action: () => Promise<unknown>) {
      const { port: peersPort } = new URL(peers.address)
      await peers.stop()
      await action()
      peers = await startPeers({ ...studio, port: Number(peersPort) })
    },

    /** Signs a demo user in and shows a screen. */
    async enter(role: string, path: string) {
      const { records } = peers
      const { account } = demoAccounts.find((demo) => demo.role === role)!
      const clerk = records.collection('clerks').where({ account })[0]!
      const user = openSession(records, { imageServer: '' }, clerk, records.collection('stores').find(clerk.storeId)!)
      await window.evaluate(
        ([userinfo, authPer, erpToken]) => Object.assign(localStorage, { userinfo, authPer, erpToken }),
        [JSON.stringify(user), JSON.stringify(flagsOf(records, clerk)), user.erpToken],
      )
      await window.goto(`${host.address}#${path}`)
      await window.reload()
      return user
    },

    async stop() {
      await browser.close()
      await host.stop()
      await peers.stop()
      rmSync(folder, { recursive: true, force: true })
    },
  }
}
