import { readdirSync } from 'node:fs'
import { dirname, relative, resolve, sep } from 'node:path'

const root = resolve(import.meta.dirname, '..')
const areas = readdirSync(resolve(root, 'src'), { withFileTypes: true })
  .filter((entry) => entry.isDirectory())
  .map(({ name }) => name)
const aliases = { '@/': 'src/', '@test/': 'test/' }

/** The file behind an import, from the project's folder; undefined for a package. */
function target(importer, specifier) {
  const alias = Object.keys(aliases).find((start) => specifier.startsWith(start))
  if (alias) return aliases[alias] + specifier.slice(alias.length)
  if (specifier.startsWith('.')) return relative(root, resolve(dirname(importer), specifier)).replaceAll(sep, '/')
  return undefined
}

/** Why `importer` may not import `imported`; both are paths from the project's folder. */
function refusal(importer, imported, typesOnly) {
  const [top, area, ...inside] = importer.split('/')
  const [otherTop, otherArea, ...otherInside] = imported.split('/')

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
  if (otherArea === 'common') return area === 'core' && 'core/ knows no business: it imports nothing from common/.'
  if (area === 'core' || area === 'common') return `${area}/ imports no area.`
  const isIndex = /^(index(\.ts)?)?$/.test(otherInside.join('/'))
  return !isIndex && `Other areas offer only what is in src/${otherArea}/index.ts.`
}

/** Who may import whom. Areas are the folders of src/, so a new one is covered at once. */
const imports = {
  create(context) {
    const importer = relative(root, context.filename).replaceAll(sep, '/')
    const check = (source, typesOnly = false) => {
      const imported = typeof source?.value === 'string' && target(context.filename, source.value)
      const message = imported && refusal(importer, imported, typesOnly)
      if (message) context.report({ node: source, message })
    }
    return {
      ImportDeclaration: ({ source, importKind }) => check(source, importKind === 'type'),
      ExportNamedDeclaration: ({ source, exportKind }) => check(source, exportKind === 'type'),
      ExportAllDeclaration: ({ source, exportKind }) => check(source, exportKind === 'type'),
      ImportExpression: ({ source }) => check(source),
      TSImportType: ({ source }) => check(source, true),
    }
  },
}

export default { meta: { name: 'house' }, rules: { imports } }
