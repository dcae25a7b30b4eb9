import { createHash } from 'node:crypto'
import { readFileSync, readdirSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { runTool } from './run.mjs'

const sources = ['src', 'public', 'index.html', 'vite.config.ts', 'package-lock.json']
/** Lies in the built page, so it is gone whenever the page is. */
const stamp = 'dist/sources.txt'

const filesIn = (path) =>
  statSync(path).isDirectory()
    ? readdirSync(path, { recursive: true, withFileTypes: true })
        .filter((entry) => entry.isFile() && !entry.name.endsWith('.test.ts'))
        .map((entry) => join(entry.parentPath ?? entry.path, entry.name))
        .toSorted()
    : [path]

function digestSources() {
  const hash = createHash('sha256')
  for (const file of sources.flatMap(filesIn)) hash.update(file).update('\0').update(readFileSync(file)).update('\0')
  return hash.digest('hex')
}

function readStamp() {
  try {
    return readFileSync(stamp, 'utf8')
  } catch {
    return undefined
  }
}

/** Builds the page unless it stands for the present sources. */
export async function build(starts = () => {}) {
  const digest = digestSources()
  if (readStamp() === digest) return { ok: true, output: '' }
  starts()
  const result = await runTool('vite/bin/vite.js', 'build', '--logLevel', 'warn')
  if (result.ok) writeFileSync(stamp, digest)
  return result
}
