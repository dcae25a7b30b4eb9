import { spawn } from 'node:child_process'
import { lstat, mkdir, readFile, readdir, rename, rmdir, stat, unlink, writeFile } from 'node:fs/promises'
import { networkInterfaces } from 'node:os'
import { dirname } from 'node:path'
import { pathToFileURL } from 'node:url'
import type { FileStat } from '../../src/core/host/bridge'

export const exists = (path: string) =>
  stat(path).then(
    () => true,
    () => false,
  )

export const readText = (path: string) => readFile(path, 'utf8')

export const writeText = (path: string, text: string) => writeFile(path, text)

export const list = (folder: string) => readdir(folder)

export async function fileStat(path: string): Promise<FileStat> {
  const entry = await lstat(path)
  const isLink = entry.isSymbolicLink()
  const file = isLink ? await stat(path).catch(() => entry) : entry // it may lead nowhere
  return { mtimeMs: file.mtimeMs, size: file.size, isFile: file.isFile(), isLink }
}

export const makeFolder = (folder: string) => mkdir(folder, { recursive: true }).then(() => {})

export const moveFile = (from: string, to: string) => rename(from, to)

export const removeFile = (path: string) => unlink(path)

export const removeFolder = (folder: string) => rmdir(folder)

/** Shows a file or folder selected in the file manager; where that can't select, the folder that holds it. */
export async function showInFolder(path: string) {
  await stat(path) // file managers say nothing of a missing one
  if (process.platform === 'win32') return void (await runs('explorer.exe', `/select,"${path}"`))
  if (process.platform === 'darwin') return void (await runs('open', '-R', path))
  const address = pathToFileURL(path).href.replaceAll(',', '%2C') // a comma would begin the next address
  const isShown =
    (await runs(
      'dbus-send',
      '--session',
      '--print-reply',
      '--dest=org.freedesktop.FileManager1',
      '/org/freedesktop/FileManager1',
      'org.freedesktop.FileManager1.ShowItems',
      `array:string:${address}`,
      'string:',
    )) || (await runs('xdg-open', dirname(path)))
  if (!isShown) throw new Error('这台电脑没有可用的文件管理器')
}

/** Whether a program is there and ends well. No shell reads the arguments. */
const runs = (command: string, ...args: string[]) =>
  new Promise<boolean>((resolve) => {
    // The Windows file manager reads its command line by rules of its own.
    const child = spawn(command, args, { stdio: 'ignore', windowsVerbatimArguments: true })
    child.on('error', () => resolve(false))
    child.on('exit', (code) => resolve(code === 0))
  })

/** The address of the first adapter; one given by its maker before those of virtual networks, which come and go. */
export async function hardwareAddress() {
  const adapters = Object.values(networkInterfaces()).flatMap((addresses) => addresses?.slice(0, 1) ?? [])
  const addresses = adapters.filter(({ internal, mac }) => !internal && /[1-9a-f]/.test(mac)).map(({ mac }) => mac)
  const isVirtual = (mac: string) => (Number.parseInt(mac.slice(0, 2), 16) & 2) !== 0
  const address = addresses.find((mac) => !isVirtual(mac)) ?? addresses[0]
  if (!address) throw new Error('这台电脑没有网卡')
  return address
}
