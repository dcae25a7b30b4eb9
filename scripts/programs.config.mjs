import { dirname, relative } from 'node:path'

const folder = '.cache/programs'

/** Built code finds the files beside its source, wherever the project lies. */
const placeOfSource = {
  name: 'place-of-source',
  transform(code, file) {
    if (file.includes('node_modules')) return undefined
    const way = (to) => JSON.stringify(relative(folder, to).replaceAll('\\', '/'))
    return code.replaceAll(/import\.meta\.(url|dirname)/g, (_, what) =>
      what === 'url'
        ? `new URL(${way(file)}, import.meta.url).href`
        : `process.getBuiltinModule('path').join(import.meta.dirname, ${way(dirname(file))})`,
    )
  },
}

/** The host and the demo studio as plain JavaScript: compiling them at every start would take as long as the start. */
export default {
  plugins: [placeOfSource],
  publicDir: false,
  ssr: { noExternal: true, external: ['vite', 'sharp'] },
  build: {
    ssr: true,
    target: 'node20',
    rolldownOptions: {
      input: { host: 'host/main.ts', peers: 'peers/main.ts', launch: 'scripts/launch.ts' },
      output: { entryFileNames: '[name].js', chunkFileNames: 'part-[hash].js' },
    },
  },
}
