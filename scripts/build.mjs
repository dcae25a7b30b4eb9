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

/** Builds a page into a folder, unless the folder holds what the present sources give. */
export async function buildPage(folder, { config = 'vite.config.ts', sources = [], starts = () => {} } = {}) {
  const stamp = join(folder, 'sources.txt') // gone whenever the page is
  const present = digest(['src', 'public', 'index.html', 'vite.config.ts', 'package-lock.json', ...sources])
  if (read(stamp) === present) return { ok: true, output: '' }
  starts()
  const options = ['--config', config, '--outDir', resolve(folder), '--emptyOutDir', '--logLevel', 'warn']
  const vite = ['node_modules/vite/bin/vite.js', 'build', ...options]
  const result = await run(process.execPath, vite, { NODE_ENV: 'production' }) // a test may ask for the page
  if (result.ok) writeFileSync(stamp, present)
  return result
}

/** The client's own page. */
export const build = (starts) => buildPage('dist', { starts })
