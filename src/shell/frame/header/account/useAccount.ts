import { onBeforeUnmount, ref } from 'vue'
import { can, signedInUser } from '@/core/session'
import { settings } from '@/core/settings'
import { localStore } from '@/core/storage'
import { countStores } from '../header.api'

/** Who is signed in and what the account menu offers them. */
export function useAccount() {
  const { clerkId, clerkName, headUrl, storeName } = signedInUser()

  /** The user works in more than one store. */
  const status = ref(false)
  if (clerkId) {
    void countStores(clerkId).then((stores) => {
      status.value = stores.ok && stores.data > 1
    })
  }

  // the flags may arrive after the frame: the sign-in fetches them while it leaves
  const showCustomSetting = ref(false)
  const reading = setInterval(setShowCustomSetting, 100)
  function setShowCustomSetting() {
    if (!localStore.get('authPer')) return
    showCustomSetting.value = can('administratorlist_customSetting')
    clearInterval(reading)
  }
  setShowCustomSetting()
  onBeforeUnmount(() => clearInterval(reading))

  return { userName: clerkName, storeName, headUrl: headUrl || settings.defaultAvatar, status, showCustomSetting }
}
