import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import components from 'unplugin-vue-components/vite'
import { defineConfig, type Plugin } from 'vitest/config'
import { atOnce } from './scripts/atOnce.mjs'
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

/** Imports the kit's controls where a template names them: no screen has to, and none loads those of another. */
const kitControls = components({
  dts: false, // the kit declares them itself
  resolvers: [
    (name) => (['ElSelect', 'ElCascader'].includes(name) ? { name, from: '@/core/kitChoices' } : undefined),
    (name) => (name.startsWith('El') ? { name, from: 'element-plus' } : undefined),
  ],
})

// Unit tests run in the zone of the studios, where a date isn't always that of UTC.
if (process.env.VITEST) process.env.TZ ??= 'Asia/Shanghai'

export default defineConfig({
  base: './',
  plugins: [vue(), kitControls, buildStamp(), utilityClasses(at('./src'))],
  resolve: {
    alias: {
      '@': at('./src'),
      '@facts': at('./facts'),
      '@test': at('./test'),
      // The package's main build resolves late in unit tests, and every form rule would pass.
      'async-validator': at('./node_modules/async-validator/dist-web/index.js'),
    },
  },
  build: {
    chunkSizeWarningLimit: 2500,
    rolldownOptions: {
      // Whoever takes one thing from an `index.ts` doesn't get the whole folder,
      treeshake: { moduleSideEffects: [{ test: /[\\/]index\.ts$/, sideEffects: false }] },
      output: {
        codeSplitting: {
          // nor the start every control that the kit's index names: it would be twice as large.
          includeDependenciesRecursively: false,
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
    // an ordinary day, whatever the computer's calendar says; a test that needs a certain one says so itself
    env: { TODAY: process.env.TODAY ?? '2026-11-18T10:00' },
    isolate: false,
    maxWorkers: atOnce({ processors: 1, gigabytes: 2 }),
    execArgv: ['--max-old-space-size=1200'], // without it Node collects late, and takes several times what it needs
    // patient, for busy computers
    testTimeout: 120_000,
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
