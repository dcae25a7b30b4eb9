import { builtinEnvironments, type Environment } from 'vitest/runtime'

/**
 * happy-dom, but requests stay Node's own, with all that they take: happy-dom's garble Chinese file names in multipart
 * bodies, and Node takes no other signals and files than its own.
 */
export default {
  name: 'dom',
  viteEnvironment: 'client',
  async setup(global, options) {
    const { fetch, Request, Response, Headers, AbortController, AbortSignal, FormData, File, Blob } = global
    // Node's own give nothing without a file, and would hide the page's
    for (const name of ['localStorage', 'sessionStorage']) Reflect.deleteProperty(global, name)
    const environment = await builtinEnvironments['happy-dom'].setup(global, options)
    Object.assign(global, { fetch, Request, Response, Headers, AbortController, AbortSignal, FormData, File, Blob })
    return environment
  },
} satisfies Environment
