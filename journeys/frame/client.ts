import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { build, type Plugin } from 'vite'
import { menu } from '../../peers/menu'
import { settingsOf } from '../../peers/records/storeSettings'
import { startClient } from '../client'

const at = (path: string) => fileURLToPath(new URL(path, import.meta.url))

/** Puts the areas of this folder in place of the product's. */
const standIns: Plugin = {
  name: 'stand-ins',
  enforce: 'pre',
  resolveId: (source, importer) => (source === './areas' && importer?.endsWith('/src/main.ts') ? at('areas.ts') : null),
}

const item = (menuId: number, name: string, url: string) => ({ menuId, name, url })
const standInGroup = {
  menuId: 9000,
  name: '演示',
  icon1: null,
  list: [
    item(9001, '订单管理', '/standInOrders'),
    item(9002, '取件管理', '/standInPickUp'),
    item(9003, '营业日报', '/standInReport'),
  ],
}

/** The client with stand-in screens and a menu group that leads to them. */
export async function startWithStandIns(port: number) {
  const folder = mkdtempSync(join(tmpdir(), 'frame-'))
  await build({
    configFile: at('../../vite.config.ts'),
    root: at('../..'),
    plugins: [standIns],
    build: { outDir: folder },
    logLevel: 'error',
  })
  menu.push(standInGroup)
  const client = await startClient({ port, page: folder })
  const pages = () => client.window.context().pages()
  return {
    ...client,
    folder,
    /** The routes that windows show. */
    windows: () => pages().map((page) => new URL(page.url()).hash),
    windowAt: (hash: string) => pages().find((page) => page.url().endsWith(hash))!,
    /** In the store of the demo manager. */
    importsInOwnWindow() {
      const { id } = settingsOf(client.records, 1)
      client.records.collection('storeSettings').patch(id, { isLocalCompress: 1 })
    },
    async stop() {
      menu.splice(menu.indexOf(standInGroup), 1)
      await client.stop()
      rmSync(folder, { recursive: true, force: true })
    },
  }
}
