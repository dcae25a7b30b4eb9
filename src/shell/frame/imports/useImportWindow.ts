import { onBeforeUnmount, ref } from 'vue'
import { useRouter } from 'vue-router'
import { cleanImportDatabases } from '@/common/imports/importDatabases'
import {
  failedCount,
  failedImport,
  handedFiles,
  hasImportWindow,
  openImportWindow,
  runningCount,
  runningImports,
} from '@/common/imports/imports'
import { links } from '@/common/links'
import { signedInUser } from '@/common/session'
import { notify } from '@/core/feedback'
import { desktopHost } from '@/core/host'
import { hasScreen } from '@/core/router'
import { holdWindowWhile } from './closeGuard'

/** The desktop client's import window: opened with the frame, followed through the local store. */
export function useImportWindow(showFailures: (record: string) => void) {
  const host = desktopHost()
  const user = signedInUser()
  const isBusy = ref(runningImports(user) > 0)
  const failures = ref(0)
  /** The import window is in front. */
  const visible = ref(false)

  host?.send('isClose', true)
  // photos handed over, and failures reported, before this start
  for (const left of [...Object.values(handedFiles), failedImport]) left.remove()
  if (host) void cleanImportDatabases().catch(console.error)
  const hasWindow = host !== undefined && hasScreen(useRouter(), links.importWindow)
  if (hasWindow) void openImportWindow()
  hasImportWindow.value = hasWindow

  let closeNotice: (() => void) | undefined
  /** The import window is out of sight, and so is what goes wrong in it. */
  function noteFailures(count = 0) {
    if (count > failures.value || !count) closeNotice?.()
    if (count > failures.value && !visible.value)
      closeNotice = notify(`有${count}批导入没有完成`, '请点击右下角悬浮球查看原因并重试。')
    failures.value = count
  }
  if (hasWindow) noteFailures(failedCount(user).get())

  const endings = [
    () => closeNotice?.(),
    () => (hasImportWindow.value = false),
    runningCount(user).onChange(() => (isBusy.value = runningImports(user) > 0)),
    failedCount(user).onChange(noteFailures),
    failedImport.onChange((record) => record && showFailures(record)),
  ]
  onBeforeUnmount(() => endings.forEach((end) => end()))
  holdWindowWhile('importWindow', () => runningImports(user) > 0)

  function toggleWindow() {
    closeNotice?.()
    visible.value = !visible.value
    host?.send('isOnShow', visible.value)
  }

  return { hasWindow, isBusy, failures, visible, toggleWindow }
}
