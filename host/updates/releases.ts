import { createHash } from 'node:crypto'
import { createReadStream, createWriteStream } from 'node:fs'
import { mkdir, readFile, rename, rm, stat, writeFile } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { pipeline } from 'node:stream/promises'
import { openPromise } from 'yauzl'
import type { DownloadProgress } from '../../src/core/host/bridge'
import { download } from '../bridge/download'
import { exists } from '../bridge/files'
import { isSigned } from './signature'

/** A release as the store service names it: an archive of the built page, and what else it tells of the file. */
export interface Release {
  version: string
  address: string
  size?: number
  sha256?: string
}

/** What stands beside the page of a release that was fetched. */
interface Fetched extends Pick<Release, 'version' | 'sha256'> {
  /** When the page that came with the installation was built: a renewed installation counts more than a release. */
  installed: number
  /** "tried" by a start whose page hasn't said yet that it stands. */
  state: 'new' | 'tried' | 'works'
}

interface ShownPage {
  folder: string
  version: string
}

/** Why there is no update, in the words of the update window. */
export class UpdateProblem extends Error {}
export const noRelease = '更新服务没有提供可下载的新版本'

const recordOf = (release: string) => join(release, 'release.json')
const discard = (path: string) => rm(path, { recursive: true, force: true })

/**
 * Newer releases of the page with all its screens; this program itself comes with the installation. A release is
 * checked before it is unpacked, and waits until the windows are opened the next time.
 */
export class Releases {
  private readonly fetching: string
  private readonly next: string
  private readonly current: string
  private shown?: Fetched
  private installedAt = 0

  constructor(
    folder: string,
    private readonly installed: ShownPage,
    /** Of whoever makes the releases. */
    private readonly publicKey: () => Promise<string | undefined>,
  ) {
    this.fetching = join(folder, 'fetching')
    this.next = join(folder, 'next')
    this.current = join(folder, 'current')
  }

  /** The page for the windows that are about to open. One that didn't stand up the last time makes way. */
  async take(): Promise<ShownPage> {
    this.shown = undefined
    this.installedAt = (await stat(join(this.installed.folder, 'index.html'))).mtimeMs
    await discard(this.fetching)
    if (await exists(this.next)) {
      await discard(this.current)
      await rename(this.next, this.current)
    }
    const release = await this.read(this.current)
    if (release?.installed !== this.installedAt || release.state === 'tried') {
      await discard(this.current)
      return this.installed
    }
    this.shown = release
    if (release.state === 'new') await this.mark('tried')
    return { folder: join(this.current, 'page'), version: release.version }
  }

  /** The page that was taken stands. */
  async confirm() {
    if (this.shown?.state === 'tried') await this.mark('works')
  }

  /**
   * The service only names a release: that it is the maker's, and which one, the archive itself has to prove. Nothing of
   * any other stays on disk.
   */
  async fetch(release: Release, onProgress: (percent: number) => void) {
    const present = this.shown?.version ?? this.installed.version
    if (release.version.localeCompare(present, 'en', { numeric: true }) < 0) {
      throw new UpdateProblem(`更新服务提供的版本 ${release.version} 比当前版本旧，未更新`)
    }
    const publicKey = await this.publicKey()
    if (!publicKey) throw new UpdateProblem('没有设置发布公钥，无法核实新版本，请联系客服')
    const waiting = await this.read(this.next)
    if (waiting?.version === release.version && waiting.sha256 === release.sha256) return onProgress(100)
    const archive = join(this.fetching, 'release.zip')
    try {
      await mkdir(this.fetching, { recursive: true })
      await downloadChecked(release, archive, onProgress)
      if (!(await isSigned(archive, release.version, publicKey))) {
        throw new UpdateProblem('新版本的签名无效，已删除，请联系客服')
      }
      await unpack(archive, join(this.fetching, 'page'))
      await stat(join(this.fetching, 'page', 'index.html'))
      await discard(archive)
      const { version, sha256 } = release
      const fetched: Fetched = { version, sha256, installed: this.installedAt, state: 'new' }
      await writeFile(recordOf(this.fetching), JSON.stringify(fetched))
      await discard(this.next)
      await rename(this.fetching, this.next)
    } finally {
      await discard(this.fetching)
    }
  }

  private read(release: string): Promise<Fetched | undefined> {
    return readFile(recordOf(release), 'utf8')
      .then(JSON.parse)
      .catch(() => undefined) // none, or half of one
  }

  private async mark(state: Fetched['state']) {
    this.shown = { ...this.shown!, state }
    await writeFile(recordOf(this.current), JSON.stringify(this.shown))
  }
}

async function downloadChecked(
  { address, size, sha256 }: Release,
  path: string,
  onProgress: (percent: number) => void,
) {
  const tooLong = new AbortController()
  const count = ({ received, total }: DownloadProgress) => {
    if (received > (size ?? most.bytes)) tooLong.abort()
    else if (size ?? total) onProgress((received / (size ?? total)) * 100)
  }
  await download({ address, path }, count, tooLong.signal, checkLine).catch((error: Error & { status?: number }) => {
    if (error instanceof UpdateProblem) throw error
    if (error.status === 404) throw new UpdateProblem(noRelease)
    if (!tooLong.signal.aborted) throw new UpdateProblem('下载中断，请检查网络后重新更新', { cause: error })
  })
  const digest = createHash('sha256')
  await pipeline(createReadStream(path), digest)
  const found = { size: (await stat(path)).size, sha256: digest.digest('hex') }
  if (tooLong.signal.aborted || found.size !== (size ?? found.size) || found.sha256 !== (sha256 ?? found.sha256)) {
    throw new UpdateProblem('下载的文件与发布的版本不一致，已删除，请稍后重新更新')
  }
}

function checkLine({ protocol, hostname }: URL) {
  const isThisComputer = ['127.0.0.1', 'localhost', '[::1]'].includes(hostname)
  if (protocol !== 'https:' && !isThisComputer) throw new UpdateProblem('新版本的下载地址没有加密，未更新，请联系客服')
}

/** Many times what a page takes. */
const most = { bytes: 256 * 1024 ** 2, files: 20_000 }

/** The archive's reader refuses names that would lead out of the folder, and files larger than they claim. */
async function unpack(archive: string, folder: string) {
  const zip = await openPromise(archive)
  let bytes = 0
  for await (const entry of zip.eachEntry()) {
    bytes += entry.uncompressedSize
    if (bytes > most.bytes || zip.entryCount > most.files) {
      throw new UpdateProblem('新版本解压后的大小异常，已删除，请联系客服')
    }
    if (entry.fileName.endsWith('/')) continue
    const path = join(folder, entry.fileName)
    await mkdir(dirname(path), { recursive: true })
    await pipeline(await zip.openReadStreamPromise(entry), createWriteStream(path))
  }
}
