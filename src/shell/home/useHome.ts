import { computed } from 'vue'
import { storedUser, userInfo } from '@/common/session'
import { sessionKey, sessionToken } from '@/core/session'
import { refreshPermissions } from '../session/permissions'
import { loadDiskSpace, loadOwnRecord } from './home.api'
import { useBlock } from './useBlock'

/** Brings the session up to date: rights and addresses may have changed since the sign-in. */
async function refreshUser() {
  const session = sessionKey()
  const result = await loadOwnRecord()
  const isRecord = result.ok && result.data?.clerkId !== undefined && result.data.storeId !== undefined
  // someone may have signed out or gone to another store in the meantime
  if (isRecord && userInfo() && sessionKey() === session) {
    storedUser.set({ ...result.data, erpToken: result.data.erpToken || sessionToken.get()! })
  }
}

export function useHome() {
  void refreshPermissions()
  const { data, state } = useBlock(async () => {
    await refreshUser()
    return loadDiskSpace()
  })
  const freeSpace = computed(() => {
    if (state.value === 'loading') return ''
    return state.value === 'failed' ? '暂时未知' : (data.value?.freeSpace ?? '未设置')
  })
  return { freeSpace }
}
