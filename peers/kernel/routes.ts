import type { Endpoint } from './endpoint'

interface Branch {
  /** By the next part of the path; all parts that vary share one branch. */
  branches: Map<string, Branch>
  endpoint?: Endpoint
}

const varying = ':'
const partsOf = (path: string) => path.split('/').filter(Boolean)

/** The endpoints of one service by method and path. A fixed part of a path goes before one that varies. */
export class Routes {
  private readonly root: Branch = { branches: new Map() }
  /** All that it answers. */
  readonly endpoints: Endpoint[] = []

  /** `forwarded` are those of other services, which answer here too unless the service has its own. */
  constructor(service: string, endpoints: Endpoint[], forwarded: Endpoint[] = []) {
    for (const endpoint of endpoints)
      if (!this.add(endpoint)) throw new Error(`${service} has two endpoints for ${endpoint.method} ${endpoint.path}`)
    for (const endpoint of forwarded) this.add(endpoint)
  }

  private add(endpoint: Endpoint) {
    const branch = this.branchOf(endpoint)
    if (branch.endpoint) return false
    branch.endpoint = endpoint
    this.endpoints.push(endpoint)
    return true
  }

  find(method: string, path: string) {
    const parts = partsOf(path)
    const endpoint = follow(this.root, [method.toLowerCase(), ...parts])
    if (!endpoint) return undefined
    const params = partsOf(endpoint.path).flatMap((part, place): [string, string][] =>
      part.startsWith(varying) ? [[part.slice(1), decodeURIComponent(parts[place]!)]] : [],
    )
    return { endpoint, params: Object.fromEntries(params) }
  }

  private branchOf({ method, path }: Endpoint) {
    let branch = this.root
    for (const part of [method, ...partsOf(path)]) {
      const key = part.startsWith(varying) ? varying : part
      if (!branch.branches.has(key)) branch.branches.set(key, { branches: new Map() })
      branch = branch.branches.get(key)!
    }
    return branch
  }
}

function follow(branch: Branch | undefined, [part, ...rest]: string[]): Endpoint | undefined {
  if (!branch || part === undefined) return branch?.endpoint
  return follow(branch.branches.get(part), rest) ?? follow(branch.branches.get(varying), rest)
}
