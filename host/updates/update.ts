import { createHash } from 'node:crypto'
import type { MessagesFromHost } from '../../src/core/host/bridge'
import type { KeptWindows } from '../windows/keptWindows'
import { type Release, type Releases, UpdateProblem, noRelease } from './releases'

const md5 = (text: string) => createHash('md5').update(text).digest('hex')

/**
 * Asks the store service at `service`, as the pages do. Where it tells no more than the version, the archive lies in its
 * folder of releases, and the signature alone says what it is.
 */
export async function newestRelease(service: URL | undefined, signingText: string): Promise<Release> {
  if (!service) throw new UpdateProblem('没有设置更新服务')
  const body = JSON.stringify({ type: 1 })
  const headers = { 'content-type': 'application/json', signcheck: '1', sign: md5(body + signingText) }
  const reply = await fetch(new URL('user/getNewElectronVersion', service), { method: 'POST', body, headers })
    .then((response) => {
      if (!response.ok) throw new Error(`HTTP ${response.status}`)
      return response.json() as Promise<{ data?: Partial<Release> | null }>
    })
    .catch((error: Error) => {
      throw new UpdateProblem('无法连接更新服务，请稍后重新更新', { cause: error })
    })
  const { version, address, size, sha256 } = reply.data ?? {}
  const file = URL.parse(address || `releases/${encodeURIComponent(version ?? '')}.zip`, service)
  if (!version || !file?.protocol.startsWith('http')) throw new UpdateProblem(noRelease)
  return { version, address: file.href, size: size || undefined, sha256: sha256 || undefined }
}

type Tell = <C extends keyof MessagesFromHost>(channel: C, payload: MessagesFromHost[C]) => void

/** Loaded anew each time: it asks for the update when it starts. */
export const updateWindow = { route: '#/update', name: 'update', width: 400, height: 230, reload: true }

interface Order {
  releases: Releases
  newest: () => Promise<Release>
  windows: () => KeptWindows | undefined
  tell: Tell
}

/** Brings the client to its newest release. The update window hears how it goes. */
export class Updates {
  private running?: Promise<void>

  constructor(private readonly order: Order) {}

  /** A page stands. */
  started() {
    this.order.releases.confirm().catch(console.error)
  }

  /** A window that was closed and opened again follows the same update. */
  fetch() {
    this.running ??= this.fetchNewest().finally(() => {
      this.running = undefined
    })
    return this.running
  }

  async restart() {
    const { windows, tell } = this.order
    const open = windows()
    tell('message', '正在关闭其他窗口，请先确认未保存的内容')
    if (!(await (await open?.now)?.closeOthers(updateWindow.name))) {
      return tell('message', '还有窗口在处理任务，新版本将在下次打开客户端时启用')
    }
    tell('message', '下载完成，即将自动重启应用')
    await open?.restart()
  }

  private async fetchNewest() {
    const { releases, newest, tell } = this.order
    try {
      const release = await newest()
      tell('message', `正在下载新版本 ${release.version}`)
      await releases.fetch(release, (percent) => tell('downloadProgress', { percent }))
      tell('message', `新版本 ${release.version} 已准备好`)
      tell('updateReady', undefined)
    } catch (error) {
      if (!(error instanceof UpdateProblem)) console.error(error)
      tell('downloadProgress', { percent: 0 }) // what had arrived is gone
      tell('message', error instanceof UpdateProblem ? error.message : '更新失败，请稍后重新更新')
    }
  }
}
