import { onBeforeUnmount, ref } from 'vue'
import { can, signedInUser } from '@/core/session'
import { settings } from '@/core/settings'
import { localStore } from '@/core/storage'
import { countStores } from '../header.api'

/** Who is signed in and what the account menu offers them. */
export function useAccount() {
  const { clerkId, clerkName, headUrl, storeName } = signedInUser()

  /** The user works in more than one store. */
  const hasSeveralStores = ref(false)
  if (clerkId) {
    void countStores(clerkId).then((stores) => {
      hasSeveralStores.value = stores.ok && stores.data > 1
    })
  }

  // the flags may arrive after the frame: the sign-in fetches them while it leaves
  const mayEditSettings = ref(false)
  const reading = setInterval(readRights, 100)
  function readRights() {
    if (!localStore.get('authPer')) return
    mayEditSettings.value = can('administratorlist_customSetting')
    clearInterval(reading)
  }
  readRights()
  onBeforeUnmount(() => clearInterval(reading))

  return {
    userName: clerkName,
    storeName,
    headUrl: headUrl || settings.defaultAvatar,
    hasSeveralStores,
    mayEditSettings,
  }
}
