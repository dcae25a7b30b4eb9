import { onBeforeUnmount, ref } from 'vue'
import { onBeforeRouteUpdate, useRouter } from 'vue-router'
import { storedUser, userInfo } from '@/common/session'
import { loadStoreSettings } from '@/common/stores/storeSettings'
import { desktopHost } from '@/core/host'
import { localValue } from '@/core/storage'
import { onlyInStore } from '../session/onlyInStore'

/** Whether the host forgets the sign-in at its end. */
export const forgetsSignIn = localValue<boolean>('autoLogInCancel')

/** Who brings photos to the image server: the stage lists in this window, or the import window. */
type ImportMode = 'stageLists' | 'importWindow'

export function useFrame() {
  const router = useRouter()
  const isSignedIn = userInfo() !== undefined
  if (!isSignedIn) void router.replace({ name: 'login' })
  // the sign-in may end while the frame is there: in another window, or at the host's wish
  onBeforeRouteUpdate(onlyInStore)

  const importMode = ref<ImportMode>()
  async function start() {
    const settings = await loadStoreSettings()
    if (settings.ok) importMode.value = settings.data.isLocalCompress === 1 ? 'importWindow' : 'stageLists'
  }
  if (isSignedIn) void start()

  const stopListening = desktopHost()?.on('checkboxChecked', (forget) => {
    if (forget) storedUser.remove()
    forgetsSignIn.set(forget)
  })
  onBeforeUnmount(() => stopListening?.())

  return { isSignedIn, importMode }
}
