import { fileURLToPath } from 'node:url'
import { mergeConfig } from 'vite'
import product from '../../vite.config.ts'

/** The page of demo widgets. */
export default mergeConfig(product, {
  root: fileURLToPath(new URL('.', import.meta.url)),
  publicDir: fileURLToPath(new URL('../../public', import.meta.url)),
})
