import { computed, shallowRef } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import { links, screenPath } from '@/common/links'
import type { MenuItem } from '@/common/menu'
import { isStoreUser, signedInUser } from '@/common/session'
import { toast } from '@/core/feedback'
import { hasScreen } from '@/core/router'
import { settings } from '@/core/settings'
import { markedMenuId } from '../menu/keptMenu'
import { homeId } from '../menu/useSideMenu'
import { loadShortcuts } from './header.api'

/** The screens that the header offers beside the side menu. */
export function useShortcuts(createEnterprise: () => void) {
  const route = useRoute()
  const router = useRouter()
  const shortcuts = shallowRef<MenuItem[]>([])
  const markedId = computed(() =>
    route.path === '/home' ? homeId : shortcuts.value.findLast(({ url }) => url === route.path)?.menuId,
  )

  async function load() {
    const result = await loadShortcuts(signedInUser().loginType)
    if (!result.ok) return
    shortcuts.value = (result.data ?? [])
      .map((item) => ({ ...item, url: screenPath(item.url) }))
      .filter(({ url }) => url === links.feedback || hasScreen(router, url))
  }
  void load()

  function open(url: string, { menuId }: MenuItem) {
    if (!isStoreUser()) return createEnterprise()
    if (url === links.feedback) return openFeedback()
    markedMenuId.set(String(menuId))
    void router.push(url)
  }

  return { shortcuts, markedId, open }
}

function openFeedback() {
  if (settings.feedbackPage) window.open(settings.feedbackPage, '_blank', 'noopener')
  else toast.info('暂未开通反馈页面')
}
