import { fileURLToPath } from 'node:url'
import { mergeConfig, type Plugin } from 'vite'
import product from '../../vite.config'

/** The client with the areas of this folder in place of its own. */
const standIns: Plugin = {
  name: 'stand-ins',
  enforce: 'pre',
  resolveId: (source, importer) =>
    source === './areas' && importer?.endsWith('/src/main.ts')
      ? fileURLToPath(new URL('areas.ts', import.meta.url))
      : undefined,
}

export default mergeConfig(product, { plugins: [standIns] })
