import { createHash } from 'node:crypto'
import { readFileSync, readdirSync, statSync, writeFileSync } from 'node:fs'
import { join, resolve } from 'node:path'
import { run } from './run.mjs'

const filesIn = (path) =>
  statSync(path).isDirectory()
    ? readdirSync(path, { recursive: true, withFileTypes: true })
        .filter((entry) => entry.isFile() && !entry.name.endsWith('.test.ts'))
        .map((entry) => join(entry.parentPath, entry.name))
        .toSorted()
    : [path]

function digest(sources) {
  const hash = createHash('sha256')
  for (const file of sources.flatMap(filesIn)) hash.update(file).update('\0').update(readFileSync(file)).update('\0')
  return hash.digest('hex')
}

function read(file) {
  try {
    return readFileSync(file, 'utf8')
  } catch {
    return undefined
  }
}

/** Builds into a folder, unless the folder holds what the present sources give. */
async function buildOnce(folder, config, sources, starts = () => {}) {
  const stamp = join(folder, 'sources.txt') // gone whenever the build is
  const present = digest([config, 'package-lock.json', ...sources])
  if (read(stamp) === present) return { ok: true, output: '' }
  starts()
  const options = ['--config', config, '--outDir', resolve(folder), '--emptyOutDir', '--logLevel', 'warn']
  const vite = ['node_modules/vite/bin/vite.js', 'build', ...options]
  const result = await run(process.execPath, vite, { NODE_ENV: 'production' }) // a test may ask for the page
  if (result.ok) writeFileSync(stamp, present)
  return result
}

const pageSources = ['src', 'public', 'index.html', 'vite.config.ts', 'scripts/loadOnlyWhatIsUsed.ts']

/** The client's own page. */
export const build = (starts) => buildOnce('dist', 'vite.config.ts', pageSources, starts)

/** A page on which journeys find what has no screen of its own. */
export const buildJourneyPage = (name) =>
  buildOnce(`.cache/pages/${name}`, `journeys/${name}/vite.config.ts`, [...pageSources, `journeys/${name}`])

async function buildPrograms() {
  const sources = ['host', 'peers', 'scripts/launch.ts', 'test/freePort.ts', 'package.json']
  const { ok, output } = await buildOnce('.cache/programs', 'scripts/programs.config.mjs', sources)
  if (!ok) throw new Error(output)
  return import('../.cache/programs/launch.js')
}
let programs

/** Builds the host and the demo studio into `.cache/programs`, and gives what `launch.ts` names. */
export const launcher = () => (programs ??= buildPrograms())
