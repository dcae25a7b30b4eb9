import { mkdirSync, readdirSync, statSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { atOnce } from './atOnce.mjs'
import { run } from './run.mjs'

/** Sources of one check, in bytes: one check over all screens runs out of memory. */
const mostPerCheck = 1_500_000
const checksAtOnce = atOnce({ processors: 2, gigabytes: 3.5 })
/** Each takes 2 to 3 GB, which is more than Node gives a process where there are 8. */
const heapLimit = '--max-old-space-size=4000'

const sizeOf = (folder) =>
  readdirSync(folder, { recursive: true })
    .filter((name) => /\.(ts|vue)$/.test(name))
    .reduce((sum, name) => sum + statSync(join(folder, name)).size, 0)

/** Every check reads the libraries, core and common anew, so areas are checked together, in groups of like size. */
function groupAreas() {
  const areas = readdirSync('src', { withFileTypes: true })
    .filter((entry) => entry.isDirectory() && entry.name !== 'types')
    .map(({ name }) => ({ name, size: sizeOf(`src/${name}`) }))
    .toSorted((one, other) => other.size - one.size)
  const count = Math.ceil(areas.reduce((sum, { size }) => sum + size, 0) / mostPerCheck)
  const groups = Array.from({ length: Math.min(count, areas.length) }, () => ({ names: [], size: 0 }))
  for (const { name, size } of areas) {
    const [smallest] = groups.toSorted((one, other) => one.size - other.size)
    smallest.names.push(name)
    smallest.size += size
  }
  return groups
}

function projectOf({ names }, index) {
  const file = `.cache/types/group-${index}.json`
  const own = names.flatMap((name) => [`${name}/**/*.ts`, `${name}/**/*.vue`])
  const include = [...own, '*.vue', 'types/*.d.ts'].map((path) => `../../src/${path}`)
  writeFileSync(file, JSON.stringify({ extends: '../../tsconfig.base.json', include }))
  return file
}

export async function checkTypes() {
  mkdirSync('.cache/types', { recursive: true })
  const projects = [...groupAreas().map(projectOf), '.']
  const checks = [...projects.map((project) => ['vue-tsc/bin/vue-tsc.js', project]), ['typescript/bin/tsc', 'src']]
  const results = []
  const checkNext = async () => {
    for (let next = checks.shift(); next; next = checks.shift())
      results.push(await run(process.execPath, [heapLimit, `node_modules/${next[0]}`, '-p', next[1]]))
  }
  await Promise.all(Array.from({ length: checksAtOnce }, checkNext))
  // A mistake in core shows in every check.
  const mistakes = new Set(results.flatMap(({ output }) => output.trim().split(/\n(?=\S)/)))
  return { ok: results.every(({ ok }) => ok), output: [...mistakes].join('\n') }
}
