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

export const loadOnlyWhatIsUsed = [kitControls, narrowIndexes]
