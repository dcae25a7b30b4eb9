import { createHash } from 'node:crypto'
import { readFileSync, readdirSync, statSync, utimesSync, writeFileSync } from 'node:fs'
import { join, resolve } from 'node:path'
import { run } from './run.mjs'

/** The path and all below it. Node's own way down takes several times as long. */
function entriesIn(path, entry = statSync(path)) {
  if (!entry.isDirectory()) return [{ path, isFile: true }]
  const below = readdirSync(path, { withFileTypes: true }).flatMap((inner) => entriesIn(join(path, inner.name), inner))
  return [{ path, isFile: false }, ...below]
}

/** Of folders too: that is where a file shows that it is gone. */
const lastChange = (sources) =>
  Math.max(...sources.flatMap((source) => entriesIn(source)).map(({ path }) => statSync(path).ctimeMs))

function digest(sources) {
  const hash = createHash('sha256')
  const entries = sources.flatMap((source) => entriesIn(source))
  const files = entries.filter(({ path, isFile }) => isFile && !path.endsWith('.test.ts')).map(({ path }) => path)
  for (const file of files.toSorted()) hash.update(file).update('\0').update(readFileSync(file)).update('\0')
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
  const all = [config, 'package-lock.json', ...sources]
  const stamp = join(folder, 'sources.txt') // gone whenever the build is
  const known = read(stamp)
  if (known && statSync(stamp).mtimeMs > lastChange(all)) return { ok: true, output: '' }
  const now = new Date()
  const present = digest(all)
  const keep = () => {
    writeFileSync(stamp, present)
    utimesSync(stamp, now, now) // what changes from here on is looked at the next time
  }
  if (known === present) {
    keep()
    return { ok: true, output: '' }
  }
  starts()
  const options = ['--config', config, '--outDir', resolve(folder), '--emptyOutDir', '--logLevel', 'warn']
  const vite = ['node_modules/vite/bin/vite.js', 'build', ...options]
  const result = await run(process.execPath, vite, { NODE_ENV: 'production' }) // a test may ask for the page
  if (result.ok) keep()
  return result
}

const pageSources = ['src', 'facts', 'public', 'index.html', 'vite.config.ts']

/** The client's own page. */
export const build = (starts) => buildOnce('dist', 'vite.config.ts', pageSources, starts)

/** A page on which journeys find what has no screen of its own. */
export const buildJourneyPage = (name) =>
  buildOnce(`.cache/pages/${name}`, `journeys/${name}/vite.config.ts`, [...pageSources, `journeys/${name}`])

async function buildPrograms() {
  const sources = ['host', 'peers', 'facts', 'scripts/launch.ts', 'package.json']
  const { ok, output } = await buildOnce('.cache/programs', 'scripts/programs.config.mjs', sources)
  if (!ok) throw new Error(output)
  return import('../.cache/programs/launch.js')
}
let programs

/** Builds the host and the demo studio into `.cache/programs`, and gives what `launch.ts` names. */
export const launcher = () => (programs ??= buildPrograms())
