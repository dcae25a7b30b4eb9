import { onBeforeUnmount, ref } from 'vue'
import { onBeforeRouteUpdate, useRouter } from 'vue-router'
import { desktopHost } from '@/core/host'
import { userInfo } from '@/core/session'
import { loadStoreSettings } from '@/common/stores/storeSettings'
import { localStore } from '@/core/storage'
import { onlySignedIn } from '../session/signedIn'

/** Who brings photos to the image server: the stage lists in this window, or the import window. */
type ImportMode = 'stageLists' | 'importWindow'

export function useFrame() {
  const router = useRouter()
  const isSignedIn = userInfo() !== undefined
  if (!isSignedIn) void router.replace({ name: 'login' })
  // the sign-in may end while the frame is there: in another window, or at the host's wish
  onBeforeRouteUpdate(onlySignedIn)

  const importMode = ref<ImportMode>()
  async function start() {
    const settings = await loadStoreSettings()
    if (settings.ok) importMode.value = settings.data.isLocalCompress === 1 ? 'importWindow' : 'stageLists'
  }
  if (isSignedIn) void start()

  const stopListening = desktopHost()?.on('checkboxChecked', (forget) => {
    if (forget) localStore.remove('userinfo')
    localStore.set('autoLogInCancel', forget)
  })
  onBeforeUnmount(() => stopListening?.())

  return { isSignedIn, importMode }
}
