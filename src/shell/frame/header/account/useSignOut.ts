import { useRouter } from 'vue-router'
import { ask } from '@/core/feedback'
import { localStore, sessionStore } from '@/core/storage'
import { useAppStore } from '@/core/store'
import { checkTimeerValueChange, importsRun, taskInProgressTipByType } from './runningImports'

export function useSignOut() {
  const store = useAppStore()
  const router = useRouter()

  /** Back to the sign-in, without the menu and the tabs of whoever worked here. */
  async function showSignIn() {
    localStore.remove('menuErpList')
    store.updateMainTabs([])
    localStore.set('updateMainTabs', [])
    await router.push({ name: 'login' })
  }

  async function logoutHandle() {
    const leaves = importsRun()
      ? (await taskInProgressTipByType()) && (await checkTimeerValueChange())
      : await ask('确定进行[退出]操作?')
    if (!leaves) return
    sessionStore.clear()
    localStore.remove('userinfo')
    await showSignIn()
  }

  return { logoutHandle, showSignIn }
}
