import { builtinEnvironments, type Environment } from 'vitest/runtime'

/**
 * happy-dom, but requests stay Node's own: happy-dom's garble Chinese file names in multipart bodies.
 */
export default {
  name: 'dom',
  viteEnvironment: 'client',
  async setup(global, options) {
    const { fetch, Request, Response, Headers, FormData, File, Blob } = global
    const environment = await builtinEnvironments['happy-dom'].setup(global, options)
    Object.assign(global, { fetch, Request, Response, Headers, native: { FormData, File, Blob } })
    return environment
  },
} satisfies Environment
