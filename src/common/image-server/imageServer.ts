import { desktopHost } from '@/core/host'
import { userInfo } from '@/core/session'

/**
 * The address of a path on the studio's image server, a computer in the studio's own network; undefined when the store
 * has none. Ask for it before each request: that opens the way from the desktop host's windows.
 */
export async function imageServerAddress(path: string): Promise<string | undefined> {
  const imgServer = userInfo()?.imgServer
  if (!imgServer) return undefined
  await desktopHost()
    ?.reachImageServer(imgServer)
    .catch(() => {}) // the request that follows fails and says so
  return `http://${imgServer}${path}`
}
