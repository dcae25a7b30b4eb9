import { execFile } from 'node:child_process'
import type { OpenDialogKind } from '../../src/core/host/bridge'
import type { Frame } from '../windows/pages'
import { chooseInPage } from './chooseInPage'

type Tool = [command: string, ...args: string[]]

const title = '选择文件夹'

/** The system's own folder dialogs. Nothing of the page gets into these lines. */
const folderTools: Partial<Record<NodeJS.Platform, Tool[]>> = {
  linux: [
    ['zenity', '--file-selection', '--directory', `--title=${title}`],
    ['kdialog', '--title', title, '--getexistingdirectory'],
  ],
  darwin: [['osascript', '-e', `POSIX path of (choose folder with prompt "${title}")`]],
  win32: [
    [
      'powershell.exe',
      '-NoProfile',
      '-STA',
      '-Command',
      [
        '[Console]::OutputEncoding = [Text.Encoding]::UTF8',
        'Add-Type -AssemblyName System.Windows.Forms',
        '$front = New-Object Windows.Forms.Form -Property @{ TopMost = $true }',
        '$dialog = New-Object Windows.Forms.FolderBrowserDialog',
        "if ($dialog.ShowDialog($front) -eq 'OK') { [Console]::Write($dialog.SelectedPath) }",
      ].join('; '),
    ],
  ],
}

/**
 * Lets the user choose a file or a folder. Where a folder will do, the system's own dialog asks for one; without such a
 * dialog, or without a screen, the page shows the host's.
 */
export async function openDialog(frame: Frame, kinds: OpenDialogKind[], hasScreen: boolean) {
  const tools = hasScreen && kinds.includes('openDirectory') ? folderTools[process.platform] : undefined
  for (const [command, ...args] of tools ?? []) {
    const answer = await ask(command, args, frame.gone)
    if (answer !== 'no such tool') return { filePaths: answer ? [answer] : [] }
  }
  const chosen = await frame.run(chooseInPage, kinds)
  return { filePaths: chosen ? [chosen] : [] }
}

/** Their output is the path; none when the user cancelled, or left the page. */
const ask = (command: string, args: string[], signal: AbortSignal) =>
  new Promise<string>((resolve) => {
    execFile(command, args, { encoding: 'utf8', signal }, (error, output) => {
      resolve(error?.code === 'ENOENT' ? 'no such tool' : output.replace(/\r?\n$/, ''))
    })
  })
