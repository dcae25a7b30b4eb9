import { fileURLToPath } from 'node:url'
import { defineConfig } from 'vitest/config'

/** Tests in the real browser: `npx vitest run --config journeys/vitest.config.ts [FILE]`. */
export default defineConfig({
  root: fileURLToPath(new URL('..', import.meta.url)),
  test: {
    include: ['journeys/**/*.test.ts', 'host/**/*.test.ts'],
    globalSetup: 'journeys/setup.mjs',
    maxWorkers: 4,
    env: { LC_ALL: 'C.UTF-8' }, // browsers open files with Chinese names only in such a locale
    // patient, for busy computers
    testTimeout: 120_000,
    hookTimeout: 60_000,
    expect: { poll: { timeout: 20_000 } },
  },
})
