import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'

const importLines = /^(?:import|export|\}).*? from '((?:\.|@\/)[^']+)'/gm

/** How often each folder of `top` imports each other one. */
function countImports(root, top) {
  const counts = {}
  for (const name of readdirSync(join(root, top), { recursive: true })) {
    if (!/(?<!\.test)\.(ts|vue)$/.test(name)) continue
    const path = name.split(/[\\/]/)
    const folder = path[0]
    if (path.length === 1) continue // it puts the folders together
    for (const [, specifier] of readFileSync(join(root, top, name), 'utf8').matchAll(importLines)) {
      const target = specifier.startsWith('@/') ? specifier.slice(2) : join(...path.slice(0, -1), specifier)
      const [imported] = target.split(/[\\/]/)
      if (imported === folder || imported === '..') continue
      counts[folder] ??= {}
      counts[folder][imported] = (counts[folder][imported] ?? 0) + 1
    }
  }
  return counts
}

/** The shortest way from one folder to another along their imports. */
function wayBetween(counts, from, to) {
  const ways = [[from]]
  const seen = new Set(ways[0])
  for (const way of ways) {
    if (way.at(-1) === to) return way
    for (const next of Object.keys(counts[way.at(-1)] ?? {})) {
      if (!seen.has(next)) ways.push([...way, next])
      seen.add(next)
    }
  }
  return undefined
}

/**
 * Finds folders that import each other, directly or by way of others: `wayBack(folder, imported)` gives the folders by
 * which `imported` comes back to `folder`, where this import is the weakest link of the ring.
 */
export function folderCycles(root, top) {
  let counts
  let hasPairs
  return (folder, imported) => {
    counts ??= countImports(root, top)
    const way = wayBetween(counts, imported, folder)
    // longer rings often go with a pair
    hasPairs ??= Object.keys(counts).some((one) => Object.keys(counts[one]).some((other) => counts[other]?.[one]))
    if (way?.length > 2 && hasPairs) return undefined
    const links = way?.slice(1).map((next, place) => counts[way[place]][next])
    return links?.every((count) => count >= (counts[folder]?.[imported] ?? 0)) ? way : undefined
  }
}
