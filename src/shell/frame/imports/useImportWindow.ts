import { onBeforeUnmount, ref } from 'vue'
import { useRouter } from 'vue-router'
import { desktopHost, openAppWindow } from '@/core/host'
import {
  failedImport,
  handedFiles,
  hasImportWindow,
  onRunningImportsChange,
  runningImports,
} from '@/common/imports/imports'
import { hasScreen } from '@/core/router'
import { signedInUser } from '@/core/session'
import { links } from '@/common/links'
import { holdWindowWhile } from './closeGuard'

/** The desktop client's import window: opened with the frame, followed through the local store. */
export function useImportWindow(showFailures: (record: string) => void) {
  const host = desktopHost()
  const user = signedInUser()
  const runningCount = ref(runningImports(user))
  /** The import window is in front. */
  const visible = ref(false)

  host?.send('isClose', true)
  // photos handed over, and failures reported, before this start
  for (const left of [...Object.values(handedFiles), failedImport]) left.remove()
  const hasWindow = host !== undefined && hasScreen(useRouter(), links.importWindow)
  if (hasWindow) {
    // it serves whoever was signed in when it loaded, and must not lose imports that run
    const reload = runningCount.value === 0
    void openAppWindow(`#${links.importWindow}`, 'import', { hidden: true, reload })
  }

  hasImportWindow.value = hasWindow

  const endings = [
    () => (hasImportWindow.value = false),
    onRunningImportsChange(user, () => (runningCount.value = runningImports(user))),
    failedImport.onChange((record) => record && showFailures(record)),
  ]
  onBeforeUnmount(() => endings.forEach((end) => end()))
  holdWindowWhile('importWindow', () => runningImports(user) > 0)

  function toggleWindow() {
    visible.value = !visible.value
    host?.send('isOnShow', visible.value)
  }

  return { hasWindow, runningCount, visible, toggleWindow }
}
