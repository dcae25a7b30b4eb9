import { computed, ref, watch } from 'vue'
import { useRoute, useRouter } from 'vue-router'
import { screenPath } from '@/common/links'
import { lastMenu, type MenuItem } from '@/common/menu'
import { isStoreUser, signedInUser } from '@/common/session'
import { useLatest } from '@/core/blocks'
import { sessionKey } from '@/core/session'
import { refreshPermissions } from '../../session/permissions'
import { goTo } from '../goTo'
import { markedMenuId } from './keptMenu'
import { loadMenu } from './sideMenu.api'

/** Stands for the home workbench, which is no item of the menu: nothing is marked. */
export const homeId = 'aa'
/** Reached by its address only. */
const unlisted = 443

interface Options {
  /** A user without an enterprise chose a screen. */
  needsEnterprise: () => void
}

/** The user's menu, asked for again at every change of screen, and which of its items is marked. */
export function useSideMenu({ needsEnterprise }: Options) {
  const route = useRoute()
  const router = useRouter()
  const latest = useLatest()
  const { loginType } = signedInUser()
  const menu = ref(lastMenu.get() ?? [])
  const groups = computed(() =>
    menu.value.map((group) => ({ ...group, list: group.list.filter(({ menuId }) => menuId !== unlisted) })),
  )
  const markedId = ref<string | number>(markedMenuId.get() ?? homeId)
  const isMarked = ({ menuId }: MenuItem) => String(menuId) === String(markedId.value)

  async function reloadMenu() {
    const session = sessionKey()
    const result = await latest(loadMenu(loginType))
    if (!result?.ok || sessionKey() !== session) return
    menu.value = result.data
    lastMenu.set(menu.value)
  }

  function mark(menuId: string | number) {
    markedId.value = menuId
    markedMenuId.set(String(menuId))
  }

  function markCurrent() {
    if (route.path === '/home') markedId.value = homeId
    const items = menu.value.flatMap(({ list }) => list)
    // one may stand for several pages: /ShadowHome/…
    const item = items.find(({ url }) => url && `${route.path}/`.startsWith(`${screenPath(url)}/`))
    if (item) mark(item.menuId)
  }

  watch(
    () => route.path,
    () => reloadMenu(),
    { immediate: true },
  )
  watch([() => route.path, menu], markCurrent, { immediate: true })

  async function jump({ menuId, url }: MenuItem) {
    const marked = markedId.value
    mark(menuId)
    if (!(await goTo(router, screenPath(url)))) mark(marked)
  }

  async function choose(item: MenuItem) {
    if (!isStoreUser()) return needsEnterprise()
    await Promise.all([jump(item), refreshPermissions()])
  }

  return { groups, isMarked, choose }
}
