import { writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { onTestFinished, vi } from 'vitest'
import type { DesktopHost, WindowOrder } from '@/core/host'
import * as files from '../host/bridge/files'
import { temporaryFolder } from './temporaryFolder'

export { selectionRounds } from '../peers/selection/seed'
export { demoAccounts, demoPassword } from '../peers/common/organisation/records'
export { blankUploadRecord } from '../peers/common/stages/records'

/**
 * A desktop host on a home folder of this test. A download writes its own address into the file, and then fails with
 * the code that `failureOf` gives.
 */
export function useComputer(failureOf: (address: string) => string | false | undefined = () => undefined) {
  const home = temporaryFolder('home')
  const downloads: string[] = []
  const windows: WindowOrder[] = []
  const host = {
    ...files,
    stat: files.fileStat,
    homeFolder: home,
    joinPath: join,
    localAddress: async (path) => `${path}/`,
    openWindow: async (order) => void windows.push(order),
    downloadFile({ address, path }) {
      downloads.push(address)
      const code = failureOf(address)
      const written = files.writeText(path, address)
      const finished = code ? written.then(() => Promise.reject(Object.assign(new Error(code), { code }))) : written
      return { finished, cancel() {} }
    },
  } as Partial<DesktopHost> as DesktopHost
  vi.stubGlobal('desktopHost', host)
  onTestFinished(() => void vi.unstubAllGlobals())
  const cacheIn = (address = home) =>
    writeFileSync(join(home, 'cache-log.js'), JSON.stringify({ address, cacheClearTime: 3 }))
  return { host, home, downloads, windows, cacheIn }
}
