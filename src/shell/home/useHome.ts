import { computed } from 'vue'
import { localStore } from '@/core/storage'
import { userInfo } from '@/core/session'
import { setPermissionCss } from '../session/permissions'
import { getDiskSpace, refreshUserInfo } from './home.api'
import { useBlock } from './useBlock'

/** Brings the session up to date: rights and addresses may have changed since the sign-in. */
async function refreshUser() {
  const token = localStore.get('erpToken')
  const result = await refreshUserInfo()
  // someone may have signed out or gone to another store in the meantime
  if (result.ok && result.data && userInfo() && localStore.get('erpToken') === token) {
    localStore.set('userinfo', result.data)
  }
}

export function useHome() {
  void setPermissionCss()
  const { data, state } = useBlock(async () => {
    await refreshUser()
    return getDiskSpace()
  })
  const freeSpace = computed(() => {
    if (state.value === 'loading') return ''
    return state.value === 'failed' ? '暂时未知' : (data.value?.freeSpace ?? '未设置')
  })
  return { freeSpace }
}
