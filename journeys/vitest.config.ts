import { fileURLToPath } from 'node:url'
import { defineConfig } from 'vitest/config'
import { atOnce } from '../scripts/atOnce.mjs'
import { LongestFirst } from './longestFirst.ts'

const speed = 'journeys/*speed.test.ts'

/** Tests in the real browser: `npx vitest run --config journeys/vitest.config.ts [FILE]`. */
export default defineConfig({
  root: fileURLToPath(new URL('..', import.meta.url)),
  test: {
    projects: [
      {
        extends: true,
        test: { name: 'journeys', include: ['journeys/**/*.test.ts', 'host/**/*.test.ts'], exclude: [speed] },
      },
      // measured when nothing else runs
      { extends: true, test: { name: 'speed', include: [speed], fileParallelism: false, sequence: { groupOrder: 1 } } },
    ],
    globalSetup: 'journeys/setup.mjs',
    // each with its browser and its demo studio
    maxWorkers: Math.min(4, atOnce({ processors: 2, gigabytes: 1.5 })),
    // a worker's files share what they import, and what the demo studio makes once: its records and its next release
    isolate: false,
    restoreMocks: true,
    sequence: { sequencer: LongestFirst },
    env: { LC_ALL: 'C.UTF-8' }, // browsers open files with Chinese names only in such a locale
    // patient, for busy computers
    testTimeout: 120_000,
    retry: process.env.CI ? 1 : 0, // at a developer's desk, one that fails now and then shows it
    hookTimeout: 60_000,
    expect: { poll: { timeout: 20_000 } },
  },
})
