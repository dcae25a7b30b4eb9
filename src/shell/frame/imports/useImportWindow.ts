import { onBeforeUnmount, ref } from 'vue'
import { useRouter } from 'vue-router'
import { desktopHost, openAppWindow } from '@/core/host'
import { onRunningImportsChange, runningImports } from '@/common/imports/imports'
import { hasScreen } from '@/core/router'
import { signedInUser } from '@/core/session'
import { localStore } from '@/core/storage'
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
  localStore.remove('isDesign', 'isExquisite', 'isRetouchs', 'isTakes', 'errorShow')
  const hasWindow = host !== undefined && hasScreen(useRouter(), '/import')
  if (hasWindow) {
    // it serves whoever was signed in when it loaded, and must not lose imports that run
    const reload = runningCount.value === 0
    void openAppWindow('#/import', 'import', { hidden: true, reload })
  }

  const endings = [
    onRunningImportsChange(user, () => (runningCount.value = runningImports(user))),
    localStore.onChange('errorShow', (record) => record && showFailures(record)),
  ]
  onBeforeUnmount(() => endings.forEach((end) => end()))
  holdWindowWhile(() => runningImports(user) > 0)

  function toggleWindow() {
    visible.value = !visible.value
    host?.send('isOnShow', visible.value)
  }

  return { hasWindow, runningCount, visible, toggleWindow }
}
