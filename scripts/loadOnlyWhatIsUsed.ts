import { readFileSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type { Plugin } from 'vite'

const lookUp = /_resolveComponent\("(el-[a-z\d-]+|El[A-Z]\w+)"\)/g
const exportOf = (tag: string) => tag.replaceAll(/(?:^|-)(.)/g, (_, letter: string) => letter.toUpperCase())

/** Imports the kit's controls where a template names them: no screen has to, and none loads those of another. */
const kitControls: Plugin = {
  name: 'kit-controls',
  enforce: 'post',
  transform: {
    filter: { id: /\.vue($|\?)/, code: '_resolveComponent(' },
    handler(code) {
      const used = new Set<string>()
      const changed = code.replaceAll(lookUp, (call, tag: string) => {
        used.add(exportOf(tag))
        return `_kit${exportOf(tag)}`.padEnd(call.length) // everything stays where the source map has it
      })
      if (!used.size) return undefined
      const names = [...used].map((name) => `${name} as _kit${name}`).join(', ')
      return { code: `${changed}\nimport { ${names} } from 'element-plus'\n`, map: null }
    },
  },
}

/** Where each thing of the kit comes from, as its index tells: the name that it has there, and the module. */
function originsOfKit() {
  const folder = fileURLToPath(new URL('../node_modules/element-plus/es/', import.meta.url))
  const origins = new Map<string, [name: string, from: string]>()
  const index = readFileSync(`${folder}index.mjs`, 'utf8')
  for (const [, single, several = '', from = ''] of index.matchAll(/^import (?:(\w+)|\{([^}]*)\}) from "([^"]+)"/gm)) {
    const place = from.replace(/^\.\//, folder)
    if (single) origins.set(single, ['default', place])
    for (const entry of several.split(',').filter(Boolean)) {
      const [name = '', local = name] = entry.trim().split(' as ')
      origins.set(local, [name, place])
    }
  }
  return origins
}

/** The kit's index would bring all of its controls that any screen uses to the very start. */
function withoutKitIndex(): Plugin {
  let origins: ReturnType<typeof originsOfKit>
  return {
    name: 'without-kit-index',
    apply: 'build',
    enforce: 'post',
    buildStart() {
      origins = originsOfKit()
    },
    transform: {
      filter: { id: /\/src\//, code: 'element-plus' },
      handler(code) {
        const changed = code.replaceAll(
          /import\s*\{([^}]*)\}\s*from\s*['"]element-plus['"]/g,
          (whole, names: string) => {
            const imports = names.split(',').flatMap((name) => {
              const [own = '', local = own] = name.trim().split(' as ')
              const [exported, file] = origins.get(own) ?? [own, 'element-plus']
              return own ? `import { ${exported} as ${local} } from ${JSON.stringify(file)}` : []
            })
            return imports.join(';') || whole
          },
        )
        return changed === code ? undefined : { code: changed, map: null }
      },
    },
  }
}

/** Whoever takes one thing from an `index.ts` that only hands things on doesn't get the whole folder. */
const narrowIndexes: Plugin = {
  name: 'narrow-indexes',
  apply: 'build',
  enforce: 'pre',
  transform: {
    filter: { id: { include: /\/src\/.*\/index\.ts$/, exclude: /node_modules/ } },
    handler(code) {
      const rest = code.replaceAll(/export (type )?(\{[^}]*\}|\*) from '[^']+'|\/\*[^]*?\*\/|\/\/.*/g, '')
      return rest.trim() ? undefined : { code, map: null, moduleSideEffects: false }
    },
  },
}

export const loadOnlyWhatIsUsed = [kitControls, withoutKitIndex(), narrowIndexes]
