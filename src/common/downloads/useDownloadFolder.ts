import { ask, tell, toast } from '@/core/feedback'
import type { DesktopHost } from '@/core/host'

/** Lets the user choose the folder for exported archives; only one that can be written to is taken. */
export function useDownloadFolder(host: DesktopHost, chosen: (folder: string) => void) {
  async function canWrite(folder: string) {
    // a name that no file has: the test must not destroy one of the user's
    const test = host.joinPath(folder, `sorvane-${crypto.randomUUID()}.txt`)
    try {
      await host.writeText(test, '获取文件写入权限!')
    } catch {
      return false
    }
    await host.removeFile(test)
    return true
  }

  async function choose(): Promise<void> {
    host.send('编辑地址')
    const [folder] = (await host.openDialog(['openFile', 'openDirectory'])).filePaths
    if (!folder) return
    if (await canWrite(folder)) return chosen(folder)
    if (await ask('当前下载目录没有文件写入权限，是否选择其他下载目录?')) return choose()
    toast.info('已取消')
  }

  return async function chooseFolder() {
    await choose().catch((error: Error) => tell(error.message))
  }
}
