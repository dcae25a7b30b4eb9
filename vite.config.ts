import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig, type Plugin } from 'vitest/config'
import { loadOnlyWhatIsUsed } from './scripts/loadOnlyWhatIsUsed.ts'
import { utilityClasses } from './src/core/styles/utilities.ts'

const at = (path: string) => fileURLToPath(new URL(path, import.meta.url))

/** `version.js` beside the page: open windows notice a new build by it at their next navigation. */
function buildStamp(): Plugin {
  return {
    name: 'build-stamp',
    apply: 'build',
    generateBundle() {
      const source = `try { getSorvaneRidoZidVersion('${Date.now()}') } catch {}\n`
      this.emitFile({ type: 'asset', fileName: 'version.js', source })
    },
  }
}

export default defineConfig({
  base: './',
  plugins: [vue(), loadOnlyWhatIsUsed, buildStamp(), utilityClasses(at('./src'))],
  resolve: {
    alias: {
      '@': at('./src'),
      '@test': at('./test'),
      // The package's main build resolves late in unit tests, and every form rule would pass.
      'async-validator': at('./node_modules/async-validator/dist-web/index.js'),
    },
  },
  build: {
    chunkSizeWarningLimit: 2500,
    rolldownOptions: {
      output: {
        codeSplitting: {
          groups: [
            // what every start needs comes in one piece,
            { name: 'start', tags: ['$initial'], priority: 10 },
            // and so does what ten screens or more share
            { name: 'shared', minShareCount: 10, priority: 1 },
          ],
        },
      },
    },
  },
  test: {
    include: ['src/**/*.test.ts', 'peers/**/*.test.ts', 'test/*.test.ts'],
    environment: './test/domEnvironment.ts',
    environmentOptions: { happyDOM: { settings: { handleDisabledFileLoadingAsSuccess: true } } },
    setupFiles: ['./test/setup.ts'],
    isolate: false,
    // patient, for busy computers
    testTimeout: 40_000,
    expect: { poll: { timeout: 10_000 } },
    deps: {
      optimizer: {
        client: {
          enabled: true,
          include: [
            'vue',
            '@vue/test-utils',
            'element-plus',
            'element-plus/es/locale/lang/zh-cn',
            'vue-router',
            'pinia',
            'axios',
          ],
        },
      },
    },
  },
})
