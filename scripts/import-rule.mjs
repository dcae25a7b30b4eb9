import { readdirSync, readFileSync, statSync } from 'node:fs'
import { dirname, relative, resolve, sep } from 'node:path'
import { folderCycles } from './folder-cycles.mjs'

const root = resolve(import.meta.dirname, '..')
const areas = readdirSync(resolve(root, 'src'), { withFileTypes: true })
  .filter((entry) => entry.isDirectory())
  .map(({ name }) => name)
const aliases = { '@/': 'src/', '@facts/': 'facts/', '@test/': 'test/' }

/** The file behind an import, from the project's folder; undefined for a package. */
function target(importer, specifier) {
  const alias = Object.keys(aliases).find((start) => specifier.startsWith(start))
  if (alias) return aliases[alias] + specifier.slice(alias.length)
  if (specifier.startsWith('.')) return relative(root, resolve(dirname(importer), specifier)).replaceAll(sep, '/')
  return undefined
}

function remembered(find) {
  const known = new Map()
  return (key) => {
    if (!known.has(key)) known.set(key, find(key))
    return known.get(key)
  }
}

const wayBack = { peers: folderCycles(root, 'peers'), src: folderCycles(root, 'src') }

/** Areas build on each other one way, or neither could be changed without the other. */
function refusalOfRing(top, folder, imported) {
  const way = wayBack[top](folder, imported)
  return way && `Folders import each other: ${[folder, ...way].join(' → ')}. What they share belongs in ${top}/common/.`
}

/** The demo studio is built like the page: areas, then what they share, then the kernel; and no folders in a ring. */
function refusalInPeers(folder, imported) {
  if (folder === imported) return false
  if (statSync(`${root}/peers/${imported}.ts`, { throwIfNoEntry: false }))
    return `peers/${imported}.ts stands above the areas: they import nothing from it.`
  if (folder === 'kernel') return 'kernel/ knows nothing of the studio: it imports no other folder of peers/.'
  if (folder === 'common' && imported !== 'kernel') return 'common/ imports no area.'
  return refusalOfRing('peers', folder, imported)
}

/** Why `importer` may not import `imported`; both are paths from the project's folder. */
function refusal(importer, imported, typesOnly) {
  const [top, area, ...inside] = importer.split('/')
  const [otherTop, otherArea, ...otherInside] = imported.split('/')
  if (otherTop === 'facts') return false
  if (top === 'facts') return 'facts/ imports nothing.'

  if (top === 'peers' && otherTop === 'peers') {
    const isAbove = inside.length === 0 || importer.endsWith('.test.ts')
    return !isAbove && refusalInPeers(area, otherArea)
  }
  if (top === 'peers' || top === 'host') {
    return otherTop === 'src' && !typesOnly && `${top}/ takes only types from the pages: use "import type".`
  }
  if (top !== 'src') return false
  if (['peers', 'host', 'journeys'].includes(otherTop)) return `Pages import nothing from ${otherTop}/.`
  if (otherTop === 'test') return !importer.endsWith('.test.ts') && 'Only tests import from test/.'

  // The files directly in src/ put the areas together.
  if (otherTop !== 'src' || inside.length === 0 || area === otherArea) return false
  if (!areas.includes(otherArea)) return `src/${otherArea} stands above the areas: only main.ts imports it.`
  if (otherArea === 'core') return false
  if (otherArea === 'common')
    return (
      area === 'core' && !importer.endsWith('.test.ts') && 'core/ knows no business: it imports nothing from common/.'
    )
  if (area === 'core' || area === 'common') return `${area}/ imports no area.`
  const isIndex = /^(index(\.ts)?)?$/.test(otherInside.join('/'))
  if (!isIndex) return `Other areas offer only what is in src/${otherArea}/index.ts.`
  return refusalOfRing('src', area, otherArea)
}

const findFile = remembered((path) =>
  ['', '.ts', '/index.ts']
    .map((end) => resolve(root, path + end))
    .find((file) => statSync(file, { throwIfNoEntry: false })?.isFile()),
)

/** The names that a source file exports; undefined where only a compiler finds them. */
const exportsOf = remembered((file) => {
  const source = readFileSync(file, 'utf8')
  if (/^export ((type )?\*|const [[{])/m.test(source)) return undefined
  const declared = source.matchAll(
    /^export (?:declare |abstract |async )*(?:const|let|function\*?|class|type|interface|enum) (\w+)/gm,
  )
  const listed = [...source.matchAll(/^export (?:type )?\{([^}]*)\}/gm)].flatMap(
    ([, names]) => names.match(/\w+(?=\s*(,|$))/g) ?? [],
  )
  return new Set([...declared].map(([, name]) => name).concat(listed))
})

/** What an import names that isn't there: it has moved, and the types would tell so only minutes later. */
function missing(imported, names) {
  if (/^(node_modules|\.cache)\//.test(imported)) return undefined
  const file = findFile(imported.replace(/\?.*/, ''))
  if (!file) return `There is no ${imported}.`
  const known = file.endsWith('.ts') && exportsOf(file)
  const name = known && names.find((one) => !known.has(one))
  return name && `${imported} exports no ${name}.`
}

/** Who may import whom. Areas are the folders of src/ and peers/, so a new one is covered at once. */
const imports = {
  create(context) {
    const importer = relative(root, context.filename).replaceAll(sep, '/')
    const check = (source, typesOnly = false, specifiers = []) => {
      const imported = typeof source?.value === 'string' && target(context.filename, source.value)
      if (!imported) return
      const names = specifiers.flatMap((one) => (one.imported ?? one.local)?.name ?? [])
      const message = missing(imported, names) || refusal(importer, imported, typesOnly)
      if (message) context.report({ node: source, message })
    }
    return {
      ImportDeclaration: ({ source, importKind, specifiers }) =>
        check(
          source,
          importKind === 'type',
          specifiers.filter(({ type }) => type === 'ImportSpecifier'),
        ),
      ExportNamedDeclaration: ({ source, exportKind, specifiers }) => check(source, exportKind === 'type', specifiers),
      ExportAllDeclaration: ({ source, exportKind }) => check(source, exportKind === 'type'),
      ImportExpression: ({ source }) => check(source),
      TSImportType: ({ source }) => check(source, true),
    }
  },
}

export default { meta: { name: 'house' }, rules: { imports } }
