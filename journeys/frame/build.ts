import { fileURLToPath } from 'node:url'
import { build, type Plugin } from 'vite'

const at = (path: string) => fileURLToPath(new URL(path, import.meta.url))

/** Puts the areas of this folder in place of the product's. */
const standIns: Plugin = {
  name: 'stand-ins',
  enforce: 'pre',
  resolveId: (source, importer) => (source === './areas' && importer?.endsWith('/src/main.ts') ? at('areas.ts') : null),
}

/** Builds the client with stand-in screens into a folder. */
export const buildWithStandIns = (folder: string) =>
  build({
    configFile: at('../../vite.config.ts'),
    root: at('../..'),
    plugins: [standIns],
    build: { outDir: folder },
    logLevel: 'error',
  })
