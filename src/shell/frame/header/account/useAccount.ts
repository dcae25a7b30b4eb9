import { ref } from 'vue'
import { signedInUser } from '@/common/session'
import { can } from '@/core/session'
import { settings } from '@/core/settings'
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

  const mayEditSettings = ref(false)
  /** Whenever the menu opens: the flags arrive after the frame, as the sign-in fetches them while it leaves. */
  function readRights() {
    mayEditSettings.value = can('administratorlist_customSetting')
  }
  readRights()

  return {
    userName: clerkName,
    storeName,
    headUrl: headUrl || settings.defaultAvatar,
    hasSeveralStores,
    mayEditSettings,
    readRights,
  }
}
