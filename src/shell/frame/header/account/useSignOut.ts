import { useRouter } from 'vue-router'
import { ask } from '@/core/feedback'
import { localStore, sessionStore } from '@/core/storage'
import { useTabStore } from '@/core/router/tabs'
import { stopImports, importsRun, acceptsLosingImports } from './runningImports'

export function useSignOut() {
  const store = useTabStore()
  const router = useRouter()

  /** Back to the sign-in, without the menu and the tabs of whoever worked here. */
  async function showSignIn() {
    localStore.remove('menuErpList')
    store.tabs = []
    localStore.set('updateMainTabs', [])
    await router.push({ name: 'login' })
  }

  async function signOut() {
    const leaves = importsRun()
      ? (await acceptsLosingImports()) && (await stopImports())
      : await ask('确定进行[退出]操作?')
    if (!leaves) return
    sessionStore.clear()
    localStore.remove('userinfo')
    await showSignIn()
  }

  return { signOut, showSignIn }
}
